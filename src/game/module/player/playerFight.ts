import { ToolMap } from '#engine/common/toolMap';
import { PanelLayer } from '#engine/ui/base/panelEnums';
import { TimerUtil } from '#engine/utils/timerUtil';
import type { SceneBaseObject } from '#game/base/scene/obj/sceneBaseObject';
import type { SceneFightObject } from '#game/base/scene/obj/sceneFightObject';
import { SceneMonster } from '#game/base/scene/obj/sceneMonster';
import { ScenePlayer } from '#game/base/scene/obj/scenePlayer';
import { AttributeData } from '#game/data/attributeData';
import { EnumBaseAttribute } from '#game/data/attributeIds';
import { Q_map } from '#game/data/bean/maps';
import { Mgr } from '#game/main/mgr';
import { BuffStateEnum } from '#game/module/buff/buffUtil';
import { DodgeControl } from '#game/module/fight/dodge';
import type { ShortcutPanelExt } from '#game/module/shortcutbar/shortcutPanelExt';
import type { TaskUtil } from '#game/module/task/taskUtil';
import type { Point } from '#platform/point';
import { MainPlayerData } from './mainPlayerData';
import {
  CanAttackInMode,
  CanAutoAttackInMode,
  EnumPkMode,
  MapPkRefusal,
  ModePkRefusal,
  minPkLevel,
  type OtherPlayer,
} from './pkModes';
import {
  AutoFightState,
  ReqAutoEndMessage,
  ReqAutoStartMessage,
  ReqChangePKStateMessage,
  ReqLocalReviveMessage,
  ReqReviveMessage,
  type ResAutoStartStateMessage,
  type ResChangePKStateMessage,
  type ResPlayerDieMessage,
  type ResPlayerStateChangeMessage,
  type ResReviveSuccessMessage,
} from './playerMessages';
import type { RoleHeadPanelExt } from './roleHeadPanelExt';

const experiencePeriodSeconds = 60;
/** `type` of `ReqLocalReviveMessage`: the player has pressed the button. */
const revivalByButtonType = 1;
/** Delay after a revival before the player returns to the captain. */
const returnDelayMs = 1200;
/** A quest's hunt attacks other monsters only within this distance of its start. */
const maxCellsFromStart = 9;
/** It also attacks those that are this near the player, wherever that is: they would strike unpunished. */
const attackCells = 4;
const { OFF, ON } = AutoFightState;
const { PK_MODE_PEACE, PK_MODE_TEAM, PK_MODE_GUILD, PK_MODE_ALL, PK_MODE_EVIL } = EnumPkMode;

function OtherPlayerOf({ killNum: kills, pkValue, guildId, serverKey, oSid }: ScenePlayer): OtherPlayer {
  const mainPlayer = Mgr.mainPlayer!;
  return {
    kills,
    hasGreyName: pkValue > 0,
    isTeamMember: Mgr.team.IsTeamMember(oSid),
    isInOwnGuild: (guildId?.toGID() ?? 0) === (mainPlayer.guildId?.toGID() ?? 0),
    isFromOwnServer: serverKey === mainPlayer.serverKey,
  };
}

const CurrentMap = () => Q_map.Get(Mgr.sceneMap.nMapId);
const CurrentMapPkRefusal = (player: ScenePlayer, minLevel: number) =>
  MapPkRefusal(CurrentMap(), minLevel, Mgr.mainPlayer!.nCurLevel, player.nCurLevel);

/** True if the server protects this player from others, such as for a short time after a revival. */
const IsProtected = (one: SceneFightObject | null) =>
  one instanceof ScenePlayer && (one.nBuffState & BuffStateEnum.PKBAOHU) !== 0;

/** Auto-fight, fights with other players, defeat and revival of the local player. */
export class PlayerFight {
  mainPlayer = new MainPlayerData();
  roleHeadPanel: RoleHeadPanelExt | null = null;
  shortPanel: ShortcutPanelExt | null = null;
  isAutoFight = false;
  /** `ON` or `OFF` until the server has confirmed the last request. `isAutoFight` is what the server has said last. */
  protected _requestedState: number | null = null;
  protected _expInMinute = 0;
  private _expTimeNum = 0;
  /** Model of the monster that auto-fight attacks first; 0 for any. */
  private _prey = 0;
  /** Where auto-fight has begun, or the player has steered or come to another map since. */
  private _startCell: Point = { x: 0, y: 0 };
  private readonly _dodge = new DodgeControl();

  // Auto-fight: the server turns it on and off, and the client chooses the enemies.

  StartOrStopAutoFight(): void {
    if (this.isAutoFight) this.TryStopAutoFight();
    else {
      this.DropPlans(false);
      Mgr.npc.StopInteraction();
      // A quest that waits would lead away from here.
      Mgr.task.DropWaitingTask();
      this.FightHere();
    }
  }

  /** Starts auto-fight at this place, against this monster first. */
  FightHere(prey = 0): void {
    this._prey = prey;
    this._startCell = Mgr.mainPlayer!.GetGridPt();
    if (!this.isAutoFightWanted) this.TryStartAutoFight();
  }

  OnMapReached(): void {
    this._startCell = Mgr.mainPlayer!.GetGridPt();
  }

  /** A quest's hunt goes on to the next kind of monster when it has enough of this one. */
  OnHuntProgressed(targets: ReturnType<typeof TaskUtil.GetTaskComplate>): void {
    const isEnough = targets.some(([reached, needed, model]) => Number(model) === this._prey && reached >= needed);
    const next = targets.find(([reached, needed]) => reached < needed);
    if (isEnough && next) this._prey = Number(next[2]);
  }

  /**
   * Called when the player steers, stops, or taps something on the map or a line of an event: nothing that an earlier tap
   * has chosen leads away any more. A quest that has come by itself begins after that, or a new one would be lost to a
   * step towards its drops. Without `endsFollowing` the player still follows the captain, as after a defeat.
   */
  DropPlans(endsFollowing = true): void {
    if (endsFollowing) Mgr.team.StopFollowing();
    Mgr.npc.ForgetNpc();
    Mgr.task.DropTappedTask();
    Mgr.convoy.DropPlans();
    // What a tap during the fall onto a map has chosen for the landing.
    if (!Mgr.sceneAction.oCtrlObject) Mgr.zone.DropActionAfterLeaving();
  }

  /**
   * Ends all that the player is doing, because a tap has chosen something else, or a new quest begins. Unless that stays
   * on this map, nothing that has waited for the next landing leads away again. Without `endsConversation` an open
   * conversation stays: a quest may begin by itself while the player reads.
   */
  StopAll(staysOnMap = false, endsConversation = true): void {
    this.StopAllButAutoFight(staysOnMap, endsConversation);
    this.StopAutoFightIfOn();
  }

  /** Like `StopAll`, but auto-fight goes on once the player stands. */
  StopAllButAutoFight(staysOnMap = false, endsConversation = true): void {
    const player = Mgr.mainPlayer!;
    this.DropPlans();
    if (endsConversation) Mgr.npc.CloseConversation();
    Mgr.task.DropTasks(!staysOnMap);
    if (!staysOnMap) Mgr.zone.DropActionAfterLeaving();
    this._prey = 0;
    player.ClearActiveState();
    player.StopAutoPath();
    player.oCtrlAutoFight?.ClearLockAutoAttackTarget();
  }

  TryStartAutoFight(): void {
    if (Mgr.sceneMap.bChangingState) return;
    this._requestedState = ON;
    Mgr.msgMgr.Send(new ReqAutoStartMessage());
  }

  /** The last request may have been lost with the connection, such as the one at the end of a dungeon's countdown. */
  OnReconnected(): void {
    if (this.isAutoFightWanted || this.isAutoFightRequested) this.TryStartAutoFight();
    else if (this.isAutoFight) {
      // A server for which auto-fight has ended with the connection may leave the stop unanswered.
      this._StopAutoFight();
      this._requestedState = null;
      this.TryStopAutoFight();
    }
  }

  /** Stops auto-fight, if it is on or about to start. */
  StopAutoFightIfOn(): void {
    if (this.isAutoFight || this.isAutoFightRequested) this.TryStopAutoFight();
  }

  /** True if auto-fight is on, and the player hasn't asked to stop it. */
  get isAutoFightWanted(): boolean {
    return this.isAutoFight && this._requestedState !== OFF;
  }

  /** True if the server hasn't answered the request to start auto-fight yet, or the connection was lost before it. */
  get isAutoFightRequested(): boolean {
    return this._requestedState === ON;
  }

  /** Asks the server to stop auto-fight. Enemies that the player taps before the answer are fought by hand. */
  TryStopAutoFight(): void {
    // A server may leave a stop unanswered if auto-fight is off, and start it by itself later.
    if (this.isAutoFight || this.isAutoFightRequested) this._requestedState = OFF;
    Mgr.mainPlayer?.oCtrlAutoFight?.ClearLockAutoAttackTarget();
    Mgr.msgMgr.Send(new ReqAutoEndMessage());
  }

  RecvResAutoStartStateMessage({ result }: ResAutoStartStateMessage): void {
    // If it was on and is requested again, this answers the stop in between. If it was off, the server has refused it.
    const isAnswerToLastRequest = result === this._requestedState || (result !== ON && !this.isAutoFight);
    if (result === ON) this._StartAutoFight();
    else this._StopAutoFight();
    if (isAnswerToLastRequest) this._requestedState = null;
  }

  _StartAutoFight(): void {
    Mgr.mainPlayer?.ClearActiveState();
    this.isAutoFight = true;
    this._expInMinute = 0;
    if (!this._expTimeNum) this._expTimeNum = TimerUtil.TimeUpdate(this.OnExpTimer, this, experiencePeriodSeconds);
    this.shortPanel?.UpdateAutoFightState();
  }

  _StopAutoFight(): void {
    this._dodge.Reset();
    TimerUtil.ClearTimeUpdate(this._expTimeNum);
    this._expTimeNum = 0;
    this.isAutoFight = false;
    if (this._requestedState !== OFF) Mgr.mainPlayer?.oCtrlAutoFight?.ClearLockAutoAttackTarget();
    this.shortPanel?.UpdateExpShow('');
    this.shortPanel?.UpdateAutoFightState();
  }

  /** Shows the experience of the last minute. */
  OnExpTimer(): void {
    const gainedExp = this._expInMinute;
    this._expInMinute = 0;
    this.shortPanel?.UpdateExpShow(gainedExp > 10000 ? `${Math.trunc(gainedExp / 10000)}w` : String(gainedExp || ''));
  }

  /** Called each frame: dodges danger marks, and chooses the next enemy. */
  OnAutoFight(): void {
    const player = Mgr.mainPlayer!;
    if (Mgr.sceneMap.bChangingState || !Mgr.sceneAction.oCtrlObject || player.IsDeadState()) return;
    // The player can't see danger marks behind a window that covers the map.
    const isMapCovered = !Mgr.uiMgr.GetLayerByType(PanelLayer.FIX).visible;
    if (!this.isAutoFight && isMapCovered) this._dodge.TryDodge(TimerUtil.GetTimer());
    if (!this.isAutoFightWanted) return;
    if (player.IsActiveState()) {
      this._startCell = player.GetGridPt();
      return;
    }
    if (this._dodge.TryDodge(TimerUtil.GetTimer()) || player.IsMoving() || player.oCtrlAutoPath?.isInterrupted) return;
    this.AutoFight();
  }

  AutoFight(): void {
    const player = Mgr.mainPlayer!;
    const control = player.oCtrlAutoFight;
    if (!control || Mgr.npc.isPlayerBusy) return;
    // In a city war players who hold a flag may only attack players.
    const mayAttackMonsters = Mgr.kingguild.canAttackMonster();
    const locked = Mgr.sceneObj.FindObject<SceneFightObject>(control.nAutoAttackGID);
    const isMonsterForbidden = locked instanceof SceneMonster && !mayAttackMonsters;
    if (this.ReasonToStopAttack(locked) || IsProtected(locked) || isMonsterForbidden)
      control.ClearLockAutoAttackTarget();
    else if (locked && !locked.IsDeadState()) return;
    const CanAttack = (other: ScenePlayer) => !IsProtected(other) && this.CanAttackPlayer(other);
    const target = Mgr.sceneObj.GetNearestPlayer(CanAttack) ?? (mayAttackMonsters ? this.ChooseMonster() : null);
    if (target) {
      Mgr.map.SelTarget(target, false);
      control.SetLockAutoAttackTarget(target);
    } else Mgr.guardcpital.CheckAutoCollectChests();
  }

  /** A hunt doesn't move on to other monsters. */
  ChooseMonster(): SceneMonster | null {
    const prey = this._prey && Mgr.sceneObj.GetNearestMonster(null, this._prey);
    if (prey) return prey;
    const IsNear = (one: SceneMonster) =>
      ToolMap.CalcDistance(one.GetGridPt(), this._startCell) <= maxCellsFromStart ||
      ToolMap.CalcDistance(one.GetGridPt(), Mgr.mainPlayer!.GetGridPt()) <= attackCells;
    return Mgr.sceneObj.GetNearestMonster(this._prey && !Mgr.zone.IsInZoneMap() ? IsNear : null);
  }

  // Other players

  /** True if auto-fight may attack this player, unless the server protects them. */
  CanAttackPlayer(player: ScenePlayer | null): boolean {
    if (!player || player.IsDeadState() || player.IsSafeArea()) return false;
    return !CurrentMapPkRefusal(player, minPkLevel.auto) && this.CheckPkMode(player);
  }

  CheckPkMode(player: ScenePlayer): boolean {
    return CanAutoAttackInMode(Mgr.mainPlayer!.curPkMode, OtherPlayerOf(player));
  }

  CheckCanAttack(mode: number, player: ScenePlayer | null): boolean {
    return !!player && !player.IsDeadState() && CanAttackInMode(mode, OtherPlayerOf(player));
  }

  /** Returns the first PK mode in which this player could be attacked. */
  GetPkModel(player: ScenePlayer | null): number {
    const modes = [PK_MODE_EVIL, PK_MODE_GUILD, PK_MODE_TEAM, PK_MODE_ALL];
    return modes.find((mode) => this.CheckCanAttack(mode, player)) ?? PK_MODE_PEACE;
  }

  ClickScenePlayer(player: ScenePlayer | null): void {
    const mainPlayer = Mgr.mainPlayer;
    if (!player || !mainPlayer || player === mainPlayer) return;
    Mgr.map.SelTarget(player);
    const refusal = this.AttackRefusal(player);
    if (refusal) Mgr.tips.ShowNotice(refusal);
    else {
      mainPlayer.StopAutoPath();
      mainPlayer.oCtrlAutoFight?.SetLockAutoAttackTarget(player);
    }
  }

  /** Returns why the player can't be attacked; null if it is possible, or if the object isn't a player. */
  AttackRefusal(player: SceneBaseObject): string | null {
    if (!(player instanceof ScenePlayer)) return null;
    if (player.IsDeadState()) return '目标已被击败';
    const refusal = CurrentMapPkRefusal(player, minPkLevel.byHand);
    if (refusal) return refusal;
    if (player.IsSafeArea()) return '当前PK模式，无法对其造成伤害';
    return ModePkRefusal(Mgr.mainPlayer!.curPkMode, OtherPlayerOf(player));
  }

  /**
   * Returns why an attack on this target must end: the enemy may have reached a safe area, or the PK mode has changed.
   * Null if it can continue.
   */
  ReasonToStopAttack(target: SceneBaseObject | null): string | null {
    return target instanceof ScenePlayer && !this.CanAttackPlayer(target) ? this.AttackRefusal(target) : null;
  }

  SendReqChangePKStateMessage(pkState: number): void {
    Mgr.msgMgr.Send(new ReqChangePKStateMessage({ pkState }));
  }

  RecvResChangePKStateMessage({ personId, pkState }: ResChangePKStateMessage): void {
    if (personId.Equal(this.mainPlayer.sid)) this.UpdatePkMode(pkState);
  }

  UpdatePkMode(mode: number): void {
    if (Mgr.mainPlayer) Mgr.mainPlayer.curPkMode = mode;
    this.roleHeadPanel?.ChangeModelText(mode);
    Mgr.uiMgr.GetPanelByType('MoshiMainExt')?.UpdateSoon();
  }

  // Attacks, defeat and revival

  RecvResPlayerStateChangeMessage({ state }: ResPlayerStateChangeMessage): void {
    if (Mgr.mainPlayer) Mgr.mainPlayer.isInFightState = state === 0;
  }

  /** Adds the rage of an attack at once. The server corrects it later. */
  UpdateNuqiValue(): void {
    const { attributeData } = this.mainPlayer;
    const nuqi = attributeData.nuqi + AttributeData.Nuqi_One_Value;
    attributeData.UpdateAttribute(EnumBaseAttribute.NUQI, nuqi, AttributeData.Base);
    this.shortPanel?.UpdateNuqi();
  }

  RecvResPlayerDieMessage(message: ResPlayerDieMessage): void {
    const player = Mgr.sceneObj.FindObject<ScenePlayer>(message.personId.toGID());
    if (!player) return;
    if (player === Mgr.mainPlayer) {
      // Otherwise the player would run back to the winner after the revival.
      this.DropPlans(false);
      player.StopAutoPath();
      this._prey = 0;
      player.oCtrlAutoFight?.ClearLockAutoAttackTarget();
      Mgr.uiMgr.HidePanelByType('TaskNpcTalkMainExt');
      Mgr.arena.BreakOffDuel();
      // Not shown if the defeat has ended the dungeon for the whole team; that message may come first.
      if (message.autoRevive === 1 && !Mgr.uiMgr.IsPanelShowByName('FubenDefeatedExt'))
        Mgr.uiMgr.ShowPanelByType('HuSongAliveTimeExt', PanelLayer.POP).SetTime(message.autoTime);
      if (message.panel) Mgr.uiMgr.ShowPanelByType('FuhuoPanelExt', PanelLayer.POP).SetData(message);
    }
    player.DoDeadState();
    Mgr.map.CheckTargetOnRemove(player);
  }

  protected HideRevivalWindows(): void {
    for (const name of ['FuhuoPanelExt', 'HuSongAliveTimeExt'] as const) Mgr.uiMgr.HidePanelByType(name);
  }

  RecvResReviveSuccessMessage({ personId }: ResReviveSuccessMessage): void {
    const player = Mgr.sceneObj.FindObject<ScenePlayer>(personId.toGID());
    player?.DoReviveState();
    if (!player || player !== Mgr.mainPlayer) return;
    this.HideRevivalWindows();
    // The revival may have moved the player to another place.
    const ReturnToCaptain = () => {
      if (Mgr.team.followState) Mgr.team.StartFollow();
    };
    TimerUtil.SetTimeout(this, ReturnToCaptain, returnDelayMs);
  }

  /** Revives at the map's revival point. */
  SendReqReviveMessage(): void {
    Mgr.msgMgr.Send(new ReqReviveMessage());
  }

  /** Revives on the spot, for a price. */
  SendReqLocalReviveMessage(): void {
    Mgr.msgMgr.Send(new ReqLocalReviveMessage({ type: revivalByButtonType }));
  }
}
