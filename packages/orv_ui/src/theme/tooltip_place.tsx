import Popper, { type PopperProps } from "@mui/material/Popper";
import { useEffect, useState } from "react";

/** Where the name of a button is shown. A click makes it go, as it would cover what comes next, until the user is back. */
export function TooltipPlace(props: PopperProps) {
  const { anchorEl, open } = props;
  const [isClicked, setClicked] = useState(false);

  useEffect(() => {
    if (!(anchorEl instanceof Element)) return;
    const stop = new AbortController();
    const follow = ({ type }: Event) => setClicked(type === "click");
    for (const type of ["click", "pointerenter", "focusin"])
      anchorEl.addEventListener(type, follow, { signal: stop.signal });
    return () => stop.abort();
  }, [anchorEl]);

  return <Popper {...props} open={open && !isClicked} />;
}
