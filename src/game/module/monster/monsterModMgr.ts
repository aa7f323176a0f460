import { TimerUtil } from '#engine/utils/timerUtil';
import { TimeTaskMgr } from '#engine/utils/timeTaskMgr';
import { FlyBackEffect } from '#game/base/effect/flyBackEffect';
import { AfterLargeAnimation, ShowLastWords } from '#game/base/effect/lastWords';
import { CelebrateVictory } from '#game/base/effect/victoryMoment';
import type { SceneFightObject } from '#game/base/scene/obj/sceneFightObject';
import type { SceneMonster } from '#game/base/scene/obj/sceneMonster';
import { Q_monster } from '#game/data/bean/monsters';
import { IsAway } from '#game/main/cueLine';
import { Mgr } from '#game/main/mgr';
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

/** Under it hangs the mark of whoever a boss's spoils belong to. */
export const GUISHU_TAG = 12_345;
const Death = { LIES: 3, CLEARED: 4 } as const;
/** Milliseconds that a body lies on the ground, for how long last words hide it, and until nothing of it is left. */
const lying = { normal: 1500, boss: 3000, unseen: 2600, after: 3000 } as const;

/** What becomes of the monsters around. Deaths and returns wait for a frame with room for them. */
export class MonsterModMgr extends BossLists {
  private readonly _delTimeIds = new Map<number, number>();
  private readonly _delRemoveHash = new Map<number, number>();
  /** The last death or return of each: an old one must not strike down who has come back since. */
  private readonly _latest = new Map<number, object>();

  /** What the fallen have said. */
  private readonly _lastWords = new Map<number, string>();

  private _Find(id: { toGID(): number }): SceneMonster | null {
    return Mgr.sceneObj.FindObject<SceneMonster>(id.toGID());
  }

  RecvResMonsterHpChangeMessage({ monsterId, currentHp }: ResMonsterHpChangeMessage): void {
    this.isFindBoss = true;
    this._UpdateHp(this._Find(monsterId), currentHp);
  }

  RecvResMonsterMaxHpChangeMessage({ monsterId, currentHp, maxHp }: ResMonsterMaxHpChangeMessage): void {
    this._UpdateHp(this._Find(monsterId), currentHp, maxHp);
  }

  private _UpdateHp(monster: SceneMonster | null, currentHp: number, maxHp?: number): void {
    if (!monster) return;
    monster.UpdateHp(currentHp, maxHp);
    Mgr.map.UpdateHp(monster);
  }

  RecvResMonsterSpeedChangeMessage({ monsterId, speed }: ResMonsterSpeedChangeMessage): void {
    this._Find(monsterId)?.SetMoveSpeed(speed);
  }

  /** The next of its lives begins full. */
  RecvResMonsterHpRateChangeMessage({ monsterId, currentHpRate }: ResMonsterHpRateChangeMessage): void {
    const monster = this._Find(monsterId);
    if (!monster) return;
    monster.hpRate = currentHpRate;
    monster.nCurHp = monster.nMaxHp;
    Mgr.map.UpdateHp(monster);
  }

  RecvResMonsterSayMessage({ monsterId, saycontent }: ResMonsterSayMessage): void {
    const monster = this._Find(monsterId);
    monster?.ShowSpeech(saycontent);
    if (monster && !monster.nCurHp) this._lastWords.set(monster.nGid, saycontent ?? '');
  }

  RecvResMonsterDieMessage(message: ResMonsterDieMessage): void {
    this._Later(message.monsterId.toGID(), message, () => this._ResMonsterDieMessage(message));
  }

  RecvResMonsterReviveMessage(message: ResMonsterReviveMessage): void {
    this._Later(message.monster.monsterId.toGID(), message, () => this._ResMonsterReviveMessage(message));
  }

  private _Later(gid: number, message: object, func: () => void): void {
    this._latest.set(gid, message);
    const Run = () => {
      if (this._latest.get(gid) !== message) return;
      this._latest.delete(gid);
      func();
    };
    TimeTaskMgr.AddTask(TimeTaskMgr.NORMAL_PRIORITY, Run, null, null, 0, TimeTaskMgr.TYPE_SCENE);
  }

  private _ResMonsterDieMessage({ monsterId, die, killer, type }: ResMonsterDieMessage): void {
    const control = Mgr.mainPlayer?.oCtrlAutoFight;
    if (control?.nAutoAttackGID === monsterId.toGID()) control.ClearAttackDelay();
    const monster = this._Find(monsterId);
    if (!monster) return;
    Mgr.player.roleHeadPanel?.BossDie(monster);
    monster.UpdateHp(0);
    monster.hpRate = 0;
    monster.DoDeadState();
    Mgr.map.CheckTargetOnRemove(monster);
    if (die === Death.LIES || die === Death.CLEARED) this._HandleMosterDie();
    if (die !== Death.CLEARED) return;
    const slayer = Mgr.sceneObj.FindObject<SceneFightObject>(killer.toGID());
    const hasSpoken = slayer === Mgr.mainPlayer && monster.IsBoss() && this._EndFight(monster);
    this._lastWords.delete(monster.nGid);
    if (slayer && Q_monster.Get(monster.nBodyModelId)) FlyBackEffect.Create(slayer, monster, type);
    this.BeginTweenDel(monster, hasSpoken);
    this._CountKill(monster.nBodyModelId);
  }

  /**
   * First nothing but his last words, and then the victory; dungeons have an end of their own. Whether they were all that
   * was seen: who reads in a window goes on reading.
   */
  private _EndFight(leader: SceneMonster): boolean {
    const words = IsAway() ? '' : this._lastWords.get(leader.nGid);
    if (words) {
      leader.ShowSpeech();
      ShowLastWords(leader.sBaseName, words);
    }
    if (!Mgr.zone.IsInZoneMap()) AfterLargeAnimation(() => leader.parent && CelebrateVictory(leader));
    return !!words;
  }

  private _ResMonsterReviveMessage({ monster }: ResMonsterReviveMessage): void {
    this.isFindBoss = true;
    // Whoever is on his way to another map doesn't see it rise.
    if (!Mgr.sceneMap.bChangingState) Mgr.sceneObj.CreateMonster(monster);
    this._OnBossRevive(monster.monsterModelId);
  }

  // The body goes

  BeginTweenDel(monster: SceneMonster, hasSpoken = false): void {
    const { nGid } = monster;
    this.StopTweenDel(nGid);
    const wait = (monster.IsBoss() ? lying.boss : lying.normal) + (hasSpoken ? lying.unseen : 0);
    this._delTimeIds.set(
      nGid,
      TimerUtil.SetTimeout(this, () => this.OnTweenEnd(monster), wait),
    );
  }

  /** Unseen it stays for a while: late numbers need its place. */
  OnTweenEnd(monster: SceneMonster): void {
    const { nGid } = monster;
    this._delTimeIds.delete(nGid);
    const Delete = () => {
      this._delRemoveHash.delete(nGid);
      Mgr.sceneObj.DeleteObject(nGid);
    };
    this._delRemoveHash.set(nGid, TimerUtil.SetTimeout(this, Delete, lying.after));
    monster.RemoveAllSkillEffect();
    monster.removeFromParent(false);
    monster.oShadow.removeFromParent(false);
  }

  /** It has come back, or has been taken away. */
  StopTweenDel(gid: number, stopFly = false): void {
    if (stopFly) Mgr.sceneObj.FindObject<SceneMonster>(gid)?.flyEffect?.OnFlyEnd();
    for (const timers of [this._delTimeIds, this._delRemoveHash]) {
      TimerUtil.ClearTimeout(timers.get(gid));
      timers.delete(gid);
    }
  }

  /** Whoever goes, or comes to another map, has no claim any more. */
  RemoveBossDamageBelongTag(otherPlayer?: Node): void {
    const { sid } = Mgr.player.mainPlayer;
    if (!sid) return;
    for (const player of [Mgr.sceneObj.FindObject(sid.toGID()), otherPlayer])
      player?.getChildByTag(GUISHU_TAG)?.removeFromParent();
  }

  ClickSceneMonster(monster: SceneMonster): void {
    if (monster.IsDeadState()) return;
    Mgr.map.SelTarget(monster);
    // Where he was going would call him away after the first blow.
    Mgr.mainPlayer?.StopAutoPath();
    Mgr.mainPlayer?.oCtrlAutoFight?.SetLockAutoAttackTarget(monster);
  }
}
