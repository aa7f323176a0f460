import type { MUIButton } from '#engine/ui/base/button';
import { UIUtil } from '#engine/utils/uiUtil';
import { Q_exp_zone } from '#game/data/bean/battles';
import { Q_monster } from '#game/data/bean/monsters';
import { Q_scene_monter_zone, Q_zone } from '#game/data/bean/zones';
import { Mgr } from '#game/main/mgr';
import { Mark } from '#game/utils/mark';
import type { Target } from './danrenfuben/trackerContent';
import { EnumZoneType } from './enumZoneType';
import {
  ReqleZoneSweepToGameMessage,
  ReqPayZoneToGameMessage,
  ReqZoneBasicObtainToGameMessage,
  ReqZoneEnterToGameMessage,
  type ZoneBasicInfo,
} from './zoneMessages';

/** `q_monster_type` of monsters that are neither elite monsters nor bosses. */
const normalMonster = 1;
/** Button effects: the size of the button for which each animation is drawn, by the animation's id. */
const effectButtonSizes: Readonly<Record<number, readonly [width: number, height: number]>> = {
  995: [150, 52],
  996: [112, 44],
};

/** The player's progress in all dungeons, for the dungeon window and its red dots. */
export class ZoneProgress {
  /** Red dot of the experience dungeon: a first reward can be claimed, or waves can be swept. */
  readonly experienceMark = new Mark(() => {
    const { jingyanFristRewardWave: opened, jingyanMaxWave: bestWave, jingyanNowWave: wave } = this;
    const hasChest = Q_exp_zone.GetList().some(
      ({ q_id, q_reward_first }) => q_reward_first && q_id <= bestWave && !opened.includes(q_id),
    );
    return hasChest || wave < bestWave;
  });
  readonly storyMark = new Mark(() => this._hasStoryRunLeft);
  readonly towerMark = new Mark(() => Mgr.zonejianghu.canSweep);
  /** Red dot of the whole dungeon window. */
  readonly mark = new Mark(() => this.experienceMark.count + this.storyMark.count + this.towerMark.count > 0);
  /** True if a story dungeon that was cleared before can be played today. */
  protected _hasStoryRunLeft = false;
  protected readonly _zoneInfos = new Map<number, ZoneBasicInfo>();
  jingyanNowWave = 1;
  jingyanMaxWave = 0;
  jingyanFristRewardWave: readonly number[] = [];
  private _monsterZoneHash: Map<number, Target[]> | null = null;

  /** Returns 1 if the dungeon has been cleared before, else 0. Id 0 stands for "no condition" and returns 1. */
  StoryIsFirst(mid: number): number {
    return mid ? (this._zoneInfos.get(mid)?.isFirst ?? 0) : 1;
  }

  /** Returns the last known records of a kind of dungeon. */
  ZoneInfosOf(kind: number): ZoneBasicInfo[] {
    return [...this._zoneInfos.values()].filter(({ zoneModelid }) => Q_zone.Get(zoneModelid)?.q_zone_type === kind);
  }

  SendReqZoneBasicObtainToGameMessage(zonetype: number): void {
    Mgr.msgMgr.Send(new ReqZoneBasicObtainToGameMessage({ zonetype }));
  }

  SendReqZoneEnterToGameMessage(zoneModelid: number): void {
    Mgr.msgMgr.Send(new ReqZoneEnterToGameMessage({ zoneModelid }));
  }

  /** Sweeps one dungeon; with 0 all dungeons of the kind. */
  SendReqBattleZoneSweepToGameMessage(zonetype: number, zoneModelid = 0): void {
    Mgr.msgMgr.Send(new ReqleZoneSweepToGameMessage({ zonetype, zoneModelid }));
  }

  SendReqPayBattleToGameMessage(zoneModelid: number): void {
    Mgr.msgMgr.Send(new ReqPayZoneToGameMessage({ zoneModelid }));
  }

  /**
   * Returns the dungeon's elite monsters and bosses in the order of their appearance; in the experience dungeon those of
   * each wave.
   */
  GetConditionList(zoneId: number): readonly Target[] {
    this._monsterZoneHash ??= this._ReadTargets();
    return this._monsterZoneHash.get(zoneId) ?? [];
  }

  private _ReadTargets(): Map<number, Target[]> {
    const lists = new Map<number, Target[]>();
    for (const row of [...Q_scene_monter_zone.GetList()].sort((a, b) => a.q_order - b.q_order)) {
      const { q_zone, q_monster, q_num, q_order, q_center_x, q_center_y } = row;
      const countsAll = Q_zone.Get(q_zone)?.q_zone_type === EnumZoneType.TYPE_JY;
      if (!countsAll && Q_monster.Get(q_monster)?.q_monster_type === normalMonster) continue;
      const list = lists.get(q_zone) ?? [];
      lists.set(q_zone, list);
      const knownTarget = list.find((t) => t.q_monster === q_monster && (!countsAll || t.q_order === q_order));
      if (knownTarget) knownTarget.q_num += q_num;
      else list.push({ q_monster, q_num, q_order, q_center_x, q_center_y });
    }
    return lists;
  }

  /** Shows or hides the animated light around a button. */
  AddbuttonEffect(btn: MUIButton & { effect?: { visible: boolean } }, id: number, isShow: boolean): void {
    if (isShow && !btn.effect) {
      const effect = UIUtil.AddButtonEffect(btn as never, `res/animation/effect/ui/${id}`);
      const [width, height] = effectButtonSizes[id];
      effect.SetPlaySpeedScale(0.5);
      effect.setScale((effect.scaleX * btn.uiWidth) / width, (effect.scaleY * btn.uiHeight) / height);
      effect.setPosition(btn.uiWidth / 2, btn.uiHeight / 2);
    }
    if (btn.effect) btn.effect.visible = isShow;
  }
}
