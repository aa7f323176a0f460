/*
 * Builds small trees of nodes, mostly under a scene that has been entered, and compares what the
 * tree reports with worked-out values: coordinates, child order, enter and exit calls, and what is
 * still registered or held afterwards. No frame loop runs here, so time passes only where a test
 * steps the runners by hand. Actions, updates and events are shared by the whole module, so their
 * sizes are compared with those at the start of the test.
 */
import { patch } from '../../test/patch.ts';
import './headless';
import { createCanvas } from '@napi-rs/canvas';
import { expect, test } from 'vitest';
import { delay } from './action';
import { actions } from './actionRunner';
import { events } from './events';
import { Node } from './node';
import { Scene } from './scene';
import { Sprite } from './sprite';
import { SpriteFrame } from './spriteFrame';
import { textureFromCanvas } from './texture';
import { updates } from './updates';

const named = (name: string) => patch(new Node(), { name });
const order = (node: Node) => node.children.map((child) => child.name).join('');

/**
 * Nodes added to a scene that has been entered start running at once, which the lifecycle tests
 * rely on.
 */
function running(): Scene {
  const scene = new Scene();
  scene.enter();
  return scene;
}

test('y grows upward, the anchor sits at the position, rotation is clockwise', () => {
  const parent = new Node();
  parent.setPosition(100, 50);
  const node = new Node();
  node.setContentSize(40, 20);
  node.setAnchor(0.5, 0.5);
  node.setPosition(10, 10);
  parent.addChild(node);
  // The anchor lies at 100 + 10, 50 + 10 = (110, 60). The lower left corner is half the size away
  // from it: (110 - 20, 60 - 10) = (90, 50).
  expect(node.toWorld(0, 0)).toEqual({ x: 90, y: 50 });
  expect(node.toWorld(40, 20)).toEqual({ x: 130, y: 70 });
  node.rotation = 90;
  node.scale = 2;
  // From the anchor this corner is at (-20, 10), doubled (-40, 20), and a clockwise quarter turn
  // makes that (20, 40). Added to (110, 60), it gives (130, 100).
  const upperLeft = node.toWorld(0, 20);
  expect(upperLeft.x).toBeCloseTo(130);
  expect(upperLeft.y).toBeCloseTo(100);
  const back = node.toLocal(130, 100);
  expect([back.x, back.y]).toEqual([expect.closeTo(0), expect.closeTo(20)]);
  expect([node.containsWorldPoint(129, 99), node.containsWorldPoint(131, 99)]).toEqual([true, false]);
});

test('children are drawn by z, and those with the same z in the order in which it was set', () => {
  const parent = new Node();
  const [a, b, c, d] = ['a', 'b', 'c', 'd'].map(named);
  for (const child of [a, b, c]) parent.addChild(child);
  parent.addChild(d, -1);
  expect(order(parent)).toBe('dabc');
  // Its z was 0 already, yet setting it again moves the node behind its equals in the list, after
  // b and c.
  a.z = 0;
  expect(order(parent)).toBe('dbca');
  a.z = 5;
  b.z = 3;
  c.z = 5;
  expect(order(parent)).toBe('dbac');
  // Now b ties with d at -1, but d got that value earlier and so stays first.
  b.z = -1;
  expect(order(parent)).toBe('dbac');
  d.z = 4;
  expect(order(parent)).toBe('bdac');
  // Each PixiJS view is mapped to the index of its node, so 0 to 3 in sequence proves that both
  // lists have the same order.
  const drawn = parent.view.children.map((view) => parent.children.findIndex((child) => child.view === view));
  expect(drawn).toEqual([0, 1, 2, 3]);
});

test('nodes enter from the top down and leave from the bottom up', () => {
  const told: string[] = [];
  class Teller extends Node {
    override onEnter() {
      told.push(`+${this.name}`);
    }
    override onExit() {
      told.push(`-${this.name}`);
    }
  }
  const teller = (name: string) => patch(new Teller(), { name });
  const scene = running();
  const top = teller('top');
  const low = teller('low');
  top.addChild(low);
  scene.addChild(top);
  expect([top.running, low.isVisibleInScene]).toEqual([true, true]);
  top.visible = false;
  expect(low.isVisibleInScene).toBe(false);
  top.removeFromParent();
  expect(told).toEqual(['+top', '+low', '-low', '-top']);
  expect([top.running, low.running, top.parent]).toEqual([false, false, null]);
});

test('a node may leave or move elsewhere while it enters or leaves', () => {
  const scene = running();
  const other = named('other');
  scene.addChild(other);
  const shy = new Node();
  shy.onEnter = () => shy.removeFromParent();
  scene.addChild(shy);
  const mover = new Node();
  scene.addChild(mover);
  mover.onExit = () => {
    // Replaced first, so that the nested removal can't run this handler again. The outer removal
    // must then leave the new parent alone.
    mover.onExit = () => {};
    scene.removeChild(mover);
    other.addChild(mover);
  };
  mover.removeFromParent();
  expect([order(scene), shy.running, mover.parent]).toEqual(['other', false, other]);

  let exits = 0;
  const panel = new Node();
  panel.onExit = () => exits++;
  const last = new Node();
  // Children leave first, so this asks for the panel's removal while that is already under way.
  // The panel's own exit must still be counted once.
  last.onExit = () => panel.removeFromParent();
  panel.addChild(last);
  scene.addChild(panel);
  panel.removeFromParent();
  expect([exits, panel.running, order(scene)]).toEqual([1, false, 'other']);
});

test('actions, updates and listeners pause outside the scene, end with a cleanup, and leak nothing', () => {
  const before = [actions.size, updates.size, events.size];
  const scene = running();
  const node = new Node();
  let frames = 0;
  let heard = 0;
  node.update = () => frames++;
  node.scheduleUpdate();
  events.on('news', () => heard++, node);
  const action = node.runAction(delay(1));
  const step = () => {
    actions.step(0.4);
    updates.step(0.4);
    events.emit('news');
  };
  // The node is in no scene yet, so this step must add nothing to either count.
  step();
  scene.addChild(node);
  step();
  expect([frames, heard]).toEqual([1, 1]);
  // Without cleanup the action stays on the node but is paused. Three steps of 0.4 would have
  // ended a delay of 1 if it had run outside the scene.
  node.removeFromParent(false);
  step();
  expect([frames, heard, node.actions]).toEqual([1, 1, [action]]);
  expect([actions.size, updates.size, events.size]).toEqual(before);
  scene.addChild(node);
  step();
  expect([frames, heard]).toEqual([2, 2]);
  // With cleanup the action and the scheduled update are gone for good, while the listener
  // survives: after the return only `heard` rises. The delay had run for just 0.8, so it can't
  // have ended by itself.
  node.removeFromParent();
  scene.addChild(node);
  step();
  expect([frames, heard, node.actions]).toEqual([2, 3, []]);
  node.destroy();
  step();
  expect(heard).toBe(3);
  expect([actions.size, updates.size, events.size]).toEqual(before);
});

test('a destroyed subtree releases its textures, and can still be set without effect', () => {
  const texture = textureFromCanvas(createCanvas(8, 8) as never);
  const frame = new SpriteFrame(texture);
  frame.retain();
  const scene = running();
  const panel = new Node();
  panel.isRenderGroup = true;
  const sprite = new Sprite(frame);
  panel.addChild(sprite);
  scene.addChild(panel);
  // Gives up the test's own hold, so that the sprite alone keeps the texture alive until the panel
  // is destroyed.
  frame.release();
  expect(texture.destroyed).toBe(false);
  panel.destroy();
  expect([sprite.destroyed, texture.destroyed, scene.children.length]).toEqual([true, true, 0]);
  const late = new SpriteFrame(textureFromCanvas(createCanvas(8, 8) as never));
  sprite.frame = late;
  sprite.setPosition(1, 2);
  expect(sprite.frame).toBe(null);
  expect(() => scene.addChild(sprite)).toThrow('destroyed');
});
