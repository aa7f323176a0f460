import { TimerUtil } from '#engine/utils/timerUtil';
import { TimeTaskMgr } from '#engine/utils/timeTaskMgr';
import { FlyBackEffect } from '#game/base/effect/flyBackEffect';
import { CallAfterLargeAnimation, ShowLastWords } from '#game/base/effect/lastWords';
import { CelebrateVictory } from '#game/base/effect/victoryMoment';
import type { SceneFightObject } from '#game/base/scene/obj/sceneFightObject';
import type { SceneMonster } from '#game/base/scene/obj/sceneMonster';
import { Q_monster } from '#game/data/bean/monsters';
import { Extra } from '#game/data/extras';
import { Mgr } from '#game/main/mgr';
import { IsWindowOpen } from '#game/main/openWindows';
import { ResRoundObjectsMessage } from '#game/module/map/mapMessages';
import type { Node } from '#platform/node';
import { BossLists } from './bossLists';
import type {
  ResMonsterDieMessage,
  ResMonsterHpChangeMessage,
  ResMonsterHpRateChangeMessage,
  ResMonsterMaxHpChangeMessage,
  ResMonsterReviveMessage,
  ResMonsterSayMessage,
  ResMonsterSpeedChangeMessage,
} from './monsterMessages';

/** Tag of the icon over the player to whom a boss's drops belong. */
export const GUISHU_TAG = 12_345;
const DeathKind = { BODY_STAYS: 3, BODY_REMOVED: 4 } as const;
/**
 * In ms: how long a dead body is visible, how much longer if last words cover it, and how long its object is kept
 * afterwards.
 */
const bodyTimesMs = { normal: 1500, boss: 3000, extraAfterLastWords: 2600, keepObject: 3000 } as const;

/** HP, death and return of monsters. Deaths are shown in a frame that has time for them. */
export class MonsterModMgr extends BossLists {
  private readonly _delTimeIds = new Map<number, number>();
  private readonly _delRemoveHash = new Map<number, number>();
  /** Deaths that still wait for their frame, by `nGid`. */
  private readonly _waitingDeaths = new Map<number, ResMonsterDieMessage>();

  /** Last words of dead monsters. */
  private readonly _lastWordsByGid = new Map<number, string>();

  private _FindMonster(id: { toGID(): number }): SceneMonster | null {
    return Mgr.sceneObj.FindObject<SceneMonster>(id.toGID());
  }

  RecvResMonsterHpChangeMessage({ monsterId, currentHp }: ResMonsterHpChangeMessage): void {
    this.isFindBoss = true;
    this._UpdateHp(this._FindMonster(monsterId), currentHp);
  }

  RecvResMonsterMaxHpChangeMessage({ monsterId, currentHp, maxHp }: ResMonsterMaxHpChangeMessage): void {
    this._UpdateHp(this._FindMonster(monsterId), currentHp, maxHp);
  }

  private _UpdateHp(monster: SceneMonster | null, currentHp: number, maxHp?: number): void {
    if (!monster) return;
    monster.UpdateHp(currentHp, maxHp);
    Mgr.map.UpdateHp(monster);
  }

  RecvResMonsterSpeedChangeMessage({ monsterId, speed }: ResMonsterSpeedChangeMessage): void {
    this._FindMonster(monsterId)?.SetMoveSpeed(speed);
  }

  /** The monster begins its next health bar. */
  RecvResMonsterHpRateChangeMessage({ monsterId, currentHpRate }: ResMonsterHpRateChangeMessage): void {
    const monster = this._FindMonster(monsterId);
    if (!monster) return;
    monster.hpRate = currentHpRate;
    monster.nCurHp = monster.nMaxHp;
    Mgr.map.UpdateHp(monster);
  }

  RecvResMonsterSayMessage({ monsterId, saycontent }: ResMonsterSayMessage): void {
    const monster = this._FindMonster(monsterId);
    monster?.ShowSpeech(saycontent);
    if (monster && !monster.nCurHp) this._lastWordsByGid.set(monster.nGid, saycontent ?? '');
  }

  /** Counts the kill at once, since the next message may be about another wave. The body falls in a later frame. */
  RecvResMonsterDieMessage(message: ResMonsterDieMessage): void {
    const gid = message.monsterId.toGID();
    const monster = this._FindMonster(message.monsterId);
    if (monster && message.die === DeathKind.BODY_REMOVED) Mgr.zone.run.CountKill(monster.nBodyModelId);
    this._waitingDeaths.set(gid, message);
    const Run = () => {
      if (this._waitingDeaths.get(gid) !== message) return;
      this._waitingDeaths.delete(gid);
      this._ResMonsterDieMessage(message);
    };
    TimeTaskMgr.AddTask(TimeTaskMgr.NORMAL_PRIORITY, Run, null, null, 0, TimeTaskMgr.TYPE_SCENE);
  }

  /** The deaths on the last map aren't shown any more. */
  OnMapEntered(): void {
    this._waitingDeaths.clear();
  }

  /** Isn't delayed, since the next messages are about the new life. A death that still waits is dropped. */
  RecvResMonsterReviveMessage({ monster }: ResMonsterReviveMessage): void {
    this._waitingDeaths.delete(monster.monsterId.toGID());
    this.isFindBoss = true;
    // While the player changes maps, no monster is created.
    if (!Mgr.sceneMap.bChangingState)
      Mgr.map.RecvResRoundObjectsMessage(new ResRoundObjectsMessage({ monster: [monster] }));
    this._OnBossRevive(monster.monsterModelId);
  }

  private _ResMonsterDieMessage({ monsterId, die, killer, type }: ResMonsterDieMessage): void {
    const control = Mgr.mainPlayer?.oCtrlAutoFight;
    if (control?.nAutoAttackGID === monsterId.toGID()) control.ClearAttackDelay();
    const monster = this._FindMonster(monsterId);
    if (!monster) return;
    Mgr.player.roleHeadPanel?.BossDie(monster);
    monster.UpdateHp(0);
    monster.hpRate = 0;
    monster.DoDeadState();
    Mgr.map.CheckTargetOnRemove(monster);
    if (die === DeathKind.BODY_STAYS || die === DeathKind.BODY_REMOVED) this._HandleMosterDie();
    if (die !== DeathKind.BODY_REMOVED) return;
    const slayer = Mgr.sceneObj.FindObject<SceneFightObject>(killer.toGID());
    const hasSpoken = slayer === Mgr.mainPlayer && monster.IsBoss() && this._ShowBossEnd(monster);
    this._lastWordsByGid.delete(monster.nGid);
    if (slayer && Q_monster.Get(monster.nBodyModelId)) FlyBackEffect.Create(slayer, monster, type);
    this.BeginTweenDel(monster, hasSpoken);
    this._ShowKill(monster.nBodyModelId);
  }

  /**
   * On servers that want it, shows the boss's last words, then the victory; dungeons have an ending of their own.
   * Returns true if the last words are shown large, which they aren't over an open window.
   */
  private _ShowBossEnd(boss: SceneMonster): boolean {
    if (!Extra('bossEndings')) return false;
    const lastWords = IsWindowOpen() ? '' : this._lastWordsByGid.get(boss.nGid);
    if (lastWords) {
      boss.ShowSpeech();
      ShowLastWords(boss.sBaseName, lastWords);
    }
    if (!Mgr.zone.IsInZoneMap()) CallAfterLargeAnimation(() => boss.parent && CelebrateVictory(boss));
    return !!lastWords;
  }

  // Removing bodies

  BeginTweenDel(monster: SceneMonster, hasSpoken = false): void {
    const { nGid } = monster;
    this.StopTweenDel(nGid);
    const waitMs =
      (monster.IsBoss() ? bodyTimesMs.boss : bodyTimesMs.normal) + (hasSpoken ? bodyTimesMs.extraAfterLastWords : 0);
    this._delTimeIds.set(
      nGid,
      TimerUtil.SetTimeout(this, () => this.OnTweenEnd(monster), waitMs),
    );
  }

  /** Hides the body. Its object is kept for a while, since late damage numbers need its position. */
  OnTweenEnd(monster: SceneMonster): void {
    const { nGid } = monster;
    this._delTimeIds.delete(nGid);
    const Delete = () => {
      this._delRemoveHash.delete(nGid);
      Mgr.sceneObj.DeleteObject(nGid);
    };
    this._delRemoveHash.set(nGid, TimerUtil.SetTimeout(this, Delete, bodyTimesMs.keepObject));
    monster.RemoveAllSkillEffect();
    // The bubble isn't the body's child, and would stay alone in the air.
    monster.ShowSpeech();
    monster.removeFromParent(false);
    monster.oShadow.removeFromParent(false);
  }

  /** Called when the monster has returned or is deleted at once. */
  StopTweenDel(gid: number, stopFly = false): void {
    if (stopFly) Mgr.sceneObj.FindObject<SceneMonster>(gid)?.flyEffect?.OnFlyEnd();
    for (const timers of [this._delTimeIds, this._delRemoveHash]) {
      TimerUtil.ClearTimeout(timers.get(gid));
      timers.delete(gid);
    }
  }

  /** Removes the icon of a boss's owner: players who change maps lose the claim to the drops. */
  RemoveBossDamageBelongTag(otherPlayer?: Node): void {
    const { sid } = Mgr.player.mainPlayer;
    if (!sid) return;
    for (const player of [Mgr.sceneObj.FindObject(sid.toGID()), otherPlayer])
      player?.getChildByTag(GUISHU_TAG)?.removeFromParent();
  }

  ClickSceneMonster(monster: SceneMonster): void {
    if (monster.IsDeadState() || monster.IsFriend()) return;
    Mgr.map.SelTarget(monster);
    // Otherwise the player would walk on after the first blow.
    Mgr.mainPlayer?.StopAutoPath();
    Mgr.mainPlayer?.oCtrlAutoFight?.SetLockAutoAttackTarget(monster);
  }
}
