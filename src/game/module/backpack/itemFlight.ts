import { MUIGrid } from '#engine/ui/base/grid';
import { PanelLayer } from '#engine/ui/base/panelEnums';
import { TimerUtil } from '#engine/utils/timerUtil';
import { CallAfterLastWords } from '#game/base/effect/lastWords';
import type { SceneItem } from '#game/base/scene/obj/sceneItem';
import { Mgr } from '#game/main/mgr';
import { GridUtil } from '#game/utils/gridUtil';
import { ItemUtil } from '#game/utils/itemUtil';
import { call, curves, delay, ease, moveBy, moveTo, rateIn, scaleTo, sequence, together } from '#platform/action';
import type { Node } from '#platform/node';
import type { Point } from '#platform/point';
import { winSize } from '#platform/winSize';

const cellSizePx = 62;
const zOrder = 100_000;
/** Milliseconds before a flight starts: a killed boss may have last words to say first. */
const startDelayMs = 100;
/** Seconds between the starts of two items. */
const intervalSeconds = 0.1;
const hopSeconds = 0.5;
const flightSeconds = 1;
const pickUpSeconds = 1.5;

/** Returns the position of the bag's button on screen, or of the button that unfolds its row. */
function BagButtonPosition(): Point {
  const bottomBar = Mgr.uiMgr.GetPanelByType('ShortcutPanelExt');
  if (!bottomBar) return { x: winSize.width / 2, y: 0 };
  const button = bottomBar.btnBackpack.isVisibleInScene ? bottomBar.btnBackpack : bottomBar.sbtnShousuo;
  return button.toWorld(button.width / 2, button.height / 2);
}

/** Shows new items flying into the bag. */
export class ItemFlight {
  private readonly _freeCells: MUIGrid[] = [];
  private _delaySeconds = 0;

  /** Starts at the node, or in the middle of the screen: the item hops up and then flies into the bag. */
  Fly(itemModelId: number, itemNum = 0, itemBind = 0, startNode?: Node): void {
    const start = startNode?.toWorld(startNode.width / 2, startNode.height / 2) ?? {
      x: winSize.width / 2,
      y: winSize.height / 2 - 100,
    };
    const Start = () => this._StartFlight({ itemModelId, itemNum, itemBind }, start);
    // Waits another frame: a death is handled at the end of its frame, which may be a long one.
    TimerUtil.SetTimeout(this, () => TimerUtil.NextFrame(() => CallAfterLastWords(Start)), startDelayMs);
  }

  private _StartFlight(item: { itemModelId: number; itemNum: number; itemBind: number }, start: Point): void {
    const cell = this._freeCells.pop() ?? this._CreateCell();
    this._delaySeconds += intervalSeconds;
    cell.visible = true;
    cell.scale = 1;
    cell.setPosition(start.x, start.y);
    GridUtil.ShowItem(cell, item, { opensDetails: false });
    const { x, y } = BagButtonPosition();
    const flyAction = moveTo(flightSeconds, x, y);
    cell.runAction(
      sequence(
        delay(this._delaySeconds),
        ease(moveBy(hopSeconds, 0, 100), curves.backOut),
        together(ease(flyAction, curves.backIn), scaleTo(flightSeconds, 0.5)),
        call(() => this._FinishFlight(cell)),
      ),
    );
  }

  private _CreateCell(): MUIGrid {
    const cell = new MUIGrid();
    cell.ParseJson({
      type: 'Grid',
      id: 'gridAward',
      images: ['public/grid/xiaokuang.png'],
      Size: { X: cellSizePx, Y: cellSizePx },
    });
    cell.Init();
    cell.setAnchor(0.5, 0.5);
    Mgr.uiMgr.GetTipsLayer().addChild(cell, zOrder);
    return cell;
  }

  private _FinishFlight(cell: MUIGrid): void {
    this._delaySeconds = Math.max(0, this._delaySeconds - intervalSeconds);
    cell.Clean();
    cell.visible = false;
    this._freeCells.push(cell);
  }

  /** Shows a drop flying from the ground into the bag, unless a window covers the map. */
  ShowPickUp({ itemModelId, itemScale, worldPos }: SceneItem): void {
    if (!worldPos || !Mgr.uiMgr.GetLayerByType(PanelLayer.FIX).visible) return;
    const icon: Node = ItemUtil.GetItemIcon(itemModelId);
    icon.setAnchor(0.5, 0.5);
    icon.scale = itemScale;
    icon.setPosition(worldPos.x, worldPos.y);
    Mgr.uiMgr.GetTipsLayer().addChild(icon);
    const { x, y } = BagButtonPosition();
    icon.runAction(
      sequence(
        ease(moveTo(pickUpSeconds, x, y), rateIn(0.5)),
        call(() => icon.destroy()),
      ),
    );
  }
}
