import { EnumActionType } from '#engine/animation/animationDefine';
import { PanelLayer } from '#engine/ui/base/panelEnums';
import { TimerUtil } from '#engine/utils/timerUtil';
import { AutoPathParam } from '#game/base/scene/control/autoPathParam';
import type { SceneNpc } from '#game/base/scene/obj/sceneNpc';
import { SoundType } from '#game/base/sound/soundType';
import { Q_npc } from '#game/data/bean/npcs';
import { Q_mission_base } from '#game/data/bean/tasks';
import { Mgr } from '#game/main/mgr';
import { IsCovered } from '#game/main/openWindows';
import { TaskUtil } from '#game/module/task/taskUtil';
import { MasterBucketUtil } from '#game/module/timeactivities/masterBucketUtil';
import { touches } from '#platform/touch';
import { EscortNpcIds } from './escortNpcs';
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

/** An NPC may appear a little later than the player, so it is searched for several times. */
const maxSearches = 10;
const searchDelayMs = 300;
/** How often an NPC with something to say checks whether the player still types or reads in a window. */
const waitingCheckMs = 500;
/** After this time no answer is expected any more. */
const answerTimeoutMs = 4500;

const conversationPanels = ['TaskNpcTalkMainExt', 'TaskXuanShangRenWuExt'] as const;

/** The panel that shows a conversation. */
interface TalkPanel {
  SetData(npc: Q_npc, task: Q_mission_base | null): void;
}

/** NPCs. A tap on one, or a path that ends at one, begins a conversation. */
export class NpcModMgr {
  _curNpcMID = 0;
  _npcConfigData: Q_npc | null = null;
  _npcPanel: TalkPanel | null = null;
  /** True while the player gathers something or waits for a reward. */
  isCollection = false;
  /** Until then the chosen NPC may answer. */
  private _answerExpectedUntilMs = 0;
  /** The NPC, chest or plant that the player has chosen last. */
  private _chosenNpc: SceneNpc | null = null;
  /** Model of the NPC whom the player talks to, searches for or has talked to last; 0 if something else was chosen. */
  partnerModelId = 0;

  readonly GetNpcTalkDis = NpcUtil.GetNpcTalkDis;
  readonly GetNpcInfoByMid = NpcUtil.GetNpcInfoByMid;

  Reset(): void {
    this.StopInteraction();
  }

  /** True while the answer of an NPC is expected, or one is still searched for. */
  get isAnswerExpected(): boolean {
    return TimerUtil.GetTimer() < this._answerExpectedUntilMs;
  }

  /**
   * True if auto-fight has to wait until the player has gathered something or talked. A chest may disappear before
   * that.
   */
  get isPlayerBusy(): boolean {
    return this.isCollection || (this.isAnswerExpected && !!this._chosenNpc?.parent);
  }

  /** True from a tap on an NPC until its conversation is closed. A finished bounty is one, too. */
  get isTalking(): boolean {
    return this.isPlayerBusy || conversationPanels.some(Mgr.uiMgr.IsPanelShowByName);
  }

  /** Ends gathering and talking, since the player does something else. */
  StopInteraction(): void {
    this.isCollection = false;
    this.ForgetNpc();
  }

  /** Closes a conversation that is still open under an invitation: its reward would lead the player elsewhere. */
  CloseConversation(): void {
    for (const name of conversationPanels) Mgr.uiMgr.HidePanelByType(name);
  }

  /** The NPC to whom the player has turned doesn't talk any more. */
  ForgetNpc(): void {
    this._answerExpectedUntilMs = this.partnerModelId = 0;
    this._chosenNpc = null;
    this.DeselectNpc();
  }

  /** The next attack isn't aimed at the NPC. */
  DeselectNpc(): void {
    if (Mgr.sceneObj.aNpcList.some(({ nGid }) => nGid === Mgr.map.nCurtargetgid)) Mgr.map.SelTarget(null);
  }

  SetNpcPanel(panel: TalkPanel): void {
    this._npcPanel = panel;
  }

  /** Chooses the nearest NPC of that model. If there is none yet, it searches again a few times. */
  SelectNpcByMid(modelId: number, searchesLeft = maxSearches): void {
    const npc = NpcUtil.GetNpcInfoByMid(modelId);
    this.SelectNpc(npc);
    this.partnerModelId = modelId;
    if (npc || searchesLeft <= 0) return;
    this._answerExpectedUntilMs = TimerUtil.GetTimer() + 2 * searchDelayMs;
    const SearchAgain = () => {
      // The player may have chosen something else meanwhile. Then no answer is expected either.
      const isWaiting = this._answerExpectedUntilMs > 0 && !Mgr.mainPlayer?.IsMoving() && !Mgr.map.nCurtargetgid;
      if (isWaiting) this.SelectNpcByMid(modelId, searchesLeft - 1);
    };
    TimerUtil.SetTimeout(this, SearchAgain, searchDelayMs);
  }

  /** Called when the player taps an NPC. The current path ends. */
  ClickSceneNpc(npc: SceneNpc): void {
    Mgr.mainPlayer?.StopAutoPath();
    this.SelectNpc(npc);
  }

  /** Asks an NPC what it offers. If it is too far away, the player walks there first. */
  SelectNpc(npc: SceneNpc | null): void {
    Mgr.map.SelTarget(npc);
    this._chosenNpc = npc;
    this.partnerModelId = npc?.nBodyModelId ?? 0;
    const player = Mgr.mainPlayer;
    if (!npc || !player) return;
    player.oCtrlAutoFight?.ClearLockAutoAttackTarget();
    this._answerExpectedUntilMs = TimerUtil.GetTimer() + answerTimeoutMs;
    const [playerCell, npcCell] = [player.GetGridPt(), npc.GetGridPt()];
    const distance = Math.hypot(playerCell.x - npcCell.x, playerCell.y - npcCell.y);
    // A player who jumps will land elsewhere.
    const isLeaping = player.isInAir || player.oCtrlAutoPath?.isTakingOff;
    if (isLeaping || distance >= NpcUtil.GetNpcTalkDis(npc.nBodyModelId)) {
      player.oCtrlAutoPath?.RunToPt(npcCell, AutoPathParam.CreateSelectNpcInfo(npc));
      return;
    }
    if (player.IsMoving()) Mgr.map.StopPlayer();
    player.TurnToObj(npc);
    if (!TaskUtil.DoSpecialWithSelectNpc(npc.nBodyModelId)) this.SendReqNpcServicesMessage(npc);
  }

  SendReqNpcServicesMessage({ oSid }: Pick<SceneNpc, 'oSid'>): void {
    if (!oSid) return;
    Mgr.msgMgr.Send(new ReqNpcServicesMessage({ npcId: oSid }));
  }

  /** All NPCs turn to the player who passes. */
  TurnToMainplayer(): void {
    for (const npc of Mgr.sceneObj.aNpcList) if (!NpcUtil.IsNpcNoNeedTurnToPlayer(npc)) npc.TurnToObj(Mgr.mainPlayer);
  }

  UpdateTaskState(): void {
    for (const npc of Mgr.sceneObj.aNpcList) npc.UpdateTaskState();
  }

  // Conversations

  /** `quest` is the main quest at the time of the answer. */
  RecvResNpcServicesMessage(message: ResNpcServicesMessage, quest = Mgr.task.aCurTaskId): void {
    const { npcId, services } = message;
    if (!this._chosenNpc?.oSid?.Equal(npcId)) return;
    // While the conversation waited, the server has handed in the quest that it was about.
    if (quest && quest !== Mgr.task.aCurTaskId) {
      this.ForgetNpc();
      return;
    }
    // The conversation would take the keyboard away, or cover the large window that the player has opened. What opens by
    // itself leaves the map in view, and may stay until a tap.
    const isMapCovered = !Mgr.uiMgr.GetLayerByType(PanelLayer.FIX).visible;
    if (Mgr.tips.isPlayerTyping || isMapCovered) {
      this._answerExpectedUntilMs = TimerUtil.GetTimer() + answerTimeoutMs;
      TimerUtil.SetTimeout(this, () => this.RecvResNpcServicesMessage(message, quest), waitingCheckMs);
      return;
    }
    this._answerExpectedUntilMs = 0;
    // A second tap has a second answer, which would open the conversation again after the player has closed it.
    this._chosenNpc = null;
    const npc = Mgr.sceneObj.FindObject<SceneNpc>(npcId.toGID());
    const row = npc && Q_npc.Get(npc.nBodyModelId);
    if (!row) return;
    this._npcConfigData = row;
    this._curNpcMID = row.q_id;
    const first = services.find(({ serviceId }) =>
      ([NpcTaskType.NPC_PANEL_TASK, NpcTaskType.NPC_PANEL_ESCORT] as number[]).includes(serviceId),
    );
    if (!first || !this.NpcSubFunction(first.serviceId)) this.ShowNpcPanel();
    if (row.q_npctalk) Mgr.gameSoundMgr.PlaySound(String(row.q_npctalk), SoundType.NpcTalk);
  }

  /** Opens what a service offers. Returns false if there is nothing. */
  NpcSubFunction(kind: number): boolean {
    if (kind === NpcTaskType.NPC_PANEL_TASK) return this.ShowTaskPanel();
    return kind === NpcTaskType.NPC_PANEL_ESCORT && this._ShowEscort();
  }

  /** Stops auto-fight, which would lead the player away from the conversation. */
  private _StopAutoFight(): void {
    if (Mgr.player.isAutoFight) Mgr.player.TryStopAutoFight();
  }

  private _ShowEscort(): boolean {
    this._StopAutoFight();
    if (this._curNpcMID === EscortNpcIds()[0]) Mgr.uiMgr.ShowPanelByType('HuSongPanelExt');
    else Mgr.uiMgr.ShowPanelByType('HuSongCuePanelExt', PanelLayer.POP).UpdateInfoByModelId(this._curNpcMID);
    return true;
  }

  /**
   * Opens a conversation if the NPC has a part in the main quest or an interlude. Returns false otherwise. Without a
   * current main quest, the next one counts.
   */
  ShowTaskPanel(): boolean {
    const { aCurTaskId, aNextTaskId, interlude } = Mgr.task;
    const { level } = Mgr.player.mainPlayer.attributeData;
    const questIds = (this._npcConfigData?.q_task ?? '').split(';').map(Number);
    const open = [aCurTaskId || aNextTaskId, interlude]
      .flatMap((id) => (questIds.includes(id) && Q_mission_base.Get(id)) || [])
      .filter(({ q_needLevel }) => level >= q_needLevel);
    if (open.length) this._ShowTalk(open[0]);
    return open.length > 0;
  }

  /** Without a quest, only the NPC that pays for an escort has something to say. */
  ShowNpcPanel(): void {
    if (Mgr.convoy.isHuSong && this._curNpcMID === EscortNpcIds()[2]) this._ShowTalk(null);
  }

  private _ShowTalk(task: Q_mission_base | null): void {
    this._StopAutoFight();
    const panel = Mgr.uiMgr.ShowPanelByType('TaskNpcTalkMainExt', PanelLayer.POP);
    // A finger may be on its way to the other window.
    if (IsCovered(panel)) touches.markUnexpected(panel);
    this._npcPanel?.SetData(this._npcConfigData!, task);
  }

  // Gathering

  RecvResStartGatherMessage({ personId, tatget, costtime }: ResStartGatherMessage): void {
    const player = Mgr.mainPlayer;
    // A player who has moved on doesn't gather any more.
    if (!player || player.IsMoving() || !personId.Equal(Mgr.player.mainPlayer.sid)) return;
    this._answerExpectedUntilMs = 0;
    // The player dismounts and bends down, also in the leap onto a mount, which locks the action.
    if (player.nHorseModelId > 0) Mgr.resline.UnEquipResline();
    player.SetStateShow(EnumActionType.SIT, undefined, undefined, true);
    Mgr.uiMgr.ShowPanelByType('TopicBoxExt').SetTime(costtime / 1000, ENUM_TOPICBOX.CAIJI, tatget);
  }

  RecvResStopGatherMessage({ personId }: ResStopGatherMessage): void {
    if (personId.Equal(Mgr.player.mainPlayer.sid)) this._EndGathering();
  }

  RecvResTaskNpcGatherFinishMessage(): void {
    this._EndGathering();
  }

  /** Ends gathering, as the server does when the connection is lost. */
  OnLineLost(): void {
    if (Mgr.mainPlayer?.CheckState(EnumActionType.SIT)) this._EndGathering();
  }

  private _EndGathering(): void {
    Mgr.uiMgr.HidePanelByType('TopicBoxExt');
  }

  /** Called shortly after the ring has closed, unless the player gathers the next thing by then. */
  OnRingClosed(): void {
    this.isCollection = false;
    const player = Mgr.mainPlayer;
    if (player?.CheckState(EnumActionType.SIT)) player.SetStateShow(EnumActionType.STAND);
  }

  RecvResNpcStateChangeMessage({ npcId, state }: ResNpcStateChangeMessage): void {
    Mgr.sceneObj.FindObject<SceneNpc>(npcId.toGID())?.SetState(state);
  }

  /** Number of chests that the player has opened in the chest contest (掌门斗宝). */
  RecvResNpcGatherNumsInfoMessage({ gaherNums }: ResNpcGatherNumsInfoMessage): void {
    MasterBucketUtil.UpdateGatherCount(gaherNums);
  }
}
