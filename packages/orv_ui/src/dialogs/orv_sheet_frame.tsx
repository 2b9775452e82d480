import CloseIcon from "@mui/icons-material/Close";
import IconButton from "@mui/material/IconButton";
import { type ReactNode, useLayoutEffect, useRef } from "react";
import { useLayer } from "../layers/use_layer.ts";
import { watchSizes } from "../layout/watch_sizes.ts";
import styles from "./orv_sheet_frame.module.css";

interface Props {
  title: string;
  icon?: ReactNode;
  /** At the end of the title's line, in place of the button that closes the sheet. */
  end?: ReactNode;
  /** Stays in view below the content. */
  footer?: ReactNode;
  /** Stays as high as it once was, so that a search above the content doesn't move while one types. */
  keepsHeight?: boolean;
  children: ReactNode;
}

/** The content of a sheet: a handle to drag it down by, the title, what scrolls, and what stays below. */
export function OrvSheetFrame({ title, icon, end, footer, keepsHeight = false, children }: Props) {
  const { leave, titleId } = useLayer();
  const body = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const element = body.current!;
    let highest = 0;
    const keep = () => {
      highest = Math.max(highest, element.offsetHeight);
      element.style.flexBasis = `${highest}px`; // it may still shrink, above a keyboard
    };
    return keepsHeight ? watchSizes([element], keep) : undefined;
  }, [keepsHeight]);
  return (
    <div className={styles.sheet}>
      <span className={styles.handle} />
      <header>
        {icon}
        <h2 id={titleId}>{title}</h2>
        {end ?? (
          <IconButton edge="end" aria-label="Close" onClick={leave}>
            <CloseIcon />
          </IconButton>
        )}
      </header>
      <div ref={body} className={styles.body} tabIndex={-1} data-content>
        {children}
      </div>
      {footer && <footer>{footer}</footer>}
    </div>
  );
}
