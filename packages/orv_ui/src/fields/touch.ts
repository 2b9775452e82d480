/** Whether the user works with a finger rather than with a mouse. */
export const isTouched = () => matchMedia("(pointer: coarse)").matches;
