/** Employers count as the same whatever the capitals and the spaces around the name. */
export const employerKey = (employer: string) => employer.trim().toLowerCase();
