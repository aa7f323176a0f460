const coarsePointer = globalThis.matchMedia?.('(pointer: coarse)');

/** Returns true on phones and tablets, where a finger is the usual pointer. */
export const isTouchScreen = (): boolean => coarsePointer?.matches ?? false;

const fieldSelector = 'input, textarea';

/** Returns true while a text field of the page has the focus, and a phone shows its keyboard. */
export const isTyping = (): boolean => document.activeElement?.matches(fieldSelector) ?? false;

/** Hides the browser's bars, which take much of a phone's screen. Browsers allow it only after a touch. */
export async function fillScreen(): Promise<void> {
  await document.documentElement.requestFullscreen?.({ navigationUI: 'hide' });
  await (screen.orientation as { lock?(to: string): Promise<void> }).lock?.('landscape');
}
