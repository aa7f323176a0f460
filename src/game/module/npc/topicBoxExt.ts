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
/** In ms: the server may still be at it when the ring is full. */
const afterwards = 300;
const parts = 72;
const ring = { radius: 62, width: 9, color: 0xf2c14e };

/** A ring that fills while the hero's hands are busy, or that has to fill before a present is his. */
export class TopicBoxExt extends TopicBox {
  _time = 5;
  _type: number = LINGQU;
  private readonly _ring = new Draw();
  private _resetTimeOutNum = 0;
  private _isFilling = false;

  constructor() {
    super();
    // Whoever opens a window meanwhile wants to see that.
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
    for (const part of [btnGet, imgBox]) part.OnClick(() => this._Begin());
  }

  override OnHide(): void {
    super.OnHide();
    this._ring.stopAllActions();
    this._Fill(0);
    this._isFilling = false;
    Mgr.npc.Deselect();
    this._resetTimeOutNum = TimerUtil.SetTimeout(this, this._ResetCollection, afterwards);
  }

  private _ResetCollection(): void {
    this._resetTimeOutNum = 0;
    Mgr.npc.isCollection = false;
  }

  /** In seconds. */
  SetTime(time: number, type: number, targetId: Long | null = null): void {
    TimerUtil.ClearTimeout(this._resetTimeOutNum);
    Mgr.npc.isCollection = true;
    this._time = time;
    this._type = type;
    this.btnGet.visible = this.imgBox.visible = type === LINGQU;
    this.labGet.SetString(type === LINGQU ? '' : this._GatherText(targetId));
    if (type === CAIJI) this._Begin();
  }

  private _GatherText(targetId: Long | null): string {
    const held = Mgr.task.allTaskHash.Values().map(({ taskModelId }) => taskModelId);
    for (const task of [Mgr.task.aCurTaskId, ...held]) {
      const text = this.GetTaskText(task, targetId);
      if (text) return text;
    }
    return '采集中';
  }

  /** What a task calls the work on its own target. */
  GetTaskText(taskId: number, targetId: Long | null): string | null {
    const row = Q_mission_base.Get(taskId);
    const target = targetId && Mgr.sceneObj.FindObject<SceneNpc>(targetId.toGID());
    if (!row || !target) return null;
    const isBounty = row.q_mission_mainType === EnumTaskType.CONQUER;
    const npc = isBounty ? Number(row.q_undeal_mission) : TaskUtil.GetNpcIdByTask(taskId, EnumTaskState.STATE_UNSUBMIT);
    if (target.nBodyModelId !== npc) return null;
    return isBounty ? '查看中' : `${TextUtil.RemoveHTMLTag(row.q_finish_describe).slice(0, 2)}中`;
  }

  private _Begin(): void {
    if (this._isFilling && this._type === LINGQU) return;
    this._isFilling = true;
    this._ring.stopAllActions();
    const fill = progress(this._time, (share) => this._Fill(share));
    this._ring.runAction(
      sequence(
        fill,
        call(() => this._End()),
      ),
    );
  }

  private _End(): void {
    if (this._type === LINGQU) Mgr.guild.SendReqGuildAnswerDailyReward();
    Mgr.uiMgr.HidePanel(this);
  }

  /** Clockwise from the top. */
  private _Fill(share: number): void {
    this._ring.clear();
    const { radius, width, color } = ring;
    const At = (part: number) => {
      const angle = (part / parts) * Math.PI * 2;
      return { x: Math.sin(angle) * radius, y: Math.cos(angle) * radius };
    };
    for (let part = 0; part < Math.round(share * parts); part++)
      this._ring.line(At(part - 0.2), At(part + 1.2), width, color);
  }
}
