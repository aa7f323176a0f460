import { ScrollView } from '#engine/ui/base/scrollView';
import type { Widget } from '#engine/ui/base/widget';
import { Q_monster } from '#game/data/bean/monsters';
import { Mgr } from '#game/main/mgr';
import { CreatePart } from '#game/utils/parts';
import type { WGBossInfo } from './monsterMessages';

/** Distance between two heads. */
const headPitchPx = 120;
const endSpacePx = 280;
const wheelWidthPx = 480;
const wheelHeightPx = 400;
const turnSeconds = 0.5;
const settleSeconds = 0.15;
/** So many heads above and below the middle are visible. */
const visibleBesideMiddle = 3;

/** True if the boss's level isn't above the player's. */
const IsBeatable = (model: number): boolean =>
  (Q_monster.Get(model)?.q_grade ?? Number.POSITIVE_INFINITY) <= Mgr.player.mainPlayer.attributeData.level;

export interface WheelCell extends Widget {
  SetData(boss: WGBossInfo): void;
  SetSelect(isChosen: boolean): void;
  UpdateTime(): void;
}

/** A wheel of bosses' heads. The one in the middle is chosen. A tap on a head turns the wheel to it. */
export class BossWheel extends ScrollView {
  private readonly _cells: WheelCell[] = [];
  private _bosses: readonly WGBossInfo[] = [];
  private _chosen = -1;
  /** After a tap, heads that pass the middle aren't chosen. */
  private _isTurning = false;

  constructor(
    place: Widget,
    private readonly _Class: new () => WheelCell,
    private readonly _onChoose: (boss: WGBossInfo | null) => void,
  ) {
    super(wheelWidthPx, wheelHeightPx);
    this.setPosition(16, 20);
    this.SetScrollBarEnabled(false);
    place.addChild(this);
    this.OnScroll(() => this._OnScrolled());
  }

  get boss(): WGBossInfo | null {
    return this._bosses[this._chosen] ?? null;
  }

  /** Keeps the chosen boss. Without one, it chooses the strongest whose level isn't above the player's. */
  SetBosses(bosses: readonly WGBossInfo[]): void {
    const { boss } = this;
    this._bosses = bosses;
    const count = bosses.length;
    while (this._cells.length < count) this._AddCell(this._cells.length);
    for (const [i, cell] of this._cells.entries()) {
      cell.visible = i < count;
      if (!cell.visible) continue;
      cell.setPosition(-10, (count - i) * headPitchPx + 30);
      cell.SetData(bosses[i]);
    }
    this.SetInnerSize(wheelWidthPx, count * headPitchPx + endSpacePx);
    const IsChosen = ({ monsterModelId: model }: WGBossInfo) =>
      boss ? model === boss.monsterModelId : IsBeatable(model);
    const place = Math.max(0, bosses.findLastIndex(IsChosen));
    if (place !== this._chosen) this.ScrollTo(0, place * headPitchPx);
    this._chosen = -1;
    this.ChooseCell(place);
  }

  /** Forgets the choice: the player may be stronger when the page opens again. */
  Forget(): void {
    this._chosen = -1;
  }

  private _AddCell(i: number): void {
    const cell = CreatePart(this._Class);
    this.addChild(cell);
    cell.OnClick(() => this.TurnTo(i));
    this._cells.push(cell);
  }

  TurnTo(i: number, seconds = turnSeconds): void {
    this.ChooseCell(i);
    this._isTurning = seconds > 0;
    this.ScrollTo(0, i * headPitchPx, seconds);
  }

  ChooseCell(i: number): void {
    if (i === this._chosen) return;
    this._chosen = i < this._bosses.length ? i : -1;
    for (const [k, cell] of this._cells.entries()) cell.SetSelect(k === this._chosen);
    this._onChoose(this.boss);
  }

  private _OnScrolled(): void {
    this.UpdateTime();
    if (this._isTurning || !this._bosses.length) return;
    const nearest = Math.round(this.GetScrollOffset().y / headPitchPx);
    this.ChooseCell(Math.max(0, Math.min(this._bosses.length - 1, nearest)));
  }

  override Grab(): boolean {
    this._isTurning = false;
    return super.Grab();
  }

  /** The wheel always stops with a head in the middle. */
  protected override OnStopped(): void {
    this._isTurning = false;
    const place = this._chosen * headPitchPx;
    if (this._chosen >= 0 && Math.abs(this.GetScrollOffset().y - place) > 1) this.ScrollTo(0, place, settleSeconds);
  }

  /** Updates the visible heads. Others are updated when they become visible. */
  UpdateTime(): void {
    const middle = Math.round(this.GetScrollOffset().y / headPitchPx);
    for (const cell of this._cells.slice(Math.max(0, middle - visibleBesideMiddle), middle + visibleBesideMiddle + 1))
      if (cell.visible) cell.UpdateTime();
  }
}
