import { ScrollView } from '#engine/ui/base/scrollView';
import type { Widget } from '#engine/ui/base/widget';
import { Q_monster } from '#game/data/bean/monsters';
import { Mgr } from '#game/main/mgr';
import { Made } from '#game/utils/parts';
import type { WGBossInfo } from './monsterMessages';

/** From head to head; above the first and below the last there is room to roll into the light. */
const [pitch, room] = [120, 280];
const [width, height] = [480, 400];
const turn = 0.5;
const settle = 0.15;
/** So many on each side of the light are seen. */
const inSight = 3;

const IsEqual = (model: number): boolean =>
  (Q_monster.Get(model)?.q_grade ?? Number.POSITIVE_INFINITY) <= Mgr.player.mainPlayer.attributeData.level;

export interface WheelCell extends Widget {
  SetData(boss: WGBossInfo): void;
  SetSelect(isChosen: boolean): void;
  UpdateTime(): void;
}

/** Heads roll through a light: whoever lies in it is chosen. A tap brings him there. */
export class BossWheel extends ScrollView {
  private readonly _cells: WheelCell[] = [];
  private _bosses: readonly WGBossInfo[] = [];
  private _chosen = -1;
  /** On its way to whom a tap has chosen nobody else is. */
  private _isTurning = false;

  constructor(
    place: Widget,
    private readonly _Class: new () => WheelCell,
    private readonly _onChoose: (boss: WGBossInfo | null) => void,
  ) {
    super(width, height);
    this.setPosition(16, 20);
    this.SetScrollBarEnabled(false);
    place.addChild(this);
    this.OnScroll(() => this._Roll());
  }

  get boss(): WGBossInfo | null {
    return this._bosses[this._chosen] ?? null;
  }

  /** Whoever was chosen stays so; at first it is the strongest of those whom one is a match for. */
  SetBosses(bosses: readonly WGBossInfo[]): void {
    const { boss } = this;
    this._bosses = bosses;
    const count = bosses.length;
    while (this._cells.length < count) this._Add(this._cells.length);
    for (const [i, cell] of this._cells.entries()) {
      cell.visible = i < count;
      if (!cell.visible) continue;
      cell.setPosition(-10, (count - i) * pitch + 30);
      cell.SetData(bosses[i]);
    }
    this.SetInnerSize(width, count * pitch + room);
    const IsChosen = ({ monsterModelId: model }: WGBossInfo) => (boss ? model === boss.monsterModelId : IsEqual(model));
    const place = Math.max(0, bosses.findLastIndex(IsChosen));
    if (place !== this._chosen) this.ScrollTo(0, place * pitch);
    this._chosen = -1;
    this.ChooseCell(place);
  }

  /** Who comes another time may have outgrown him. */
  Forget(): void {
    this._chosen = -1;
  }

  private _Add(i: number): void {
    const cell = Made(this._Class);
    this.addChild(cell);
    cell.OnClick(() => this.TurnTo(i));
    this._cells.push(cell);
  }

  TurnTo(i: number, seconds = turn): void {
    this.ChooseCell(i);
    this._isTurning = seconds > 0;
    this.ScrollTo(0, i * pitch, seconds);
  }

  ChooseCell(i: number): void {
    if (i === this._chosen) return;
    this._chosen = i < this._bosses.length ? i : -1;
    for (const [k, cell] of this._cells.entries()) cell.SetSelect(k === this._chosen);
    this._onChoose(this.boss);
  }

  private _Roll(): void {
    this.UpdateTime();
    if (this._isTurning || !this._bosses.length) return;
    const nearest = Math.round(this.GetScrollOffset().y / pitch);
    this.ChooseCell(Math.max(0, Math.min(this._bosses.length - 1, nearest)));
  }

  override Grab(): boolean {
    this._isTurning = false;
    return super.Grab();
  }

  /** It never stops between two. */
  protected override OnStopped(): void {
    this._isTurning = false;
    const place = this._chosen * pitch;
    if (this._chosen >= 0 && Math.abs(this.GetScrollOffset().y - place) > 1) this.ScrollTo(0, place, settle);
  }

  /** The others follow when they roll into sight. */
  UpdateTime(): void {
    const middle = Math.round(this.GetScrollOffset().y / pitch);
    for (const cell of this._cells.slice(Math.max(0, middle - inSight), middle + inSight + 1))
      if (cell.visible) cell.UpdateTime();
  }
}
