import { expect, onTestFinished, test, vi } from "vitest";
import type { DraftOp } from "./model/op.ts";
import { MemoryFiles, MemoryStorage } from "./storage/memory_storage.ts";
import { deleteNote, notesOf, openEngine, saveNote } from "./testing/notes.ts";

const typed: DraftOp = { type: "update", route: "note/x", payload: { value: 2 } };
const ifNone = { __dartModelType: "Note", value: 1, by: "" };

test.each([
  [
    "what was typed after a deletion that had yet to be heard of brings the record back",
    1,
    { ...typed, ifNone },
    2,
  ],
  ["what was typed before it doesn't", -1, { ...typed, ifNone }, undefined],
  ["nor does a tap", 1, typed, undefined],
])("%s", async (_, hours, draft, value) => {
  vi.useFakeTimers({ toFake: ["Date"] });
  onTestFinished(() => void vi.useRealTimers());
  const folder = new MemoryFiles();
  const open = async (device: string) => {
    const engine = await openEngine({ device, storage: new MemoryStorage() });
    onTestFinished(() => engine.dispose());
    await engine.attachRemote(new MemoryStorage(folder));
    return engine;
  };
  const phone = await open("phone");
  await saveNote(phone, "x", 1);
  await phone.flush();
  const laptop = await open("laptop"); // and goes offline
  for (let i = 0; i < 5; i++) await saveNote(phone, "other", i); // so its deletion is the later operation
  await deleteNote(phone, "x");
  vi.setSystemTime(Date.now() + hours * 3_600_000);
  await laptop.apply(draft);

  for (const engine of [laptop, phone, laptop, phone]) {
    await engine.pollNow();
    await engine.flush();
  }
  expect([phone, laptop].map((engine) => notesOf(engine).x)).toEqual([value, value]);
});
