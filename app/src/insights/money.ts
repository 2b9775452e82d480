/** Far below a cent, and above what floating point makes of 15.50 − 15.49. */
const tolerance = 1e-6;

export const isAtLeast = (dollars: number, limit: number): boolean => dollars > limit - tolerance;

export const isMoreThan = (dollars: number, limit: number): boolean => dollars > limit + tolerance;
