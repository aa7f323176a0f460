import { ScrollView } from '#engine/ui/base/scrollView';
import type { Widget } from '#engine/ui/base/widget';
import { CreatePart } from '#game/utils/parts';
import type { WGBossInfo } from './monsterMessages';

/** Distance between two heads. */
const portraitPitchPx = 120;
const extraHeightPx = 280;
const wheelWidthPx = 480;
const wheelHeightPx = 400;
const turnSeconds = 0.5;
const settleSeconds = 0.15;
/** So many heads above and below the middle are visible. */
const visibleBesideCenter = 3;

export interface WheelCell extends Widget {
  SetData(boss: WGBossInfo): void;
  SetSelect(isChosen: boolean): void;
  UpdateTime(): void;
}

/** A wheel of bosses' heads. The one in the middle is chosen. A tap on a head turns the wheel to it. */
export class BossWheel extends ScrollView {
  private readonly _cells: WheelCell[] = [];
  private _bosses: readonly WGBossInfo[] = [];
  private _chosenIndex = -1;
  /** After a tap, heads that pass the middle aren't chosen. */
  private _isTurning = false;

  constructor(
    place: Widget,
    private readonly _CellClass: new () => WheelCell,
    private readonly _onChoose: (boss: WGBossInfo | null) => void,
  ) {
    super(wheelWidthPx, wheelHeightPx);
    this.setPosition(16, 20);
    this.SetScrollBarEnabled(false);
    place.addChild(this);
    this.OnScroll(() => this._OnScrolled());
  }

  get boss(): WGBossInfo | null {
    return this._bosses[this._chosenIndex] ?? null;
  }

  /** Keeps the chosen boss. Without one, it chooses the first. */
  SetBosses(bosses: readonly WGBossInfo[]): void {
    const { boss } = this;
    this._bosses = bosses;
    const count = bosses.length;
    while (this._cells.length < count) this._AddCell(this._cells.length);
    for (const [i, cell] of this._cells.entries()) {
      cell.visible = i < count;
      if (!cell.visible) continue;
      cell.setPosition(-10, (count - i) * portraitPitchPx + 30);
      cell.SetData(bosses[i]);
    }
    this.SetInnerSize(wheelWidthPx, count * portraitPitchPx + extraHeightPx);
    const index = Math.max(
      0,
      bosses.findIndex(({ monsterModelId }) => monsterModelId === boss?.monsterModelId),
    );
    if (index !== this._chosenIndex) this.ScrollTo(0, index * portraitPitchPx);
    this._chosenIndex = -1;
    this.ChooseCell(index);
  }

  /** Forgets the choice. */
  ClearChoice(): void {
    this._chosenIndex = -1;
  }

  private _AddCell(index: number): void {
    const cell = CreatePart(this._CellClass);
    this.addChild(cell);
    cell.OnClick(() => this.TurnToCell(index));
    this._cells.push(cell);
  }

  TurnToCell(i: number, seconds = turnSeconds): void {
    this.ChooseCell(i);
    this._isTurning = seconds > 0;
    this.ScrollTo(0, i * portraitPitchPx, seconds);
  }

  ChooseCell(i: number): void {
    if (i === this._chosenIndex) return;
    this._chosenIndex = i < this._bosses.length ? i : -1;
    for (const [k, cell] of this._cells.entries()) cell.SetSelect(k === this._chosenIndex);
    this._onChoose(this.boss);
  }

  private _OnScrolled(): void {
    this.UpdateTime();
    if (this._isTurning || !this._bosses.length) return;
    const nearest = Math.round(this.GetScrollOffset().y / portraitPitchPx);
    this.ChooseCell(Math.max(0, Math.min(this._bosses.length - 1, nearest)));
  }

  override Grab(): boolean {
    this._isTurning = false;
    return super.Grab();
  }

  /** The wheel always stops with a head in the middle. */
  protected override OnStopped(): void {
    this._isTurning = false;
    const offsetPx = this._chosenIndex * portraitPitchPx;
    if (this._chosenIndex >= 0 && Math.abs(this.GetScrollOffset().y - offsetPx) > 1)
      this.ScrollTo(0, offsetPx, settleSeconds);
  }

  /** Updates the visible heads. Others are updated when they become visible. */
  UpdateTime(): void {
    const middle = Math.round(this.GetScrollOffset().y / portraitPitchPx);
    for (const cell of this._cells.slice(Math.max(0, middle - visibleBesideCenter), middle + visibleBesideCenter + 1))
      if (cell.visible) cell.UpdateTime();
  }
}
