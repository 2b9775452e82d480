/** Set by the build: the two builds of the journey differ in nothing else. */
export const buildName: string = import.meta.env.VITE_BUILD_NAME;
