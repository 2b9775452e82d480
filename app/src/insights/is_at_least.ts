/** Whether an amount reaches a limit, such as the 0.01 by which 15.50 and 15.49 differ, but not in floating point. */
export const isAtLeast = (dollars: number, limit: number): boolean => dollars > limit - 1e-6;
