import { PanelLayer } from '#engine/ui/base/panelEnums';
import { TimerUtil } from '#engine/utils/timerUtil';
import type { SceneBaseObject } from '#game/base/scene/obj/sceneBaseObject';
import type { SceneFightObject } from '#game/base/scene/obj/sceneFightObject';
import type { SceneMainPlayer } from '#game/base/scene/obj/sceneMainPlayer';
import { SceneMonster } from '#game/base/scene/obj/sceneMonster';
import { ScenePlayer } from '#game/base/scene/obj/scenePlayer';
import { MayBeHunted } from '#game/base/scene/sceneObjectQuery';
import { AttributeData } from '#game/data/attributeData';
import { EnumBaseAttribute } from '#game/data/attributeIds';
import { Q_map } from '#game/data/bean/maps';
import { Q_monster } from '#game/data/bean/monsters';
import { Q_scene_monster_area } from '#game/data/bean/npcs';
import { Mgr } from '#game/main/mgr';
import { BuffType } from '#game/module/buff/buffUtil';
import { Dodge } from '#game/module/fight/dodge';
import { FightPost } from '#game/module/plugset/fightPost';
import type { ShortcutPanelExt } from '#game/module/shortcutbar/shortcutPanelExt';
import type { Point } from '#platform/point';
import { MainPlayerData } from './mainPlayerData';
import {
  EnumPkMode,
  grownUp,
  HasRefuges,
  MaySeek,
  MayStrike,
  pkRefusals,
  type Rival,
  WhyNot,
  WhyNotHere,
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

/** Above the feet of who is tapped. */
const headHeight = 100;
const minute = 60;
const byHand = 1;
/** In ms: by then his story has asked for him, too. */
const carried = 1200;
const seekPause = 1000;
/** In cells. */
const huntingSight = 20;
const { PK_MODE_PEACE, PK_MODE_TEAM, PK_MODE_GUILD, PK_MODE_ALL, PK_MODE_EVIL } = EnumPkMode;

function RivalOf({ killNum: kills, pkValue, guildId, serverKey, oSid }: ScenePlayer): Rival {
  const own = Mgr.mainPlayer!;
  return {
    kills,
    isGrey: pkValue > 0,
    isMate: Mgr.team.IsTeamMember(oSid),
    isOfGuild: (guildId?.toGID() ?? 0) === (own.guildId?.toGID() ?? 0),
    isOfServer: serverKey === own.serverKey,
  };
}

const Here = () => Q_map.Get(Mgr.sceneMap.nMapId);
const WhyNotOnThisMap = (player: ScenePlayer, least: number) =>
  WhyNotHere(Here(), least, Mgr.mainPlayer!.nCurLevel, player.nCurLevel);
const IsSheltered = (player: ScenePlayer) => player.IsSafeArea() && HasRefuges(Here());
/** He has just got up. */
const IsProtected = (player: ScenePlayer) =>
  player.buffs.some((buff) => buff.Model()?.q_action_type === BuffType.PROTECTION) && HasRefuges(Here());

/** Whom the local player fights, by hand or by himself; how he falls, and gets up. */
export class PlayerFight {
  /** When he has last fallen. */
  fellAt = Number.NEGATIVE_INFINITY;
  mainPlayer = new MainPlayerData();
  roleHeadPanel: RoleHeadPanelExt | null = null;
  shortPanel: ShortcutPanelExt | null = null;
  isAutoFight = false;
  /** What the world has been asked for, until it answers. */
  private _asked: 'start' | 'stop' | null = null;
  protected _expInMinute = 0;
  private _expTimeNum = 0;
  private readonly _post = new FightPost();
  private readonly _dodge = new Dodge();

  /** What he has asked for stays unanswered. */
  OnLineLost(): void {
    this._asked = null;
  }

  // By himself: the server says when, the client finds the enemies

  StartOrStopAutoFight(): void {
    if (this.isAutoFight) Mgr.task.EndFight();
    else {
      this._post.Take();
      Mgr.npc.LetGo();
      Mgr.task.BeginFight();
      this.TryStartAutoFight();
    }
  }

  TryStartAutoFight(): void {
    if (Mgr.sceneMap.bChangingState) return;
    this._asked = 'start';
    Mgr.msgMgr.Send(new ReqAutoStartMessage());
  }

  /** Whoever sets out for something else doesn't fight on, nor begins to. */
  LeaveAutoFight(): void {
    if (this.isAutoFight || this._asked === 'start') this.TryStopAutoFight();
  }

  /** Whom he goes with is elsewhere: until he is there he seeks no beasts. */
  AwaitLeader(): void {
    this._post.Take(true);
  }

  /** He goes with nobody any more: where he has been called, and among beasts that he hunts, he fights on where he is. */
  FightOnAlone(): void {
    if (Mgr.zone.isCalled) return;
    Mgr.task.Halt();
    if (this.staysInFight && (Mgr.mainPlayer?.isInFightState || this._post.isHunting)) {
      this._post.Take();
      // By now it is a hunt of his own: no errand that it ends takes him away.
      Mgr.task.Choose({ kind: 'hunt' });
    } else {
      this._post.Leave();
      this.LeaveAutoFight();
    }
  }

  /** Whether he does so now, and still will when the world has answered. */
  get staysInFight(): boolean {
    return this.isAutoFight && this._asked !== 'stop';
  }

  /** Whom he taps before the world has answered he fights by hand. */
  TryStopAutoFight(): void {
    this._asked = 'stop';
    Mgr.mainPlayer?.oCtrlAutoFight?.ClearLockAutoAttackTarget();
    Mgr.msgMgr.Send(new ReqAutoEndMessage());
  }

  RecvResAutoStartStateMessage({ result }: ResAutoStartStateMessage): void {
    if (result === AutoFightState.BY_HAND) Mgr.uiMgr.ShowPanelByType('GuaJiCueExt');
    if (result === AutoFightState.ON) this._StartAutoFight();
    else this._StopAutoFight();
    this._asked = null;
  }

  _StartAutoFight(): void {
    Mgr.mainPlayer?.ClearActiveState();
    this.isAutoFight = true;
    this._expInMinute = 0;
    if (!this._expTimeNum) this._expTimeNum = TimerUtil.TimeUpdate(this.OnExpTimer, this, minute);
    this.shortPanel?.UpdateAutoFightState();
  }

  _StopAutoFight(): void {
    this._post.Leave();
    this._dodge.Reset();
    if (this.isAutoFight) TimerUtil.ClearTimeUpdate(this._expTimeNum);
    this._expTimeNum = 0;
    this.isAutoFight = false;
    if (this._asked !== 'stop') Mgr.mainPlayer?.oCtrlAutoFight?.ClearLockAutoAttackTarget();
    this.shortPanel?.UpdateExpShow('');
    this.shortPanel?.UpdateAutoFightState();
  }

  /** What the last minute has brought. */
  OnExpTimer(): void {
    const gained = this._expInMinute;
    this._expInMinute = 0;
    this.shortPanel?.UpdateExpShow(gained > 10000 ? `${Math.trunc(gained / 10000)}w` : gained ? String(gained) : '');
  }

  /** Each frame. */
  OnAutoFight(): void {
    const player = Mgr.mainPlayer!;
    if (Mgr.sceneMap.bChangingState || !Mgr.sceneAction.oCtrlObject) return;
    // Behind a window that hides the world nobody sees where a blow will fall.
    const isBlind = !Mgr.uiMgr.GetLayerByType(PanelLayer.FIX).visible;
    if (!this.isAutoFight && isBlind) this._dodge.IsBusy(TimerUtil.GetTimer());
    // Who has been told to stop looks for nobody else until the world has answered.
    if (!this.staysInFight || player.IsActiveState()) return;
    if (this._dodge.IsBusy(TimerUtil.GetTimer()) || player.IsMoving()) return;
    this.AutoFight();
  }

  AutoFight(): void {
    const player = Mgr.mainPlayer!;
    const control = player.oCtrlAutoFight;
    if (!control || Mgr.npc.isBusy) return;
    // Whoever holds a flag in a war for territory may strike players only.
    const mayHunt = Mgr.kingguild.canAttackMonster();
    const locked = Mgr.sceneObj.FindObject<SceneFightObject>(control.nAutoAttackGID);
    if (this.WhyNotGoOn(locked) || (locked instanceof SceneMonster && !mayHunt)) control.ClearLockAutoAttackTarget();
    else if (locked && !locked.IsDeadState()) return;
    const CanAttack = (other: ScenePlayer) => this.CanAttackPlayer(other);
    const target: SceneFightObject | null =
      Mgr.sceneObj.GetNearestPlayer(CanAttack) ??
      (mayHunt ? (this._post.isKept ? this._post.ChoosePrey() : Mgr.task.ChoosePrey()) : null);
    if (target) {
      Mgr.map.SelTarget(target);
      control.SetLockAutoAttackTarget(target);
      return;
    }
    if (this._post.isKept) {
      this._post.Return();
      return;
    }
    if (mayHunt && (Mgr.task.AwaitPrey() || this._SeekPrey(player))) return;
    Mgr.guardcpital.CheckAutoCollectChests();
  }

  /** Nobody is in sight: he goes where there are beasts that he can master. */
  private _SeekPrey(player: SceneMainPlayer): boolean {
    if (!player.IsCanDoRun() || TimerUtil.BlockTime('SeekPrey', seekPause)) return false;
    const at = player.GetGridPt();
    const Far = ({ x, y }: Point) => Math.hypot(x - at.x, y - at.y);
    const CanMaster = (level = Number.POSITIVE_INFINITY) => level <= player.nCurLevel + 3;
    const seen = Mgr.sceneObj.aMonsterList
      .filter((monster) => MayBeHunted(monster) && CanMaster(monster.nCurLevel))
      .map((monster) => monster.GetGridPt());
    // Whoever lives near by would be in sight.
    const grounds = Q_scene_monster_area.GetList()
      .filter((area) => area.q_mapid === Mgr.sceneMap.nMapId && CanMaster(Q_monster.Get(area.q_monster_model)?.q_grade))
      .map((area) => ({ x: area.q_center_x, y: area.q_center_y }))
      .filter((place) => Far(place) > huntingSight);
    const [goal] = [...seen, ...grounds].sort((a, b) => Far(a) - Far(b));
    if (goal) player.oCtrlAutoPath!.RunToPt(goal, null, true);
    return goal !== undefined;
  }

  // Other players

  /** Whether who fights by himself may choose this player. */
  CanAttackPlayer(player: ScenePlayer | null): boolean {
    if (!player || IsProtected(player) || [player, Mgr.mainPlayer!].some(IsSheltered)) return false;
    return !WhyNotOnThisMap(player, grownUp.auto) && this.CheckPkMode(player);
  }

  CheckPkMode(player: ScenePlayer): boolean {
    return MaySeek(Mgr.mainPlayer!.curPkMode, RivalOf(player));
  }

  CheckCanAttack(mode: number, player: ScenePlayer | null): boolean {
    return !!player && !player.IsDeadState() && MayStrike(mode, RivalOf(player));
  }

  /** The first mode in which this player could be struck. */
  GetPkModel(player: ScenePlayer | null): number {
    const modes = [PK_MODE_EVIL, PK_MODE_GUILD, PK_MODE_TEAM, PK_MODE_ALL];
    return modes.find((mode) => this.CheckCanAttack(mode, player)) ?? PK_MODE_PEACE;
  }

  ClickScenePlayer(player: ScenePlayer | null): void {
    const own = Mgr.mainPlayer;
    if (!player || !own || player === own) return;
    Mgr.map.SelTarget(player);
    const refusal = this.WhyNotStrike(player);
    // Who hasn't come to fight would like to know him.
    if (refusal && own.curPkMode === PK_MODE_PEACE && player.oSid)
      Mgr.friend.ShowMenu(player.oSid, player.toWorld(0, headHeight));
    else if (refusal) Mgr.tips.ShowNotice(refusal);
    else {
      Mgr.team.followState = false;
      own.StopAutoPath();
      own.oCtrlAutoFight?.SetLockAutoAttackTarget(player);
    }
  }

  /** Nothing for whoever isn't a player. */
  WhyNotStrike(player: SceneBaseObject): string | null {
    if (!(player instanceof ScenePlayer)) return null;
    if (player.IsDeadState()) return '目标已被击败';
    const refusal = WhyNotOnThisMap(player, grownUp.tap);
    if (refusal) return refusal;
    if (IsSheltered(player)) return '当前PK模式，无法对其造成伤害';
    if (IsSheltered(Mgr.mainPlayer!)) return pkRefusals.safe;
    return IsProtected(player) ? pkRefusals.risen : WhyNot(Mgr.mainPlayer!.curPkMode, RivalOf(player));
  }

  /** Whom he fights may have fled, or his own mode have changed. */
  WhyNotGoOn(target: SceneFightObject | null): string | null {
    return target instanceof ScenePlayer && !this.CanAttackPlayer(target) ? this.WhyNotStrike(target) : null;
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

  // Blows, death and revival

  RecvResPlayerStateChangeMessage({ state }: ResPlayerStateChangeMessage): void {
    if (Mgr.mainPlayer) Mgr.mainPlayer.isInFightState = state === 0;
  }

  /** An own blow raises the rage; the server's word on it follows. */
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
      Mgr.task.OnFallen();
      // Who is struck down in the midst of a talk hears no more of it.
      Mgr.uiMgr.HidePanelByType('TaskNpcTalkMainExt');
      Mgr.arena.BreakOff();
      this.fellAt = TimerUtil.GetTimer();
      // Of a blow that ends the fight for all of them the battle's server may have told before.
      if (message.autoRevive === 1 && !Mgr.uiMgr.IsPanelShowByName('FubenDefeatedExt'))
        Mgr.uiMgr.ShowPanelByType('HuSongAliveTimeExt', PanelLayer.POP).SetTime(message.autoTime);
      if (message.panel) Mgr.uiMgr.ShowPanelByType('FuhuoPanelExt', PanelLayer.POP).SetData(message);
    }
    player.DoDeadState();
    Mgr.map.CheckTargetOnRemove(player);
  }

  /** Whoever stands is neither asked how he wants to rise, nor told when. */
  protected CloseRevival(): void {
    for (const name of ['FuhuoPanelExt', 'HuSongAliveTimeExt'] as const) Mgr.uiMgr.HidePanelByType(name);
  }

  RecvResReviveSuccessMessage({ personId }: ResReviveSuccessMessage): void {
    const player = Mgr.sceneObj.FindObject<ScenePlayer>(personId.toGID());
    player?.DoReviveState();
    if (!player || player !== Mgr.mainPlayer) return;
    this.CloseRevival();
    Mgr.task.OnRisen();
    // For his guild, and after his leader, he goes on at once, from where he has been carried.
    const GoOn = () => {
      for (const fight of [Mgr.kingguild, Mgr.kingneutral, Mgr.guild]) fight.OnMapChanged();
      if (Mgr.team.followState) Mgr.team.StartFollow();
    };
    TimerUtil.SetTimeout(this, GoOn, carried);
  }

  /** At the map's place for it. */
  SendReqReviveMessage(): void {
    Mgr.msgMgr.Send(new ReqReviveMessage());
  }

  /** Where he lies, for a price. */
  SendReqLocalReviveMessage(): void {
    Mgr.msgMgr.Send(new ReqLocalReviveMessage({ type: byHand }));
  }
}
