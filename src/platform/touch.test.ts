/*
 * Plays fingers on a small scene through `touches` and compares what the listeners wrote into
 * `told`, in order. The squares made by `button` write down each call they get, so a test sees
 * both who was told and who was passed over. `touches` is one object for all tests, which is why
 * its touches are cancelled after each. Tests about new nodes mark changes and report drawn frames
 * themselves, and those that need exact times replace the clock.
 */
import { patch } from '../../test/patch.ts';
import './headless';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Clip } from './clip';
import { Node } from './node';
import { Scene } from './scene';
import { touches } from './touch';

let scene: Scene;
let told: string[];

beforeEach(() => {
  scene = new Scene();
  scene.enter();
  told = [];
});

afterEach(() => {
  // Some tests leave a finger down, and `touches` would carry it into the next test.
  touches.cancelAll();
  scene.destroy();
});

/** A listening square of 100 points. */
function button(name: string, x = 0, swallow = true, parent: Node = scene, z = 0): Node {
  const node = patch(new Node(), { name, x });
  node.setContentSize(100, 100);
  parent.addChild(node, z);
  node.onTouch({
    swallow,
    // `push` returns the new length, so a touch inside the square is logged and taken, and one
    // outside is neither.
    began: (touch) => node.containsWorldPoint(touch.x, touch.y) && told.push(`${name} began`) > 0,
    moved: (touch) => void told.push(`${name} moved ${touch.x - touch.previousX}`),
    ended: (touch) => void told.push(`${name} ended ${touch.id}`),
    cancelled: () => void told.push(`${name} cancelled`),
  });
  return node;
}

test('the topmost listener is asked first, and hides what it swallows from the others', () => {
  const low = button('low');
  button('top', 50);
  button('glass', 50, false);
  button('under', 0, true, low, -1);
  button('child', 0, true, low);
  touches.begin(scene, 1, 60, 50);
  expect(told).toEqual(['glass began', 'top began']);
  touches.begin(scene, 2, 10, 50);
  // The squares at 50 don't contain x = 10. Children with z of 0 or more come before their
  // parent's own listener, those below 0 after it, so `child` swallows the touch before `low` and
  // `under` are asked.
  expect(told.slice(2)).toEqual(['child began']);
});

test('a touch stays with the listener that took it, wherever the finger goes', () => {
  button('left');
  button('right', 200);
  touches.begin(scene, 7, 50, 50);
  touches.begin(scene, 9, 250, 50);
  touches.move(7, 260, 50);
  touches.end(9, 250, 50);
  touches.end(7, 0, 500);
  // The first `end` has removed the touch, so a second one tells nobody.
  touches.end(7, 0, 500);
  expect(told).toEqual(['left began', 'right began', 'left moved 210', 'right ended 9', 'left ended 7']);
});

test('hidden and clipped nodes cannot be touched', () => {
  const clip = new Clip();
  clip.setContentSize(50, 100);
  scene.addChild(clip);
  const hidden = button('hidden', 0, true, clip);
  touches.begin(scene, 1, 70, 50);
  hidden.visible = false;
  touches.begin(scene, 2, 20, 50);
  expect(told).toEqual([]);
  hidden.visible = true;
  clip.setShape([
    { x: 0, y: 0 },
    { x: 50, y: 0 },
    { x: 0, y: 100 },
  ]);
  // The slanted edge is where x / 50 + y / 100 = 1. This point gives 1.8 and lies outside, the
  // next gives 0.2 and lies inside.
  touches.begin(scene, 3, 45, 90);
  touches.begin(scene, 4, 5, 10);
  expect(told).toEqual(['hidden began']);
});

test('a node that leaves the scene hears that its touch is cancelled, once', () => {
  const panel = new Node();
  scene.addChild(panel);
  button('gone', 0, true, panel);
  touches.begin(scene, 1, 50, 50);
  panel.removeFromParent();
  // The touch goes on without targets. Had the node stayed among them, both calls would cancel it
  // again.
  touches.move(1, 60, 50);
  touches.end(1, 60, 50);
  expect(told).toEqual(['gone began', 'gone cancelled']);
});

test.each(['moved', 'ended'])(
  'a button that closes its own screen when %s takes the touch from the others',
  (phase) => {
    const panel = new Node();
    scene.addChild(panel);
    button('below', 0, true, panel);
    const close = new Node();
    panel.addChild(close);
    // While moving, the touch is still active, so `leave` can cancel it for `below`. `end` has
    // already removed it from the active ones, and there `notifyAll` cancels because the node no
    // longer runs.
    close.onTouch({ swallow: false, began: () => true, [phase]: () => panel.destroy() });
    touches.begin(scene, 1, 50, 50);
    touches.move(1, 50, 50);
    touches.end(1, 50, 50);
    expect(told.filter((word) => word !== 'below moved 0')).toEqual(['below began', 'below cancelled']);
  },
);

test('a node that has just appeared or changed ignores taps, and hides them from the nodes below', () => {
  let now = 1000;
  // `touches` reads the time through this property, default arguments included, so the spy governs
  // them all.
  const clock = vi.spyOn(touches, 'now').mockImplementation(() => now);
  const tap = (x: number) => {
    touches.begin(scene, 1, x, 50);
    touches.end(1, x, 50);
    return told.splice(0);
  };
  button('below');
  const above = button('above');
  touches.markChanged(above);
  // Time alone doesn't make a node seen: until a frame is drawn it stays new.
  now += 5000;
  expect(tap(50)).toEqual([]);
  touches.noteDrawnFrame();
  // Seen since 6000, it is still new at 6200, as 6200 - 300 = 5900. At 6400 the limit is 6100, and
  // the tap counts.
  now += 200;
  expect(tap(50)).toEqual([]);
  now += 200;
  expect(tap(50)).toEqual(['above began', 'above ended 1']);
  above.isDrawn = false;
  expect(tap(50)).toEqual([]);
  above.isDrawn = true;
  // The state is noted before hiding, so the next frame finds a difference and `above` blocks taps
  // for a while though it is gone.
  touches.markChanged(above, above.touchState);
  above.visible = false;
  expect(tap(50)).toEqual([]);
  touches.noteDrawnFrame();
  now += 400;
  expect(tap(50)).toEqual(['below began', 'below ended 1']);
  // A node that appears by itself ignores taps for longer.
  const unasked = button('unasked');
  touches.markChanged(unasked);
  touches.markUnexpected(unasked);
  touches.noteDrawnFrame();
  // The extra 500 ms put `seenSince` at 7300. At 7400 the limit is 7100, so the node is still new;
  // at 7800 it is 7500.
  now += 600;
  expect(tap(50)).toEqual([]);
  now += 400;
  expect(tap(50)).toEqual(['unasked began', 'unasked ended 1']);
  // One that has changed back before the next frame has shown nothing new, and its next change is the player's.
  touches.markChanged(unasked, unasked.touchState);
  touches.markUnexpected(unasked);
  touches.noteDrawnFrame();
  touches.markChanged(unasked);
  touches.noteDrawnFrame();
  // 400 ms are enough only because the frame before dropped the unexpected mark, although nothing
  // had changed.
  now += 400;
  expect(tap(50)).toEqual(['unasked began', 'unasked ended 1']);
  clock.mockRestore();
});

test('a hidden node blocks no touches, also if it was never drawn', () => {
  button('below');
  const closed = button('closed');
  touches.markChanged(closed);
  patch(closed, { isDrawn: false, visible: false });
  // A hidden node isn't awaited, so this frame settles it, and the time given makes it count as
  // seen at once.
  touches.noteDrawnFrame(Number.NEGATIVE_INFINITY);
  touches.begin(scene, 1, 50, 50);
  touches.end(1, 50, 50);
  expect(told).toEqual(['below began', 'below ended 1']);
});

test('a node that was on screen before it had to load ignores taps when it appears again', () => {
  const page = button('page');
  touches.markChanged(page, page.touchState);
  page.isDrawn = false;
  // The node is awaited in this frame, so its noted state is replaced by `undefined`. Otherwise
  // the next frame would find the same state and treat it as unchanged.
  touches.noteDrawnFrame();
  page.isDrawn = true;
  touches.noteDrawnFrame();
  touches.begin(scene, 1, 50, 50);
  touches.end(1, 50, 50);
  expect(told).toEqual([]);
});

test('a touch on a new node may still drag, but taps nothing', () => {
  let now = 1000;
  const clock = vi.spyOn(touches, 'now').mockImplementation(() => now);
  touches.markChanged(button('new'));
  button('glass', 0, false);
  touches.noteDrawnFrame();
  touches.begin(scene, 1, 50, 50);
  now += 400;
  touches.move(1, 52, 50);
  expect(told.splice(0)).toEqual(['glass began', 'glass moved 2']);
  // 20 points from the start exceed the 10 that make a drag. The touch is offered again, and
  // `glass`, which has it already, isn't asked twice.
  touches.move(1, 70, 50);
  expect(told.splice(0)).toEqual(['new began', 'glass moved 18', 'new moved 18']);
  touches.end(1, 70, 50);
  expect(told.splice(0)).toEqual(['glass cancelled', 'new cancelled']);
  touches.markChanged(button('newest'));
  touches.noteDrawnFrame();
  touches.begin(scene, 1, 50, 50);
  touches.move(1, 70, 50);
  touches.noteDrawnFrame();
  expect(told).not.toContain('newest began');
  now += 400;
  // The finger rests, but a drawn frame repeats its last move, which offers the touch again now
  // that `newest` has been seen for 400 ms.
  touches.noteDrawnFrame();
  expect(told).toContain('newest began');
  clock.mockRestore();
});
