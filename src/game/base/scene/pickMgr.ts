import { HashMap } from '#engine/common/hashMap';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Q_item } from '#game/data/bean/items';
import { Mgr } from '#game/main/mgr';
import { AutoPathParam } from './control/autoPathParam';
import { IsInExit } from './control/movePlan';
import type { SceneItem } from './obj/sceneItem';

/** Picks up drops: automatically as the settings say, or by a tap. */
export class PickMgr {
  /** Drops that haven't been in reach yet or didn't fit into the bag, by `nGid`. They are checked every second. */
  readonly propHs = new HashMap<SceneItem>();
  /** Drops that the last `CheckItem` has found in reach, by `nGid`. */
  readonly canPickProp = new HashMap<SceneItem>();
  /** True if the notice of a full bag was shown. It isn't repeated until the bag has room again. */
  private _wasFullAnnounced = false;
  /** Key of the timer that calls `OnFrame` once a second. */
  UpdateId = TimerUtil.TimeUpdate(this.OnFrame, this, 1);
  /**
   * Drops farther from the player, in pixels, aren't picked up automatically. The server accepts a little more
   * (`pickUpPx`): what it refuses isn't requested again.
   */
  readonly maxDistance = 1000;
  /**
   * Seconds after it has fallen in which only its owner can pick up a drop. The server counts one less
   * (`ownerOnlyMs`), since the client knows only the full second in which the drop has fallen.
   */
  readonly protectedTime = 20;

  /**
   * Adds a drop that has appeared. It stays in `dropItems` after it has disappeared, since the server may report later
   * that it was picked up, so that its icon flies into the bag.
   */
  AddItem(item: SceneItem): void {
    this.propHs.Put(item.nGid, item);
    Mgr.backpack.dropItems.Put(item.oSid!.hexValue!, item);
  }

  DeleteItem(gid: number): void {
    this.propHs.Remove(gid);
    this.canPickProp.Remove(gid);
  }

  /** True if a drop is in reach that the next call of `OnFrame` picks up. */
  get isPickingUp(): boolean {
    const IsPicked = (item: SceneItem) =>
      this._IsInReach(item) && this._IsAutoPicked(item) && (Mgr.backpack.GetEmptyGrid() > 0 || !this._NeedsSlot(item));
    return Mgr.plugset.isPickupOn && this.propHs.Values().some(IsPicked);
  }

  /** Picks up drops automatically, unless the player has steered or tapped something in the last seconds. */
  OnFrame(): void {
    const player = Mgr.mainPlayer;
    // While the player is dead the server refuses, and a refused drop isn't tried again.
    if (!Mgr.plugset.isPickupOn || !player || player.IsActiveState() || player.IsDeadState()) return;
    const isFull = !Mgr.backpack.GetEmptyGrid();
    this.CheckItem();
    this.PickProp();
    // The drops in reach that `CheckItem` has left in `propHs` don't fit.
    if (!isFull) this._wasFullAnnounced = false;
    else if (!this._wasFullAnnounced && this.propHs.Values().some((item) => this._IsInReach(item))) {
      this._wasFullAnnounced = true;
      Mgr.backpack.AnnounceFullBag();
    }
  }

  /**
   * Moves the drops in reach from `propHs` to `canPickProp`, for this check only: automatic pickup considers each drop
   * once, so that one that the server refuses isn't requested every second. One whose kind the settings exclude then
   * has to be tapped, also if they include it later. Only drops that would be picked up but don't fit into the bag stay
   * in `propHs`.
   */
  CheckItem(): void {
    this.canPickProp.Clear();
    let freeSlots = Mgr.backpack.GetEmptyGrid();
    for (const item of this.propHs.Values()) {
      if (!this._IsInReach(item)) continue;
      if (this._IsAutoPicked(item) && this._NeedsSlot(item)) {
        if (freeSlots <= 0) continue;
        freeSlots--;
      }
      this.propHs.Remove(item.nGid);
      this.canPickProp.Put(item.nGid, item);
    }
  }

  /** Returns true if the drop is near enough, and the player may pick it up. */
  private _IsInReach(item: SceneItem): boolean {
    const player = Mgr.mainPlayer!;
    const isNear = Math.hypot(item.x - player.x, item.y - player.y) < this.maxDistance;
    return !item.destroyed && isNear && this._MayPickUp(item);
  }

  /** Returns true if the settings include items of this type. Others have to be tapped. */
  private _IsAutoPicked = ({ itemModelId }: SceneItem): boolean =>
    Mgr.plugset.IsAutoPickByType(Q_item.Get(itemModelId)?.q_type ?? 0);

  /** Returns false for currency, which doesn't go into the bag. */
  private _NeedsSlot = ({ itemModelId }: SceneItem): boolean => itemModelId > 0;

  /** Returns true if the drop is the player's, or everybody's: without an owner, or after its protection. */
  private _MayPickUp({ ownerId, dropTime }: SceneItem): boolean {
    if (!ownerId || ownerId.IsZero() || ownerId.Equal(Mgr.mainPlayer!.oSid!)) return true;
    return Mgr.login.GetServerTime() / 1000 - dropTime > this.protectedTime;
  }

  /** Requests all drops of `canPickProp` that the settings include. */
  PickProp(): void {
    const itemIds = this.canPickProp
      .Values()
      .filter(this._IsAutoPicked)
      .map(({ oSid }) => oSid!);
    if (itemIds.length) Mgr.backpack.SendReqTakeUpMessage(itemIds);
  }

  /** Picks up a drop that was tapped. The player walks to it first. */
  PickPropItemByHand(item: SceneItem): void {
    const player = Mgr.mainPlayer;
    if (!player) return;
    // When the player arrives, the pooled object may show another drop.
    const { nGid, oSid } = item;
    const PickUp = () => this.PickPropByHand({ nGid, oSid });
    // This needs no walk, so it also works while the player is rooted or attacks.
    if (player.x === item.x && player.y === item.y) PickUp();
    else if (player.IsCanDoRun()) {
      const cell = item.GetGridPt();
      // As in a fight, an exit in which the drop lies doesn't take the player.
      player.oCtrlAutoPath!.RunToPt(cell, AutoPathParam.CreateCallBack(PickUp), IsInExit(cell));
    }
  }

  /**
   * Requests a single drop. With a full bag the server may refuse, so a drop that is still in `propHs` stays there. If
   * it is picked up, its disappearance removes it.
   */
  PickPropByHand({ nGid, oSid }: Pick<SceneItem, 'nGid' | 'oSid'>): void {
    Mgr.backpack.SendReqTakeUpMessage([oSid!]);
    if (Mgr.backpack.GetEmptyGrid()) this.DeleteItem(nGid);
  }
}
