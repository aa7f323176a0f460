/*
 * Plays music against stubs of the browser's audio and network, and checks two failures: a load
 * that is rejected, and a context that refuses to resume.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { audio } from './audio';
import { runPosted } from './callbackQueue';

test('music that can’t be loaded ends after a pause, so that another track follows', async () => {
  const node = { gain: { value: 0 }, connect() {}, disconnect() {} };
  vi.stubGlobal('window', new EventTarget());
  vi.stubGlobal(
    'AudioContext',
    class extends EventTarget {
      createGain = () => node;
    },
  );
  vi.stubGlobal('fetch', async () => Promise.reject(new TypeError('Failed to fetch')));
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers().unstubAllGlobals().restoreAllMocks());
  const onEnded = vi.fn();
  audio.play('music.mp3', { onEnded });
  const callsAfter = async (ms: number) => {
    // The async variant lets the rejected load settle and set its timer. `endSound` only posts
    // `onEnded`, so the count stays 0 without `runPosted`.
    await vi.advanceTimersByTimeAsync(ms);
    runPosted();
    return onEnded.mock.calls.length;
  };
  // The pause is 15 seconds: not over after 1, but after 61.
  expect([await callsAfter(1000), await callsAfter(60_000)]).toEqual([0, 1]);
});

test('a phone that doesn’t let the sound go on yet, as during a call, is no fault', async () => {
  let refusals = 0;
  const onUnhandled = vi.fn();
  // `audio.ts` keeps its context in a module variable. Only a fresh copy creates one from this
  // test's stub.
  vi.resetModules();
  vi.stubGlobal('window', new EventTarget());
  vi.stubGlobal('document', { hidden: false, querySelector: () => null });
  vi.stubGlobal(
    'AudioContext',
    class extends EventTarget {
      createGain = () => ({ gain: {}, connect() {} });
      async resume() {
        refusals++;
        throw new Error('Failed to start the audio device');
      }
    },
  );
  vi.stubGlobal('fetch', () => new Promise(() => {}));
  process.on('unhandledRejection', onUnhandled);
  onTestFinished(() => {
    process.off('unhandledRejection', onUnhandled);
    vi.unstubAllGlobals();
  });
  const { audio } = await import('./audio');
  audio.play('music.mp3');
  (await import('./events')).events.emit('foreground');
  // Node reports unhandled rejections after the microtasks, so counting at once would miss them.
  await new Promise(setImmediate);
  expect([refusals, onUnhandled.mock.calls.length]).toEqual([1, 0]);
});
