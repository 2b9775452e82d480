/** Runs what it is given one after the other, whatever becomes of what came before. */
export class InTurn {
  #last: Promise<unknown> = Promise.resolve();

  readonly run = <T>(work: () => Promise<T>): Promise<T> => {
    const done = this.#last.then(work);
    this.#last = done.catch(() => {});
    return done;
  };
}
