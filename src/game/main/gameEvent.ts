import { Signal } from '#engine/common/signal';
import { events } from '#platform/events';
import type { Node } from '#platform/node';

/** Custom events by name; a module may use the id of one of its messages as well. */
export const EnumEventType = {
  GAME_MAP_NPC_SELECT: 'game_map_npc_select',
  GAME_MOVE_TO_TARGET: 'game_move_to_target',
  GAME_AUTO_TASK_END_MOVE: 'game_auto_task_end_move',
  GAME_KILL_MONSTER: 'game_kill_monster',
  GAME_AUTO_COLLECT: 'game_auto_collect',
  GAME_END_MOVE: 'game_end_move',
  /** Gear that the player, the mount or a pet wears, or can wear now. */
  GAME_EQUIP_CHANGED: 'game_equip_changed',
  /** The bag or the wallet: screens update their prices, and what can be afforded. */
  GAME_GOODS_CHANGED: 'game_goods_changed',
  GAME_REFINING_RESULT: 'game_refining_result',
  GAME_EQUIP_REFINING_SUIT_CHANGED: 'game_equip_refining_suit_changed',
} as const;

/** Tells screens that something has changed. A listener is called only while its node is in the scene. */
export const GameEventMgr = {
  AddEventListener<T extends Node>(target: T, type: string | number, func: (this: T, data: any) => void): void {
    events.on(type, (data) => func.call(target, data), target);
  },

  DispatchEvent(type: string | number, data?: unknown): void {
    events.emit(type, data);
  },

  RemoveEventListener(target: Node): void {
    events.offNode(target);
  },

  OnFrame(): void {},
};

export const GameEvent = {
  playerLevelUp: new Signal(),
  changeMapEnd: new Signal(),

  Init(): void {
    GameEvent.playerLevelUp = new Signal();
    GameEvent.changeMapEnd = new Signal();
  },
};
