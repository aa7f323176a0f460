import { ToolMap } from '#engine/common/toolMap';
import type { Long } from '#engine/net/long';
import type { DropGoodsInfo } from '#game/module/map/mapRecords';
import { ItemUtil } from '#game/utils/itemUtil';
import type { Node } from '#platform/node';
import type { Point } from '#platform/point';
import { SceneBaseObject } from './sceneBaseObject';

const iconScale = 0.4;

/** A drop on the ground. */
export class SceneItem extends SceneBaseObject {
  _itemIcon!: Node | null;
  itemModelId!: number;
  num!: number;
  /** The zero id if it belongs to nobody. */
  ownerId!: Long | null;
  private _worldPos!: Point | null;
  itemScale!: number;
  /** In seconds. */
  dropTime!: number;
  intensify!: number;
  attributs!: number;

  override Init(): void {
    super.Init();
    this.name = 'SceneItem';
    this._itemIcon = null;
    this.itemModelId = this.num = 0;
    this.ownerId = null;
    this._worldPos = null;
    // Around the icon, and larger than it.
    this.oBoundingBox = { x: -35, y: -35, width: 70, height: 70 };
    this.itemScale = 1;
    this.dropTime = 0;
    this.intensify = 0;
    this.attributs = 0;
  }

  override SetDataWithBean(record: DropGoodsInfo): void {
    this.itemModelId = record.itemModelId;
    this.num = record.num;
    this.ownerId = record.ownerId;
    this.dropTime = record.dropTime;
    this.intensify = record.intensify;
    this.attributs = record.attributs;
    this.oSid = record.dropGoodsId;
    this.nGid = record.dropGoodsId.toGID();
    const cell = ToolMap.PixPt2GridPt(record.x, record.y);
    this.SetServPt(cell);
    this.SetGridPt(cell);
    super.SetDataWithBean(record);
    this._ShowIcon();
  }

  private _ShowIcon(): void {
    this._itemIcon?.destroy();
    const icon = ItemUtil.GetItemIcon(this.itemModelId);
    icon.setAnchor(0.5, 0.5);
    icon.scale = iconScale;
    this.itemScale = iconScale;
    this.addChild(icon);
    this._itemIcon = icon;
  }

  /** Where the icon is on the screen, or was when the drop disappeared: from there it flies into the bag. */
  get worldPos(): Point | null {
    const icon = this._itemIcon;
    return icon ? icon.toWorld(icon.width / 2, icon.height / 2) : this._worldPos;
  }

  private _RemoveIcon(): void {
    this._worldPos = this.worldPos;
    this._itemIcon?.destroy();
    this._itemIcon = null;
  }

  override OnRecycle(): void {
    this._RemoveIcon();
    super.OnRecycle();
  }

  override Dispose(): void {
    this._RemoveIcon();
    super.Dispose();
  }
}
