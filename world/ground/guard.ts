/** A fault of ours in one place is not everybody's end: it is logged, and the rest goes on. */
export function guard(act: () => void, what = ''): void {
  try {
    act();
  } catch (error) {
    console.error(...(what ? [`${what}:`] : []), error);
  }
}
