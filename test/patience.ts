/** Milliseconds after which a state that a test waits for will never come, however busy the machine is. */
export const patience = 240_000;
