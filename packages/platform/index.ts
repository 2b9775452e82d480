export { ChangeNotifier, ValueNotifier } from "./src/change_notifier.ts";
export { now, readDay, readMoment, writeDay, writeMoment } from "./src/days.ts";
export { httpClient } from "./src/fetch_client.ts";
export { type HttpClient, HttpError, type HttpRequest, type HttpResponse } from "./src/http_client.ts";
export { groupDigits, readNumber, roundHalfAway } from "./src/numbers.ts";
export { OrvInterval, OrvIntervalUnit } from "./src/orv_interval.ts";
export { SealedEntries } from "./src/sealed_entries.ts";
