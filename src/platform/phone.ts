const coarsePointer = globalThis.matchMedia?.('(pointer: coarse)');

/** Returns true on phones and tablets, where a finger is the usual pointer. */
export const isTouchScreen = (): boolean => coarsePointer?.matches ?? false;

const fieldSelector = 'input, textarea';

/** Returns true while a text field of the page has the focus, and a phone shows its keyboard. */
export const isTyping = (): boolean => document.activeElement?.matches(fieldSelector) ?? false;

/**
 * Hides the browser's bars, which take much of a phone's screen, unless they are hidden. Browsers allow it only after a
 * touch, and show the bars again after the back button or a look at another app.
 */
export async function fillScreen(): Promise<void> {
  if (document.fullscreenElement) return;
  await document.documentElement.requestFullscreen?.({ navigationUI: 'hide' });
  await (screen.orientation as { lock?(to: string): Promise<void> }).lock?.('landscape');
}

/** Pending, or answered with the lock that keeps the screen on. Undefined without a lock. */
let wakeLockRequest: Promise<WakeLockSentinel | undefined> | undefined;

/**
 * Keeps a phone's screen on while the page is seen, since players often only watch. The browser ends it whenever the
 * page is hidden, and allows it only on pages that come by HTTPS.
 */
export async function keepScreenOn(): Promise<void> {
  if (!isTouchScreen() || document.hidden || wakeLockRequest) return;
  // Refused when the battery is low.
  wakeLockRequest = navigator.wakeLock?.request('screen').catch(() => undefined);
  const wakeLock = await wakeLockRequest;
  const forget = () => {
    wakeLockRequest = undefined;
  };
  if (wakeLock) wakeLock.addEventListener('release', forget);
  else forget();
}

/** Lets the phone's screen go dark again, and brings back the browser's bars, with which the player closes the page. */
export async function releaseScreen(): Promise<void> {
  if (document.fullscreenElement) await document.exitFullscreen();
  await (await wakeLockRequest)?.release();
}
