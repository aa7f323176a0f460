import type { MUIButton } from '#engine/ui/base/button';
import type { MUIPanel } from '#engine/ui/base/panel';
import { ScrollDirection, ScrollView } from '#engine/ui/base/scrollView';
import { Q_story, Q_zone } from '#game/data/bean/zones';
import { Mgr } from '#game/main/mgr';
import { JinjieFubenMain } from '#game/ui/zone/danrenfuben';
import { CreatePart } from '#game/utils/parts';
import type { ZoneBasicInfo } from '../zoneMessages';

const cellGapPx = 5;
const scrollSeconds = 0.5;
const visibleCells = 4;
/** A dungeon that isn't listed, since only a quest leads there. */
const questDungeonId = 10_013;

export type ZoneCell = MUIPanel & {
  InitData(zoneId: number, place: number): void;
  UpdateState(): void;
  UpdateData(info: ZoneBasicInfo): void;
  ShowRaward(): void;
  HideRaward(): void;
};

/** Returns the dungeons of a page, sorted by level. Those without a row in `Q_story` have nothing to show. */
export const ZonesOf = (kind: number): Q_zone[] =>
  Q_zone.GetList()
    .filter(({ q_id, q_zone_type }) => q_zone_type === kind && q_id !== questDungeonId && Q_story.Get(q_id))
    .sort((a, b) => a.q_level - b.q_level);

/**
 * Lets two arrows scroll a horizontal list by some cells. At each end of the list one of them is hidden. `onScroll` is
 * also called at once.
 */
export function ConnectArrows(
  list: ScrollView,
  [left, right]: readonly [MUIButton, MUIButton],
  cellWidth: number,
  cellCount = 1,
  onScroll?: () => void,
): void {
  const ScrollBy = (count: number) => {
    const firstCell = Math.round(list.GetScrollOffset().x / cellWidth) + count;
    list.ScrollTo(firstCell * cellWidth, 0, scrollSeconds);
  };
  const Update = () => {
    const { x } = list.GetScrollOffset();
    left.visible = x > 1;
    right.visible = x < list.content.width - list.width - 1;
    onScroll?.();
  };
  left.OnClick(() => ScrollBy(-cellCount));
  right.OnClick(() => ScrollBy(cellCount));
  list.OnScroll(Update);
  Update();
}

/** A page with dungeons of one kind side by side, and arrows to scroll them. */
export abstract class FubenStrip<Cell extends ZoneCell> extends JinjieFubenMain {
  readonly _zoneItemHash = new Map<number, Cell>();
  protected _scrollView!: ScrollView;
  private _kind = 0;

  protected InitStrip(kind: number, Cell: new () => Cell): void {
    this._kind = kind;
    ZonesOf(kind).forEach(({ q_id }, i) => {
      const cell = CreatePart(Cell);
      cell.InitData(q_id, i + 1);
      cell.setPosition(i * (cell.width + cellGapPx), 0);
      this._zoneItemHash.set(q_id, cell);
    });
    const cells = [...this._zoneItemHash.values()];
    const step = (cells[0]?.width ?? 0) + cellGapPx;
    this._scrollView = new ScrollView(step * visibleCells, this.imgBg2.height);
    this._scrollView.SetDirection(ScrollDirection.Horizontal);
    this._scrollView.SetInertiaScrollEnabled(false);
    this._scrollView.SetInnerSize(step * cells.length, this.imgBg2.height);
    for (const cell of cells) this._scrollView.addChild(cell);
    this.imgBg2.addChild(this._scrollView);
    ConnectArrows(this._scrollView, [this.btnLeft, this.btnRight], step);
  }

  /** Scrolls to a dungeon. */
  ScrollToZone(zoneId: number): void {
    const dungeonIndex = [...this._zoneItemHash.keys()].indexOf(zoneId);
    const step = this._scrollView.width / visibleCells;
    this._scrollView.ScrollTo(Math.max(0, dungeonIndex - visibleCells + 1) * step, 0);
  }

  protected get cells(): Cell[] {
    return [...this._zoneItemHash.values()];
  }

  override OnShow(): void {
    super.OnShow();
    this.UpdateData(Mgr.zone.ZoneInfosOf(this._kind));
    this.Update();
    for (const cell of this.cells) cell.ShowRaward();
    Mgr.zone.SendReqZoneBasicObtainToGameMessage(this._kind);
  }

  /** Called when the player's level or VIP level may have opened more dungeons. */
  override Update(): void {
    for (const cell of this.cells) cell.UpdateState();
    this.HighlightNextButton();
  }

  /** Highlights the button that is most useful now. */
  protected abstract HighlightNextButton(): void;

  override OnHide(): void {
    super.OnHide();
    for (const cell of this.cells) cell.HideRaward();
  }

  UpdateData(zoneInfos: readonly ZoneBasicInfo[]): void {
    for (const info of zoneInfos) this._zoneItemHash.get(info.zoneModelid)?.UpdateData(info);
    this.HighlightNextButton();
  }
}
