import { wordsFor } from "platform";
import { asList, asObject, asText } from "../../../models/index.ts";
import { openSealed } from "../../crypto/index.ts";
import type { NextStore } from "../../store/next_store.ts";
import { FeedError, type FeedService, readJson } from "./feed_service.ts";
import { type FeedBox, readBox } from "./merge/feed_box.ts";

interface Reading {
  readonly service: FeedService;
  readonly store: NextStore;
  readonly signal: AbortSignal;
}

/** How many boxes are merged before their records are written: a year of boxes would write each some hundred times. */
const writtenTogether = 30;

/**
 * Merges the boxes that came after the last one that was merged. Whatever ends it, those merged so far are kept and
 * stay behind it. Gives whether all of them opened.
 */
export async function readBoxes({ service, store, signal }: Reading): Promise<boolean> {
  const pair = await store.inbox();
  if (!pair) return true;
  const after = encodeURIComponent(store.lastBox ?? "");
  const listed = await service.ask({ method: "GET", path: `boxes?after=${after}` }, signal);
  const ids = asList(listed, (entry) => asText(asObject(entry).id));
  let hasOpenedAll = true;
  let opened: FeedBox[] = [];
  const write = async () => {
    signal.throwIfAborted();
    if (opened.length > 0) await save(store, opened);
    opened = [];
  };

  for (const id of ids) {
    const path = `box/${encodeURIComponent(id)}`;
    const message = await service.ask({ method: "GET", path }, signal).catch(async (error) => {
      await write();
      throw error;
    });
    const content = await openSealed(pair, message);
    if (content === undefined) hasOpenedAll = false;
    else opened.push(readBox(id, message, readJson(content)));
    if (opened.length === writtenTogether) await write();
  }
  await write();
  return hasOpenedAll;
}

async function save(store: NextStore, boxes: readonly FeedBox[]): Promise<void> {
  try {
    await store.outsideUndo((it) => it.takeBoxes(boxes));
  } catch (error) {
    console.error("Merging the bank feed failed: ", error);
    throw new FeedError(`What the bank feed sent could not be saved: ${wordsFor(error)}`);
  }
}
