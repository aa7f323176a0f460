/*
 * Runs actions on real nodes and steps the shared runner `actions` by hand, so each frame lasts as
 * long as a test says. `play` starts an action, spends its first frame and then passes the given
 * ones, after which a test compares the node's state or what its callbacks recorded. The runner
 * outlives each test, so endless actions are stopped or lose their node.
 */
import './headless';
import { expect, test } from 'vitest';
import {
  type Action,
  call,
  curves,
  delay,
  ease,
  fadeTo,
  forever,
  moveBy,
  moveTo,
  progress,
  repeat,
  rotateTo,
  scaleTo,
  sequence,
  tintTo,
  together,
} from './action';
import { actions } from './actionRunner';
import { Node } from './node';

function actor(): Node {
  const node = new Node();
  node.enter();
  return node;
}

/** Runs the action in a first frame, which takes it no time, and in the given ones. */
function play(node: Node, action: Action, ...frames: number[]): void {
  node.runAction(action);
  // Ten seconds outlast the short tweens here, so it would show if the first frame counted. Calls
  // without duration do run in it.
  actions.step(10);
  for (const dt of frames) actions.step(dt);
}

test.each<[string, Action, (node: Node) => unknown, unknown, unknown]>([
  ['moveTo', moveTo(2, 10, 20), (n) => [n.x, n.y], [5, 10], [10, 20]],
  ['scaleTo', scaleTo(2, 3), (n) => [n.scaleX, n.scaleY], [2, 2], [3, 3]],
  ['fadeTo', fadeTo(2, 0), (n) => n.opacity, 128, 0],
  ['tintTo', tintTo(2, 0x00ff00), (n) => n.color, 0x80ff80, 0x00ff00],
  ['ease', ease(moveTo(2, 8, 0), curves.quadIn), (n) => n.x, 2, 8],
  ['together', together(moveBy(2, 4, 0), moveBy(1, 0, 6)), (n) => [n.x, n.y], [2, 6], [4, 6]],
  ['repeat', repeat(moveBy(0.5, 1, 0), 4), (n) => n.x, 2, 4],
])('%s is half way at half time, and there in the end', (_name, action, read, half, end) => {
  const node = actor();
  // Each action lasts 2 s in all, so 1 s is the half: `repeat` has done two of its four rounds,
  // and `quadIn` gives 0.5 * 0.5 = 0.25, so x is 2 of 8.
  play(node, action, 1);
  expect(read(node)).toEqual(half);
  actions.step(5);
  expect(read(node)).toEqual(end);
  expect(node.actions).toEqual([]);
});

test('rotateTo takes the shorter way', () => {
  const node = actor();
  node.rotation = 350;
  // From 350 to 10 the turn is ((-340 + 540) % 360) - 180 = 20, so half of it ends at 360, not
  // wrapped to 0.
  play(node, rotateTo(1, 10), 0.5);
  expect(node.rotation).toBeCloseTo(360);
});

test('a sequence gives the rest of a frame to its next part', () => {
  const node = actor();
  const at: number[] = [];
  const note = () => call(() => at.push(Math.round(node.x)));
  // The first 0.4 s ends the first move with 0.1 s left, which takes x on to 40; the next ends the
  // second move and the delay, with both notes at 60.
  play(node, sequence(moveBy(0.3, 30, 0), note(), moveBy(0.3, 30, 0), note(), delay(0.1), note()), 0.4, 0.4);
  expect([at, Math.round(node.x)]).toEqual([[30, 60, 60], 60]);
});

test('a repeated action without duration runs once a frame', () => {
  const node = actor();
  let count = 0;
  play(node, forever(call(() => count++)), 0.1, 0.1);
  expect(count).toBe(3);
  node.stopAllActions();
});

test('after hours in the background a loop skips the missed rounds, and ends up where it would be', () => {
  const node = actor();
  let rounds = 0;
  const Count = call(() => rounds++);
  // A round lasts 2 s. The long frame ends the current round with 29,998.5 s left, runs one whole
  // round, then keeps 29,996.5 % 2 = 0.5 s, which is half way to 10 again.
  play(node, forever(sequence(moveTo(1, 10, 0), Count, moveTo(1, 0, 0))), 0.5, 30_000);
  expect(node.x).toBeCloseTo(5);
  expect(rounds).toBeLessThan(4);
  node.stopAllActions();
});

test('an action can run again after its end, and its clone runs beside it', () => {
  const node = actor();
  const step = sequence(moveBy(1, 10, 0), moveBy(1, 10, 0));
  play(node, step, 3);
  node.runAction(step.clone());
  play(node, step, 3);
  expect(node.x).toBe(60);
});

test('an action that stops itself, its neighbours or its node does nothing more', () => {
  const node = actor();
  const told: string[] = [];
  const tell = (word: string) => call(() => told.push(word));
  const victim = node.runAction(forever(tell('victim')));
  node.runAction(
    sequence(
      call(() => node.stopAction(victim)),
      delay(1),
    ),
  );
  play(node, tell('next'));
  expect(told).toEqual(['victim', 'next']);
  play(
    node,
    forever(
      sequence(
        delay(1),
        tell('end'),
        call(() => node.destroy()),
        tell('after'),
      ),
    ),
    1,
    1,
  );
  expect(told).toEqual(['victim', 'next', 'end']);
});

test('a node that leaves the scene during a frame runs no more actions', () => {
  const [first, second] = [actor(), actor()];
  let isDone = false;
  first.runAction(
    sequence(
      delay(1),
      call(() => second.exit()),
    ),
  );
  play(
    second,
    sequence(
      delay(1),
      call(() => (isDone = true)),
    ),
    1,
  );
  expect(isDone).toBe(false);
});

test('an action that throws ends, and the others go on', () => {
  const node = actor();
  const error = console.error;
  console.error = () => {};
  let seen = 0;
  node.runAction(
    progress(1, () => {
      throw new Error('broken');
    }),
  );
  // The broken step already throws in the first frame, where it is called with t = 0, so the move
  // must survive that frame and the next.
  play(node, moveBy(1, 5, 0), 1);
  node.runAction(progress(1, (t) => (seen = t)));
  actions.step(0);
  actions.step(1);
  console.error = error;
  expect([node.x, seen, node.actions]).toEqual([5, 1, []]);
});
