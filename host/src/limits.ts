/**
 * All that the host limits, so that no visitor takes what is there for others, and nothing goes on for ever. `each` is
 * how much one visitor may have at once, `all` how much all of them may. Times are in seconds, sizes in bytes.
 */
export const limits = {
  /** All browsers of a large house have fewer. */
  connections: { each: 250, all: Number.POSITIVE_INFINITY },
  /** To the services that refuse browsers. An app makes a few at once, and several may be in one home. */
  calls: { each: 12, all: 48 },
  /** Asked of Google. */
  tokens: { each: 12, all: 200 },
  /** A wrong password counts for five minutes. */
  signIns: { each: 10, all: 100, time: 5 * 60 },

  /** To send a request, and a twelfth of how long a connection may stand still: the banks may take a minute. */
  requestTime: 10,
  /** For a service's whole answer. The app itself waits for half a minute. */
  answerTime: 25,
  tokenTime: 15,

  requestSize: 16 * 2 ** 10,
  callSize: 32 * 2 ** 10,
  answerSize: 16 * 2 ** 20,
} as const;
