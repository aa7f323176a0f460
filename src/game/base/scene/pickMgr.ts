import { HashMap } from '#engine/common/hashMap';
import { ToolMap } from '#engine/common/toolMap';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Q_item } from '#game/data/bean/items';
import { Mgr } from '#game/main/mgr';
import { AutoPathParam } from './control/autoPathParam';
import type { SceneItem } from './obj/sceneItem';

/** What lies on the ground: taken up by itself as the settings say, or by a tap. */
export class PickMgr {
  /** Not offered yet, by the scene's numbers. */
  readonly propHs = new HashMap<SceneItem>();
  readonly canPickProp = new HashMap<SceneItem>();
  /** Once for each time that his bag is full. */
  private _hasComplained = false;
  UpdateId = TimerUtil.TimeUpdate(this.OnFrame, this, 1);
  /** In pixels. */
  readonly maxDistance = 1000;
  /** For so many seconds it is somebody's alone. */
  readonly protectedTime = 20;

  AddItem(item: SceneItem): void {
    this.propHs.Put(item.nGid, item);
    Mgr.backpack.dropItems.Put(item.oSid!.hexValue!, item);
  }

  RemoveItem({ nGid }: SceneItem): void {
    this.DeleteItem(nGid);
  }

  DeleteItem(gid: number): void {
    this.propHs.Remove(gid);
    this.canPickProp.Remove(gid);
  }

  OnFrame(): void {
    const player = Mgr.mainPlayer;
    // What is offered to the dead would lie there when they get up.
    if (!Mgr.plugset.isPickingUp || !player || player.IsActiveState() || player.IsDeadState()) return;
    const isFull = !Mgr.backpack.GetEmptyGrid();
    this.CheckItem();
    this.PickProp();
    if (!isFull) this._hasComplained = false;
    else if (!this._hasComplained && this.propHs.Values().some((item) => this._IsInReach(item))) {
      this._hasComplained = true;
      Mgr.backpack.TellFull();
    }
  }

  /** Each is offered once: who doesn't want it now takes it by hand. What the bag has no room for waits. */
  CheckItem(): void {
    this.canPickProp.Clear();
    let room = Mgr.backpack.GetEmptyGrid();
    for (const item of this.propHs.Values()) {
      if (!this._IsInReach(item)) continue;
      if (this._IsWanted(item) && !this._JoinsOthers(item) && room-- <= 0) continue;
      this.propHs.Remove(item.nGid);
      this.canPickProp.Put(item.nGid, item);
    }
  }

  private _IsInReach(item: SceneItem): boolean {
    const player = Mgr.mainPlayer!;
    const isNear = Math.hypot(item.x - player.x, item.y - player.y) < this.maxDistance;
    return !item.destroyed && isNear && this._IsFree(item);
  }

  private _IsWanted = ({ itemModelId }: SceneItem): boolean =>
    Mgr.plugset.IsAutoPickByType(Q_item.Get(itemModelId)?.q_type ?? 0);

  /** Where enough of its like lies already it needs no cell. */
  private _JoinsOthers({ itemModelId, num }: SceneItem): boolean {
    const { q_max = 0, q_bind } = Q_item.Get(itemModelId) ?? {};
    const bound = q_bind === 1 ? 1 : 0;
    const piles = Mgr.backpack.GetItemsByMid(itemModelId);
    return piles.some(({ itemNum, itemBind }) => itemBind === bound && itemNum + num <= q_max);
  }

  private _IsFree({ ownerId, dropTime }: SceneItem): boolean {
    if (!ownerId || ownerId.IsZero() || ownerId.Equal(Mgr.mainPlayer!.oSid!)) return true;
    return Mgr.login.GetServerTime() / 1000 - dropTime > this.protectedTime;
  }

  PickProp(): void {
    const wanted = this.canPickProp
      .Values()
      .filter(this._IsWanted)
      .map(({ oSid }) => oSid!);
    if (wanted.length) Mgr.backpack.SendReqTakeUpMessage(wanted);
  }

  /** Who isn't there yet walks to it first. */
  PickPropItemByHand(item: SceneItem): void {
    const player = Mgr.mainPlayer;
    if (!player) return;
    if (!this._IsFree(item)) {
      Mgr.tips.ShowNotice('这是别人的战利品，无人来取时方可拾起');
      return;
    }
    const Pick = () => this.PickPropByHand(item);
    if (player.x === item.x && player.y === item.y) Pick();
    else if (player.IsCanDoRun())
      player.oCtrlAutoPath!.RunToPt(ToolMap.PixPt2GridPt(item.x, -item.y), AutoPathParam.CreateCallBack(Pick));
  }

  PickPropByHand({ nGid, oSid }: SceneItem): void {
    Mgr.backpack.SendReqTakeUpMessage([oSid!]);
    if (Mgr.backpack.GetEmptyGrid()) this.DeleteItem(nGid);
  }
}
