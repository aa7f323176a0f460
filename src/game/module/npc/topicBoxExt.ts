/*
 * Fills a ring over a given time and then closes the panel. `SetTime` has to follow each opening:
 * it marks the player as busy and sets the kind. Gathering starts the ring at once, while a reward
 * waits for a tap on the button or the box. A full ring requests the reward, if that is the kind,
 * and hides the panel. `OnHide` clears the ring and, after a short delay, lets `Mgr.npc` end the
 * busy state.
 */
import type { Long } from '#engine/net/long';
import { JXLAYOUT_C } from '#engine/ui/base/layoutComponent';
import { PanelLayer } from '#engine/ui/base/panelEnums';
import { TimerUtil } from '#engine/utils/timerUtil';
import type { SceneNpc } from '#game/base/scene/obj/sceneNpc';
import { Q_mission_base } from '#game/data/bean/tasks';
import { Mgr } from '#game/main/mgr';
import { EnumTaskState, EnumTaskType } from '#game/module/task/taskTypes';
import { TaskUtil } from '#game/module/task/taskUtil';
import { TopicBox } from '#game/ui/chat';
import { TextUtil } from '#game/utils/textUtil';
import { call, progress, sequence } from '#platform/action';
import { Draw } from '#platform/draw';
import { ENUM_TOPICBOX } from './topicBoxKind';

const { LINGQU, CAIJI } = ENUM_TOPICBOX;
/** The server may finish a little later than the ring. */
const maxServerDelayMs = 300;
/**
 * Each segment covers 5 degrees of the circle.
 */
const ringSegments = 72;
const ringStyle = { radius: 62, width: 9, color: 0xf2c14e };

/** A ring that fills while the player gathers something, or before the player gets a reward. */
export class TopicBoxExt extends TopicBox {
  _time = 5;
  _type: number = LINGQU;
  private readonly _ring = new Draw();
  private _resetTimeOutNum = 0;
  private _isFilling = false;

  constructor() {
    super();
    // The ring is below windows: one that the player opens meanwhile covers it.
    this.showLayerType = PanelLayer.FIX;
    this.layoutCom.layoutType = JXLAYOUT_C;
    this.layoutCom.layoutOffy = -100;
  }

  override Init(): void {
    super.Init();
    const { imgYuan, imgYuan1, btnGet, imgBox } = this;
    imgYuan1.visible = false;
    this._ring.setPosition(imgYuan.x + imgYuan.width / 2, imgYuan.y + imgYuan.height / 2);
    this.addChild(this._ring, 100);
    for (const part of [btnGet, imgBox]) part.OnClick(() => this._StartRing());
  }

  override OnHide(): void {
    super.OnHide();
    // If the panel closes early, the ring must not fill up afterwards, or a reward would still be
    // requested.
    this._ring.stopAllActions();
    this._DrawRing(0);
    this._isFilling = false;
    Mgr.npc.DeselectNpc();
    this._resetTimeOutNum = TimerUtil.SetTimeout(this, this._ResetCollection, maxServerDelayMs);
  }

  private _ResetCollection(): void {
    this._resetTimeOutNum = 0;
    Mgr.npc.OnRingClosed();
  }

  /** `time` is in seconds. */
  SetTime(time: number, type: number, targetId: Long | null = null): void {
    // When the next plant follows within the delay, the pending reset would end the busy state and
    // make the player stand up during the new gathering.
    TimerUtil.ClearTimeout(this._resetTimeOutNum);
    Mgr.npc.isCollection = true;
    this._time = time;
    this._type = type;
    this.btnGet.visible = this.imgBox.visible = type === LINGQU;
    this.labGet.SetString(type === LINGQU ? '' : this._GatherText(targetId));
    if (type === CAIJI) this._StartRing();
  }

  /**
   * The current main quest comes first, then the other quests held. The first one that needs the
   * target names the action, and a general text serves if none does.
   */
  private _GatherText(targetId: Long | null): string {
    const held = Mgr.task.allTaskHash.Values().map(({ taskModelId }) => taskModelId);
    for (const task of [Mgr.task.aCurTaskId, ...held]) {
      const text = this.GetTaskText(task, targetId);
      if (text) return text;
    }
    return '采集中';
  }

  /** What gathering is called in a quest that needs this target; null if the quest doesn't. */
  GetTaskText(taskId: number, targetId: Long | null): string | null {
    const row = Q_mission_base.Get(taskId);
    const target = targetId && Mgr.sceneObj.FindObject<SceneNpc>(targetId.toGID());
    if (!row || !target) return null;
    const isBounty = row.q_mission_mainType === EnumTaskType.CONQUER;
    // A bounty names its target in its own row, other quests through `TaskUtil`.
    const npc = isBounty ? Number(row.q_undeal_mission) : TaskUtil.GetNpcIdByTask(taskId, EnumTaskState.STATE_UNSUBMIT);
    if (target.nBodyModelId !== npc) return null;
    // Takes the first two characters of the description without its markup: '采集草药' becomes '采集中'.
    return isBounty ? '查看中' : `${TextUtil.RemoveHTMLTag(row.q_finish_describe).slice(0, 2)}中`;
  }

  private _StartRing(): void {
    // Further taps don't restart the countdown to a reward. A new gathering does start from the
    // beginning, because its time may differ.
    if (this._isFilling && this._type === LINGQU) return;
    this._isFilling = true;
    this._ring.stopAllActions();
    const fill = progress(this._time, (filledFraction) => this._DrawRing(filledFraction));
    this._ring.runAction(
      sequence(
        fill,
        call(() => this._OnRingFull()),
      ),
    );
  }

  private _OnRingFull(): void {
    if (this._type === LINGQU) Mgr.guild.SendReqGuildAnswerDailyReward();
    Mgr.uiMgr.HidePanel(this);
  }

  /** Draws the given part of the ring, clockwise from the top. */
  private _DrawRing(share: number): void {
    this._ring.clear();
    const { radius, width, color } = ringStyle;
    // Sine gives x and cosine y, so part 0 lies at the top. Part 18 is a quarter turn: x is 62 and
    // y is 0.
    const PointAt = (part: number) => {
      const angle = (part / ringSegments) * Math.PI * 2;
      return { x: Math.sin(angle) * radius, y: Math.cos(angle) * radius };
    };
    // Half a ring draws 36 segments. Each reaches a little beyond both of its ends, so that no
    // gaps show between the straight lines.
    for (let part = 0; part < Math.round(share * ringSegments); part++)
      this._ring.line(PointAt(part - 0.2), PointAt(part + 1.2), width, color);
  }
}
