import { EnumActionType } from '#engine/animation/animationDefine';
import { PanelLayer } from '#engine/ui/base/panelEnums';
import { TimerUtil } from '#engine/utils/timerUtil';
import { AutoPathParam } from '#game/base/scene/control/autoPathParam';
import type { SceneNpc } from '#game/base/scene/obj/sceneNpc';
import { SoundType } from '#game/base/sound/soundType';
import { Q_npc } from '#game/data/bean/npcs';
import { Q_mission_base } from '#game/data/bean/tasks';
import { Mgr } from '#game/main/mgr';
import { IsReadingWindow } from '#game/module/task/isFree';
import { TaskUtil } from '#game/module/task/taskUtil';
import { MasterBucketUtil } from '#game/module/timeactivities/masterBucketUtil';
import { EscortPeople } from './escortPeople';
import {
  ReqNpcServicesMessage,
  type ResNpcGatherNumsInfoMessage,
  type ResNpcServicesMessage,
  type ResNpcStateChangeMessage,
  type ResStartGatherMessage,
  type ResStopGatherMessage,
} from './npcMessages';
import { NpcTaskType } from './npcTaskType';
import { NpcUtil } from './npcUtil';
import { ENUM_TOPICBOX } from './topicBoxKind';

/** How often he looks around for somebody, and the milliseconds between. */
const [mostLooks, glance] = [10, 300];
/** In ms: an answer that hasn't come by then won't. */
const longestAnswer = 4500;

/** What a conversation is shown on. */
interface TalkPanel {
  SetData(npc: Q_npc, task: Q_mission_base | null): void;
}

/** The people of the map: a tap on one, or a way that ends at one, becomes a conversation. */
export class NpcModMgr {
  _curNpcMID = 0;
  _npcConfigData: Q_npc | null = null;
  _npcPanel: TalkPanel | null = null;
  /** The player has his hands full. */
  isCollection = false;
  /** Until then somebody may answer him. */
  private _answersUntil = 0;
  /** To whom, or to what, he has turned last. */
  private _chosen: SceneNpc | null = null;
  /** He has spoken to him beside an open window. */
  private _isAside = false;

  readonly GetNpcTalkDis = NpcUtil.GetNpcTalkDis;
  readonly GetNpcInfoByMid = NpcUtil.GetNpcInfoByMid;

  Reset(): void {
    this.LetGo();
    this._curNpcMID = 0;
    this._npcConfigData = null;
  }

  /** He has turned to somebody, or looks around for him, and is about to be answered. */
  get isHeard(): boolean {
    return TimerUtil.GetTimer() < this._answersUntil;
  }

  /** Whether he has turned to something that the next enemy has to wait for; a chest may be gone before he has it. */
  get isBusy(): boolean {
    return this.isCollection || (this.isHeard && !!this._chosen?.parent);
  }

  /** He would rather do something else. */
  LetGo(): void {
    this.isCollection = false;
    this.TurnAway();
  }

  /** The NPC to whom the player has turned doesn't talk any more. */
  TurnAway(): void {
    this._answersUntil = 0;
    this._chosen = null;
    this.Deselect();
  }

  /** The next attack isn't aimed at the NPC. */
  Deselect(): void {
    if (Mgr.sceneObj.aNpcList.some(({ nGid }) => nGid === Mgr.map.nCurtargetgid)) Mgr.map.SelTarget(null);
  }

  SetNpcPanel(panel: TalkPanel): void {
    this._npcPanel = panel;
  }

  /** Who has just landed may be there before the one to whom he has come. */
  SelectNpcByMid(modelId: number, looks = mostLooks): void {
    const OnShownAgain = (left: number) => {
      if (Mgr.mainPlayer && !Mgr.mainPlayer.IsMoving() && !Mgr.map.nCurtargetgid) this.SelectNpcByMid(modelId, left);
    };
    // A cart leads him on while he reads: he is spoken to when he has done with it, unless he is being asked already.
    if (Mgr.convoy.isHuSong && IsReadingWindow()) {
      this.SelectNpc(null);
      if (!Mgr.uiMgr.IsPanelShowByName('HuSongCuePanelExt'))
        TimerUtil.SetTimeout(this, () => OnShownAgain(looks), glance);
      return;
    }
    const npc = NpcUtil.GetNpcInfoByMid(modelId);
    this.SelectNpc(npc);
    if (npc || looks <= 0) return;
    this._answersUntil = TimerUtil.GetTimer() + 2 * glance;
    TimerUtil.SetTimeout(this, () => OnShownAgain(looks - 1), glance);
  }

  /** Wherever he was going, he has turned to this one. */
  ClickSceneNpc(npc: SceneNpc): void {
    Mgr.mainPlayer?.oCtrlAutoPath?.StopAutoMapPath();
    this.SelectNpc(npc);
  }

  /** Who is too far away is walked to first. */
  SelectNpc(npc: SceneNpc | null): void {
    Mgr.map.SelTarget(npc);
    this._chosen = npc;
    const player = Mgr.mainPlayer;
    if (!npc || !player) return;
    player.oCtrlAutoFight?.ClearLockAutoAttackTarget();
    this._answersUntil = TimerUtil.GetTimer() + longestAnswer;
    const [at, there] = [player.GetGridPt(), npc.GetGridPt()];
    if (Math.hypot(at.x - there.x, at.y - there.y) >= NpcUtil.GetNpcTalkDis(npc.nBodyModelId)) {
      player.oCtrlAutoPath?.RunToPt(there, AutoPathParam.CreateSelectNpcInfo(npc));
      return;
    }
    // Who was only passing by would be led on to somebody else.
    if (player.IsMoving()) Mgr.task.Halt();
    player.TurnToObj(npc);
    if (!TaskUtil.DoSpecialWithSelectNpc(npc.nBodyModelId)) this.SendReqNpcServicesMessage(npc);
  }

  SendReqNpcServicesMessage({ oSid }: Pick<SceneNpc, 'oSid'>): void {
    if (!oSid) return;
    this._isAside = IsReadingWindow();
    Mgr.msgMgr.Send(new ReqNpcServicesMessage({ npcId: oSid }));
  }

  /** Everybody looks at who passes. */
  TurnToMainplayer(): void {
    for (const npc of Mgr.sceneObj.aNpcList) if (!NpcUtil.IsNpcNoNeedTurnToPlayer(npc)) npc.TurnToObj(Mgr.mainPlayer);
  }

  UpdateTaskState(): void {
    for (const npc of Mgr.sceneObj.aNpcList) npc.UpdateTaskState();
  }

  // What they offer

  RecvResNpcServicesMessage({ npcId, services }: ResNpcServicesMessage): void {
    if (!this._chosen?.oSid?.Equal(npcId)) return;
    this._answersUntil = 0;
    // He has turned to a window meanwhile; whoever was led here is led here again.
    if (!this._isAside && IsReadingWindow()) {
      Mgr.task.Pause();
      return;
    }
    const npc = Mgr.sceneObj.FindObject<SceneNpc>(npcId.toGID());
    const row = npc && Q_npc.Get(npc.nBodyModelId);
    if (!row) return;
    this._npcConfigData = row;
    this._curNpcMID = row.q_id;
    const first = services.find(({ serviceId }) =>
      ([NpcTaskType.NPC_PANEL_TASK, NpcTaskType.NPC_PANEL_ESCORT] as number[]).includes(serviceId),
    );
    // Who pays for the cart does so before he goes on with a story.
    if (Mgr.convoy.IsPaidBy(row.q_id) || !first || !this.NpcSubFunction(first.serviceId)) this.ShowNpcPanel();
    if (row.q_npctalk) Mgr.gameSoundMgr.PlaySound(String(row.q_npctalk), SoundType.NpcTalk);
  }

  /** Whether something has opened. */
  NpcSubFunction(kind: number): boolean {
    if (kind === NpcTaskType.NPC_PANEL_TASK) return this.ShowTaskPanel();
    return kind === NpcTaskType.NPC_PANEL_ESCORT && this._ShowEscort();
  }

  /** Whoever hunts on would be gone before he has heard, or chosen. */
  private _StandStill(): void {
    if (Mgr.player.isAutoFight) Mgr.player.TryStopAutoFight();
  }

  private _ShowEscort(): boolean {
    this._StandStill();
    if (this._curNpcMID === EscortPeople()[0]) Mgr.uiMgr.ShowPanelByType('HuSongPanelExt');
    else Mgr.uiMgr.ShowPanelByType('HuSongCuePanelExt', PanelLayer.POP).UpdateInfoByModelId(this._curNpcMID);
    return true;
  }

  /** The story's task that he has a part in: the one that is held, the next one while none is, or an interlude's. */
  ShowTaskPanel(): boolean {
    const { aCurTaskId, aNextTaskId, interlude, goal } = Mgr.task;
    const { level } = Mgr.player.mainPlayer.attributeData;
    const own = (this._npcConfigData?.q_task ?? '').split(';').map(Number);
    const open = [aCurTaskId || aNextTaskId, interlude]
      .flatMap((id) => (own.includes(id) && Q_mission_base.Get(id)) || [])
      .filter(({ q_needLevel }) => level >= q_needLevel);
    // Who has a part in both speaks of what one has come for.
    const task = open.find(({ q_mission_id }) => q_mission_id === goal.task) ?? open[0];
    if (task) this._Talk(task);
    return !!task;
  }

  /** Without a task, only the one who pays the escort has something to say. */
  ShowNpcPanel(): void {
    if (Mgr.convoy.isHuSong && this._curNpcMID === EscortPeople()[2]) this._Talk(null);
  }

  private _Talk(task: Q_mission_base | null): void {
    this._StandStill();
    // What has just been unpacked would show through his words.
    Mgr.uiMgr.HidePanelByType('AwardZhanshiExt');
    Mgr.uiMgr.HidePanelByType('NewSkillCueExt');
    Mgr.uiMgr.ShowPanelByType('TaskNpcTalkMainExt', PanelLayer.POP);
    this._npcPanel?.SetData(this._npcConfigData!, task);
  }

  // Gathering

  RecvResStartGatherMessage({ personId, tatget, costtime }: ResStartGatherMessage): void {
    const player = Mgr.mainPlayer;
    // Who has run on meanwhile lets go of it.
    if (!player || player.IsMoving() || !personId.Equal(Mgr.player.mainPlayer.sid)) return;
    this._answersUntil = 0;
    // He bends down to it.
    if (player.nHorseModelId > 0) Mgr.resline.UnEquipResline();
    player.SetStateShow(EnumActionType.SIT);
    Mgr.uiMgr.ShowPanelByType('TopicBoxExt').SetTime(costtime / 1000, ENUM_TOPICBOX.CAIJI, tatget);
  }

  RecvResStopGatherMessage({ personId }: ResStopGatherMessage): void {
    if (personId.Equal(Mgr.player.mainPlayer.sid)) this._EndGathering();
  }

  RecvResTaskNpcGatherFinishMessage(): void {
    this._EndGathering();
  }

  private _EndGathering(): void {
    const player = Mgr.mainPlayer;
    if (player?.CheckState(EnumActionType.SIT)) player.SetStateShow(EnumActionType.STAND);
    Mgr.uiMgr.HidePanelByType('TopicBoxExt');
  }

  RecvResNpcStateChangeMessage({ npcId, state }: ResNpcStateChangeMessage): void {
    Mgr.sceneObj.FindObject<SceneNpc>(npcId.toGID())?.SetState(state);
  }

  /** Chests, in the contest of the masters. */
  RecvResNpcGatherNumsInfoMessage({ gaherNums }: ResNpcGatherNumsInfoMessage): void {
    MasterBucketUtil.UpdateGatherCount(gaherNums);
  }
}
