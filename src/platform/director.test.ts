/*
 * Drives `director.step` and `events.emit` by hand, without `director.start`, so there is no
 * canvas or frame loop. Callbacks write into a list, whose order is then compared. The tests share
 * one director, and the last one needs the scene that the first leaves running.
 */
import { patch } from '../../test/patch.ts';
import './headless';
import { expect, test, vi } from 'vitest';
import { call, forever } from './action';
import { post } from './callbackQueue';
import { director } from './director';
import { events, frameEvents } from './events';
import { onKey } from './keyboard';
import { Scene } from './scene';

test('a frame runs actions, updates, posted callbacks, and then its last event', () => {
  const told: unknown[] = [];
  const scene = new Scene();
  scene.update = (dt) => told.push(dt);
  scene.scheduleUpdate();
  scene.runAction(forever(call(() => told.push('action'))));
  director.runScene(scene);
  // Listens to all frame events, which also proves that `step` leaves out those of drawing, such
  // as `afterVisit`.
  const stop = Object.values(frameEvents).map((name) => events.on(name, () => told.push(name)));
  vi.spyOn(console, 'error').mockImplementation((text) => told.push(text));
  post(() => {
    // Safari's trace lacks the words.
    throw patch(new Error('broken'), { stack: 'post@page.js' });
  });
  // Runs although the callback before it has thrown. Its own post waits for the second step.
  post(() => {
    told.push('delivery');
    post(() => told.push('answer'));
  });
  director.step(0.5);
  const fault = 'delivery: Error: broken\npost@page.js';
  expect(told).toEqual(['beforeUpdate', 'action', 0.5, fault, 'delivery', 'afterUpdate']);
  told.length = 0;
  director.step(0.25);
  expect(told).toEqual(['beforeUpdate', 'action', 0.25, 'answer', 'afterUpdate']);
  for (const end of stop) end();
  vi.restoreAllMocks();

  // The window was never fitted, so the new scene gets the initial size of `winSize`.
  const next = new Scene();
  director.runScene(next);
  expect([scene.destroyed, next.running, next.width, next.height]).toEqual([true, true, 1334, 750]);
});

test('a removed listener is not called any more, even if the one before it has removed it', () => {
  const told: string[] = [];
  const stops = [
    events.on('news', () => {
      // Removes the second listener while the event is being delivered. The third must still get
      // its turn, so it is told twice in all.
      told.push('first');
      stops[1]();
    }),
    events.on('news', () => told.push('second')),
    events.on('news', () => told.push('third')),
  ];
  events.emit('news');
  stops[0]();
  events.emit('news');
  stops[2]();
  expect(told).toEqual(['first', 'third', 'third']);
});

test('a node in the scene hears keys until its listener is removed', () => {
  const scene = director.scene!;
  const keys: string[] = [];
  const stop = onKey(scene, { down: (key) => keys.push(`+${key}`), up: (key) => keys.push(`-${key}`) });
  events.emit('keyDown', 'Back');
  events.emit('keyUp', 'Back');
  stop();
  events.emit('keyDown', 'a');
  expect(keys).toEqual(['+Back', '-Back']);
});
