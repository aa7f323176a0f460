/** Runs `action` and logs its error, so that one fault doesn't stop everything else. */
export function runSafely(action: () => void, label = ''): void {
  try {
    action();
  } catch (error) {
    console.error(...(label ? [`${label}:`] : []), error);
  }
}
