/*
 * Sends key events through a bare `EventTarget` that takes the place of the window, and compares
 * the order of the emitted names.
 */
import { afterAll, expect, test, vi } from 'vitest';
import { events } from './events';
import { listenToKeys } from './keyboard';

afterAll(() => vi.unstubAllGlobals());

test('a key that came up unnoticed while Command was held comes up with it', () => {
  const window = new EventTarget();
  vi.stubGlobal('window', window);
  // With this state `listenToKeys` doesn't call `pushState`, which the stub lacks.
  vi.stubGlobal('history', { state: 'game' });
  // `onKeyDown` tests the target with `instanceof`, which would throw without these classes.
  for (const name of ['HTMLInputElement', 'HTMLTextAreaElement']) vi.stubGlobal(name, class {});
  listenToKeys(new AbortController().signal);
  const keys: string[] = [];
  events.on('keyDown', (key) => keys.push(`+${key}`));
  events.on('keyUp', (key) => keys.push(`-${key}`));
  class KeyEvent extends Event {
    constructor(
      type: string,
      readonly key: string,
      readonly code: string,
    ) {
      super(type);
    }
  }
  const send = (type: string, key: string, code: string) => window.dispatchEvent(new KeyEvent(type, key, code));
  send('keydown', 'd', 'KeyD');
  send('keydown', 'Meta', 'MetaLeft');
  send('keydown', 'a', 'KeyA');
  send('keyup', 'Meta', 'MetaLeft');
  // Meta is forgotten before the rest are released, so it comes up once; the others follow in the
  // order they were pressed.
  expect(keys).toEqual(['+d', '+Meta', '+a', '-Meta', '-d', '-a']);
});
