/** What a typed text stands for: a value, or the reason why it can't be read. An empty text is neither. */
export interface Reading<T> {
  readonly value?: T;
  readonly problem?: string;
}
