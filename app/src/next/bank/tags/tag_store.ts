import type { DraftOp } from "orv_db";
import { now, rising, sorted } from "platform";
import { CardId, Tag, TxnTags } from "../../../models/index.ts";
import type { Step } from "../../../services/store/step.ts";
import { NextDb } from "../../store/next_db.ts";
import { FeedStore } from "../feed/feed_store.ts";

/** The tags that the user puts on bank transactions. */
export abstract class TagStore extends FeedStore {
  /** By name. */
  get tags(): readonly Tag[] {
    return this.records.view(byName, this.records.all(Tag));
  }

  /** In the order of their names. */
  tagsOn(accountId: string, txnId: string): readonly Tag[] {
    const byTxn = this.records.view(tagsByTxn, this.records.all(TxnTags), this.tags);
    return byTxn.get(accountId)?.get(txnId) ?? none;
  }

  /** The tag of this name, made if there is none, whatever its capitals; nothing for an empty name. */
  async createTag(typed: string, color: string): Promise<Tag | undefined> {
    const name = typed.trim();
    const known = this.tags.find((tag) => tag.name.toLowerCase() === name.toLowerCase());
    if (name === "" || known) return known;
    const tag = new Tag({ id: CardId.create(), name, color, addedAt: now() });
    await this.write(this.saving(NextDb.tagRoute(tag.id), tag, undefined));
    return tag;
  }

  setTag(accountId: string, txnId: string, tagId: string, isOn: boolean): Promise<Step> {
    return this.write(this.#settingTag({ accountId, txnId }, tagId, isOn));
  }

  *#settingTag(txn: Pick<TxnTags, "accountId" | "txnId">, tagId: string, isOn: boolean): Iterable<DraftOp> {
    const route = NextDb.txnTagsRoute(txn.accountId, txn.txnId);
    const before = this.#tagsOf(txn.accountId, txn.txnId);
    const others = (before?.tagIds ?? []).filter((id) => id !== tagId);
    const tagIds = isOn ? [...others, tagId].sort() : others;
    if (tagIds.length === 0) yield* this.removing(route);
    else yield* this.putting(route, new TxnTags({ ...txn, tagIds, updatedAt: now() }), before);
  }

  #tagsOf(accountId: string, txnId: string): TxnTags | undefined {
    return this.get(NextDb.txnTagsRoute(accountId, txnId), TxnTags);
  }
}

const none: readonly Tag[] = [];

/** By account and transaction. */
function tagsByTxn(marks: readonly TxnTags[], tags: readonly Tag[]) {
  const byAccount = new Map<string, Map<string, readonly Tag[]>>();
  for (const { accountId, txnId, tagIds } of marks) {
    const byTxn = byAccount.get(accountId) ?? new Map();
    byAccount.set(accountId, byTxn);
    byTxn.set(
      txnId,
      tags.filter(({ id }) => tagIds.includes(id)),
    );
  }
  return byAccount;
}

const byName = (tags: readonly Tag[]) =>
  sorted(
    tags,
    rising(({ name }) => name.toLowerCase()),
  );
