import { EnumActionType, EnumDefaultResType } from '#engine/animation/animationDefine';
import { ToolMap } from '#engine/common/toolMap';
import { UIRes } from '#engine/ui/base/uiRes';
import { Q_npc } from '#game/data/bean/npcs';
import { Mgr } from '#game/main/mgr';
import type { NpcInfo } from '#game/module/map/mapRecords';
import { Sprite } from '#platform/sprite';
import { SceneObjUtil } from '../sceneObjUtil';
import { SceneActiveObject } from './sceneActiveObject';

export const chestNpcId = 1021;
const chestScale = 1.5;
/** `q_isturn` of mirrored NPCs. */
const mirroredValue = 1;
/** A state that `SetState` takes. */
const gatheredState = 2;
/** State of a finished quest. */
const finishedQuestState = 2;
const questMarkUrl = 'public/image/renwubiaoshi.png';
const questMarkYPx = 200;

/** An NPC, or a thing to gather. */
export class SceneNpc extends SceneActiveObject {
  /** Which art it uses: 0 for that of NPCs, 1 monsters, 2 companions, 3 players. */
  modelType!: number;
  nServerResId!: number;
  _taskArr!: number[];
  taskImage!: Sprite | null;

  override Init(): void {
    super.Init();
    this.name = 'SceneNpc';
    this.taskImage = null;
    this._Reset();
  }

  private _Reset(): void {
    this.modelType = 0;
    this.nServerResId = 0;
    this._taskArr = [];
  }

  override Dispose(): void {
    this._RemoveMark();
    super.Dispose();
  }

  override OnRecycle(): void {
    this._RemoveMark();
    super.OnRecycle();
  }

  override SetDataWithBean(record: NpcInfo): void {
    this._Reset();
    this.oSid = record.npcId;
    this.nGid = record.npcId.toGID();
    this.nCurDirection = record.dir;
    this.sBaseName = record.npcName ?? '';
    this.nBodyModelId = record.npcModelId;
    const cell = ToolMap.PixPt2GridPt(record.x, record.y);
    this.SetServPt(cell);
    this.SetGridPt(cell);
    this.nServerResId = Number.parseInt(record.npcRes ?? '', 10) || 0;
    const row = Q_npc.Get(record.npcModelId);
    if (row) {
      this.modelType = row.q_resources;
      this.nCurDirection = row.q_direction;
      this.SetNameShow(this._isEventChest ? null : (row.q_name ?? ''));
      if (row.q_task) this._taskArr = row.q_task.split(';').map((id) => Number.parseInt(id, 10));
    }
    this.RefreshShowBody();
    this.SetState(0);
    // Forced: the object may be standing already, but its look has perhaps changed.
    this.SetStateShow(EnumActionType.STAND, undefined, EnumDefaultResType.SCENE_OBJ, true);
    this.UpdateTaskState();
    super.SetDataWithBean(record);
    const isPlant = this._isPlant;
    this.oShadow.visible = !isPlant;
    this.oCtrlDecor.ReSize(70, isPlant ? 75 : 120, 0);
    this.oCtrlDecor.oTop.Layout();
    const scale = this._isChest ? chestScale : 1;
    this.SetScale(row?.q_isturn === mirroredValue ? -scale : scale, scale);
  }

  private get _isPlant(): boolean {
    return !!Q_npc.Get(this.nBodyModelId)?.q_collecttime;
  }

  /** Chests of the event 京城守卫 show no name. */
  private get _isEventChest(): boolean {
    return Mgr.guardcpital.GetNpcIdList().includes(this.nBodyModelId);
  }

  private get _isChest(): boolean {
    return this.nBodyModelId === chestNpcId;
  }

  RefreshShowBody(): void {
    const id = SceneObjUtil.GetSceneNpcId(this);
    const url = SceneObjUtil.GetNpcBodyUrl(id, this.modelType);
    if (url === this.sBodyResUrl) return;
    this.nBodyResId = id;
    this.sBodyResUrl = url;
    this.oAnimGroup.SetResUrlNoAction(url);
  }

  /** Shows a mark over the NPC if a finished quest can be handed in here. */
  UpdateTaskState(): void {
    this._RemoveMark();
    this.UpdateNameShow();
    if (!this._CanHandIn()) return;
    this.taskImage = new Sprite(UIRes.GetResByUrl(questMarkUrl));
    this.taskImage.setPosition(0, questMarkYPx);
    this.addChild(this.taskImage);
  }

  private _CanHandIn(): boolean {
    const { task } = Mgr;
    const IsReadyHere = (id: number) => this._taskArr.includes(id) && task.GetTaskState(id) === finishedQuestState;
    return IsReadyHere(task.aCurTaskId) || IsReadyHere(task.interlude) || task.UpdateSpecialTaskState(this) === true;
  }

  private _RemoveMark(): void {
    this.taskImage?.destroy();
    this.taskImage = null;
  }

  override UpdateNameShow(): void {
    if (this.oNameBar) this.oNameBar.visible = !this._isChest;
  }

  /** 0 for standing, 1 walking, 2 being gathered. */
  SetState(state: number): void {
    this.oAnimGroup.SetGray(state === gatheredState);
  }
}
