import { oncePerRecord } from "platform";
import type { Receipt } from "../../models/index.ts";
import { ReceiptStore } from "../../services/receipt_store.ts";

/** Twice as large as it is shown, for fine screens. */
const size = 80;

export type Thumbnail = ImageBitmap | "missing" | "unreadable";

/** Kept small, so that no photo is read twice. */
const shrunk = oncePerRecord(() => ({ picture: undefined as Promise<Thumbnail> | undefined }));

/** One after the other, for a photo of 10 MB takes 50 MB of memory until it is shrunk. */
let last: Promise<Thumbnail> = Promise.resolve("missing");

export async function thumbnailOf(receipt: Receipt): Promise<Thumbnail> {
  const kept = shrunk(receipt);
  kept.picture ??= last = last.then(() => shrink(receipt));
  const picture = await kept.picture;
  if (picture === "missing") kept.picture = undefined; // it may arrive
  return picture;
}

async function shrink(receipt: Receipt): Promise<Thumbnail> {
  const bytes = await ReceiptStore.instance.read(receipt).catch(() => undefined);
  if (!bytes) return "missing";
  try {
    const photo = await createImageBitmap(new Blob([bytes as BlobPart], { type: receipt.mime }));
    const side = Math.min(photo.width, photo.height);
    const [x, y] = [(photo.width - side) / 2, (photo.height - side) / 2];
    const small = await createImageBitmap(photo, x, y, side, side, {
      resizeWidth: size,
      resizeHeight: size,
      resizeQuality: "medium",
    });
    photo.close();
    return small;
  } catch {
    return "unreadable"; // most browsers can't draw the photos of an iPhone
  }
}
