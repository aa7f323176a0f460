import '#platform/headless';
import { expect, test } from 'vitest';
import { Node } from '#platform/node';
import { Scene } from '#platform/scene';
import { EnumEventType, GameEventMgr } from './gameEvent';

class Screen extends Node {
  heard: unknown[] = [];

  OnChange(data: unknown) {
    this.heard.push(data);
  }
}

test('a screen hears events while it is in the running scene, until its listeners are removed', () => {
  const scene = new Scene();
  scene.enter();
  const screen = new Screen();
  GameEventMgr.AddEventListener(screen, EnumEventType.GAME_EQUIP_CHANGED, screen.OnChange);
  GameEventMgr.AddEventListener(screen, 210101, screen.OnChange);
  GameEventMgr.DispatchEvent(EnumEventType.GAME_EQUIP_CHANGED, 'too early');
  scene.addChild(screen);
  GameEventMgr.DispatchEvent(EnumEventType.GAME_EQUIP_CHANGED, 1);
  GameEventMgr.DispatchEvent('210101', 2);
  GameEventMgr.DispatchEvent(EnumEventType.GAME_REFINING_RESULT, 3);
  expect(screen.heard).toEqual([1, 2]);
  GameEventMgr.RemoveEventListener(screen);
  GameEventMgr.DispatchEvent(EnumEventType.GAME_EQUIP_CHANGED, 4);
  expect(screen.heard).toEqual([1, 2]);
});
