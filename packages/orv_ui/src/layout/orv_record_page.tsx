import GoneIcon from "@mui/icons-material/SearchOff";
import { type ReactNode, useContext, useRef } from "react";
import { LayerContext } from "../layers/use_layer.ts";
import { OrvEmpty } from "./orv_empty.tsx";
import { OrvPage } from "./orv_page.tsx";

interface Props<R> {
  /** As the store has it now, read by its id. */
  record: R | undefined;
  /** What is said when there is none: "This card is no longer in your wallet." */
  gone: string;
  /** Draws the page, mostly an `OrvPage`. */
  children: (record: R) => ReactNode;
}

/**
 * A page that shows one record, for as long as there is one. To delete it, close the page first: on its way out it
 * still shows what it did.
 */
export function OrvRecordPage<R>({ record, gone, children }: Props<R>) {
  const layer = useContext(LayerContext);
  const last = useRef(record);
  if (record !== undefined || layer?.isOpen !== false) last.current = record;
  if (last.current !== undefined) return children(last.current);
  return (
    <OrvPage title="">
      <OrvEmpty icon={<GoneIcon />} title={gone} />
    </OrvPage>
  );
}
