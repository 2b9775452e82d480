import { ChangeNotifier, type HttpClient } from "platform";
import { NetLogRecord } from "./net_log_record.ts";

const capacity = 300;

/** The latest requests of this tab, for the user to look at. They are never stored. */
export class NetLog extends ChangeNotifier {
  static readonly instance = new NetLog();

  #enabled = true;
  #records: readonly NetLogRecord[] = [];

  get enabled(): boolean {
    return this.#enabled;
  }

  set enabled(enabled: boolean) {
    if (enabled === this.#enabled) return;
    this.#enabled = enabled;
    this.notify();
  }

  /** Newest first. A record changes in place when its exchange ends, and `version` moves on. */
  get records(): readonly NetLogRecord[] {
    return this.#records;
  }

  clear(): void {
    this.#records = [];
    this.notify();
  }

  /**
   * A client that sends what it is given through `client` and lists it here. Never wrap the client
   * that signs in or exchanges tokens. Where addresses don't tell whom a client asks, since another server carries
   * its calls, the log shows them under the name of the `service`.
   */
  static wrap(client: HttpClient, service?: string): HttpClient {
    const log = NetLog.instance;
    return async (request) => {
      if (!log.enabled) return client(request);
      const record = new NetLogRecord(request, service);
      log.#records = [record, ...log.#records].slice(0, capacity);
      log.notify();
      try {
        const response = await client(request);
        record.answered(response);
        return response;
      } catch (error) {
        record.failed(error);
        throw error;
      } finally {
        log.notify();
      }
    };
  }
}
