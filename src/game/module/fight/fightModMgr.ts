/*
 * Sends the local player's attacks to the server and turns the answers into what is seen. A
 * request changes little by itself: it gets the player off the horse and sets an attack delay. The
 * cooldown and the next fight state follow when the server broadcasts the skill. That broadcast
 * also queues the drawing in FightUtil, while damage arrives in separate messages and goes to the
 * functions of attackResults. Refusals, knock-backs and cleared cooldowns are passed on to the
 * auto-fight control or the figure concerned.
 */
import { MDirection } from '#engine/common/mDirection';
import { ToolMap } from '#engine/common/toolMap';
import type { Long } from '#engine/net/long';
import type { Position } from '#engine/net/position';
import { Fq } from '#engine/tool/fq';
import { Profiler } from '#engine/tool/profiler';
import { TimeTaskMgr } from '#engine/utils/timeTaskMgr';
import type { SceneFightObject } from '#game/base/scene/obj/sceneFightObject';
import { SceneMonster } from '#game/base/scene/obj/sceneMonster';
import { ScenePet } from '#game/base/scene/obj/scenePet';
import { ScenePlayer } from '#game/base/scene/obj/scenePlayer';
import type { Q_skill_model } from '#game/data/bean/skills';
import { EnumResline } from '#game/data/enumResline';
import { Mgr } from '#game/main/mgr';
import type { Point } from '#platform/point';
import { ShowAttackResult, ShowCompanionResult } from './attackResults';
import {
  ReqAttackMonsterMessage,
  ReqAttackPetMessage,
  ReqAttackPlayerMessage,
  ReqAttackVentToGameMessage,
  ReqReslineAttackMessage,
  type ResAttackResultMessage,
  type ResAttackVentToClientMessage,
  type ResClearSkillCDMessage,
  type ResFightBroadcastMessage,
  type ResFightFailedBroadcastMessage,
  type ResRepelMessage,
  type ResreslineAttackResultMessage,
  type ResSkillClickFlyMessage,
} from './fightMessages';
import { FightUtil } from './fightUtil';
import { LoadSkillAnimations } from './loadFight';

const playerSkillUser = 1;
const swordSpiritSkillUser = 4;
const RefusalReason = { DEAD: -1, KILL_LIMIT: -2 } as const;

/**
 * Messages name objects by a long id, the scene by its GID. The object may have left the scene, so
 * the result must be checked before use.
 */
const FindObject = (id: Long) => Mgr.sceneObj.FindObject<SceneFightObject>(id.toGID());
const IsPlayerSkill = ({ q_skill_user }: Q_skill_model) =>
  q_skill_user === playerSkillUser || q_skill_user === swordSpiritSkillUser;

/** Requests attacks, and shows the results that the server sends. */
export class FightModMgr {
  // Requests

  /** Attacks the target. The caller has checked the distance. */
  FightToTarget(attacker: SceneFightObject, target: SceneFightObject | null, skillId: number): void {
    // An object without a server id can't be named in a request, so it is refused like a missing
    // target.
    if (!target?.oSid) {
      Fq.Error('FightToTarget: no target');
      return;
    }
    const slantDirection = ToolMap.CalcDirSlant(attacker.GetGridPt(), target.GetGridPt());
    // If the two cells give no valid direction, the request carries UP instead.
    const direction = MDirection.IsValid(slantDirection) ? slantDirection : MDirection.UP;
    // Only the local player's attacks are requested here. For another attacker the call ends
    // before it changes the horse or the delay.
    if (attacker !== Mgr.mainPlayer) return;
    this._Dismount();
    attacker.oCtrlAutoFight?.SetAttackDelay();
    const state = Mgr.skill.GetFightState();
    if (target instanceof SceneMonster) this.SendReqAttackMonsterMessage(target.oSid, skillId, direction, state);
    else if (target instanceof ScenePlayer) this.SendReqAttackPlayerMessage(target.oSid, skillId, direction);
    else if (target instanceof ScenePet) this.SendReqAttackPetMessage(target.oSid, skillId, direction, attacker.oSid!);
  }

  /**
   * Must run before an attack is sent. A player without a horse model is left as he is.
   */
  private _Dismount(): void {
    if (Mgr.mainPlayer!.nHorseModelId > 0) Mgr.resline.UnEquipResline(EnumResline.HORSE);
  }

  SendReqAttackMonsterMessage(fightTarget: Long, fightType: number, fightDirection: number, effectsid: number): void {
    Mgr.msgMgr.Send(new ReqAttackMonsterMessage({ fightTarget, fightType, fightDirection, effectsid }));
  }

  SendReqAttackPlayerMessage(fightTarget: Long, fightType: number, fightDirection: number): void {
    Mgr.msgMgr.Send(new ReqAttackPlayerMessage({ fightTarget, fightType, fightDirection }));
  }

  SendReqAttackPetMessage(fightTarget: Long, fightType: number, fightDirection: number, owherId: Long): void {
    Mgr.msgMgr.Send(new ReqAttackPetMessage({ fightTarget, fightType, fightDirection, owherId }));
  }

  /** Uses a skill on the ground where the player stands. */
  SendReqAttackVentToGameMessage(fightType: number): void {
    const player = Mgr.mainPlayer!;
    this._Dismount();
    const { x, y } = player.GetGridPt();
    const fightDirection = player.nCurDirection;
    Mgr.msgMgr.Send(
      new ReqAttackVentToGameMessage({ fightType, fightDirection, effectsid: Mgr.skill.GetFightState(), x, y }),
    );
  }

  /** Attacks with one of the player's companions. Target type 0 is a monster, 1 a player. */
  SendReqReslineAttackMessage(targetType: number, fightTarget: Long, skillModel: number, resType: number): void {
    Mgr.msgMgr.Send(new ReqReslineAttackMessage({ targetType, fightTarget, skillModel, resType }));
  }

  /** Loads the skill's animations before it is first used. */
  PrepareSkill(mid: number): void {
    LoadSkillAnimations(mid);
  }

  // Messages

  RecvResFightBroadcastMessage(message: ResFightBroadcastMessage): void {
    // Without the caster there is nothing to draw, so the message is dropped. A missing target is
    // allowed: the skill is then shown in the direction that the server sent.
    const caster = FindObject(message.personId);
    if (!caster) return;
    const target = FindObject(message.fightTarget);
    const { fightType, effects } = message;
    // With both figures present, the direction is worked out from the cells where this client has
    // them, so that the attack points at the target as seen here.
    const direction = target ? ToolMap.CalcDirSlant(caster.GetGridPt(), target.GetGridPt()) : message.fightDirection;
    const row = Mgr.dataMgr.GetSkillModel(fightType);
    const path = this._PathOf(caster);
    if (caster === Mgr.mainPlayer) this._OnOwnCast(fightType, row);
    // The drawing is queued, so the path was read beforehand: when the task runs, the caster may
    // already be on another one. The undefined argument is the cell, which applies to skills used
    // on the ground.
    TimeTaskMgr.AddTask(
      TimeTaskMgr.NORMAL_PRIORITY,
      FightUtil.DoSkillEffectUser,
      [caster, target, row, direction, effects, undefined, path],
      FightUtil,
      0,
      TimeTaskMgr.TYPE_SCENE,
    );
  }

  /**
   * Returns the path on which the caster was seen when attacking. A path that has come together with the attack isn't
   * shown yet, and leads to the place of the attack. The local player stops to attack, so it is null.
   */
  private _PathOf(caster: SceneFightObject): readonly Point[] | null {
    // Null is not undefined, so it doesn't trigger the default path of DoSkillEffectUser. If the
    // player is running again when the attack is drawn, he counts as moved on and isn't stopped.
    return caster === Mgr.mainPlayer ? null : caster.oMoveRule.shownPath;
  }

  /**
   * Runs on the server's broadcast, not when the request is sent, so the cooldown starts with an
   * attack that was accepted. The delay set by FightToTarget is cleared here. Skills of other
   * users, and skills without a row, get the cooldown but don't advance the fight state.
   */
  private _OnOwnCast(skillId: number, row: Q_skill_model | undefined): void {
    const control = Mgr.mainPlayer!.oCtrlAutoFight;
    Mgr.player.UpdateNuqiValue();
    control?.ClearAttackDelay();
    control?.AddSkillCooldown(skillId);
    if (!row || !IsPlayerSkill(row)) return;
    Mgr.skill.AdvanceFightState();
    if (!Mgr.msgMgr.IsInCross()) Mgr.skill.AutoUpdateSkill(skillId);
  }

  RecvResAttackVentToClientMessage({ playerid, fightType, effects, x, y }: ResAttackVentToClientMessage): void {
    const caster = FindObject(playerid);
    if (!caster) return;
    caster.oCtrlAutoFight?.ClearAttackDelay();
    caster.oCtrlAutoFight?.AddSkillCooldown(fightType);
    const row = Mgr.dataMgr.GetSkillModel(fightType);
    if (row && IsPlayerSkill(row)) Mgr.skill.AdvanceFightState();
    // Drawn at once instead of being queued. There is no target to turn to, so the caster keeps
    // its direction and the cell from the message is where the effect is aimed.
    FightUtil.DoSkillEffectUser(caster, null, row, caster.nCurDirection, effects, { x, y }, this._PathOf(caster));
  }

  RecvResAttackResultMessage({ state }: ResAttackResultMessage): void {
    Profiler.LogFight('ResAttackResult');
    ShowAttackResult(state);
    Profiler.LogFight('ResAttackResult', true);
  }

  RecvResreslineAttackResultMessage(message: ResreslineAttackResultMessage): void {
    ShowCompanionResult(message);
  }

  RecvResFightFailedBroadcastMessage({ fightType }: ResFightFailedBroadcastMessage): void {
    const control = Mgr.mainPlayer?.oCtrlAutoFight;
    // The answer may be about the last target, after the player has chosen another.
    if (!control?.IsAnswerForLastTarget()) return;
    // The two reasons need different reactions: after the limit the attack itself was refused,
    // while a dead target only means that this one is gone. Other values are ignored.
    if (fightType === RefusalReason.KILL_LIMIT) control.OnAttackRefused();
    else if (fightType === RefusalReason.DEAD) control.OnTargetWasDead();
  }

  RecvResSkillClickFlyMessage({ entityId, pos }: ResSkillClickFlyMessage): void {
    this._PushBack(entityId, pos);
  }

  RecvResRepelMessage({ monsterid, position }: ResRepelMessage): void {
    this._PushBack(monsterid, position);
  }

  /**
   * Shared by both knock-back messages. The figure gets a way of a single point, the place named
   * by the server; the speed in the message isn't used. An object that has left the scene is
   * skipped.
   */
  private _PushBack(id: Long, { x, y }: Position): void {
    FindObject(id)?.SetBackOutWay([{ x, y }]);
  }

  RecvResClearSkillCDMessage({ skillIds }: ResClearSkillCDMessage): void {
    for (const skillId of skillIds) Mgr.mainPlayer?.oCtrlAutoFight?.RemoveSkillCd(skillId);
  }
}
