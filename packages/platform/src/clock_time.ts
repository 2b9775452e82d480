/** 4:53 PM */
export const clockTime = ({ hour, minute }: Temporal.PlainDateTime): string =>
  `${hour % 12 || 12}:${String(minute).padStart(2, "0")} ${hour < 12 ? "AM" : "PM"}`;
