/** Runs `act` and logs its error, so that one fault doesn't stop everything else. */
export function guard(act: () => void, what = ''): void {
  try {
    act();
  } catch (error) {
    console.error(...(what ? [`${what}:`] : []), error);
  }
}
