import ClearIcon from "@mui/icons-material/Clear";
import SearchIcon from "@mui/icons-material/Search";
import IconButton from "@mui/material/IconButton";
import InputAdornment from "@mui/material/InputAdornment";
import OutlinedInput from "@mui/material/OutlinedInput";
import { OpType } from "../model/op.ts";
import type { OpFilter } from "./filter_ops.ts";
import styles from "./op_filter_bar.module.css";
import typeStyles from "./op_type.module.css";

interface Props {
  filter: OpFilter;
  onChange: (filter: OpFilter) => void;
}

/** Picks operations by a part of their route and by their type. */
export function OpFilterBar({ filter, onChange }: Props) {
  const { query, types } = filter;
  const search = (text: string) => onChange({ ...filter, query: text });
  const clear = (
    <InputAdornment position="end">
      <IconButton edge="end" aria-label="Clear" onClick={() => search("")}>
        <ClearIcon fontSize="small" />
      </IconButton>
    </InputAdornment>
  );
  return (
    <search className={styles.bar}>
      <OutlinedInput
        className={styles.query}
        size="small"
        fullWidth
        placeholder="Filter by route…"
        value={query}
        onChange={(event) => search(event.target.value)}
        startAdornment={
          <InputAdornment position="start">
            <SearchIcon fontSize="small" />
          </InputAdornment>
        }
        endAdornment={query && clear}
        inputProps={{ "aria-label": "Route", autoCapitalize: "none", autoComplete: "off", spellCheck: false }}
      />
      <div className={styles.types}>
        {(Object.keys(OpType) as OpType[]).map((type) => (
          <button
            key={type}
            type="button"
            className={typeStyles[type]}
            aria-pressed={types.has(type)}
            onClick={() => onChange({ ...filter, types: types.symmetricDifference(new Set([type])) })}
          >
            {type}
          </button>
        ))}
      </div>
    </search>
  );
}
