import type { MUIGrid } from '#engine/ui/base/grid';
import { MUIImage } from '#engine/ui/base/image';
import type { MUILabel } from '#engine/ui/base/label';
import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { SeriesOf } from '#engine/ui/base/view';
import type { Widget } from '#engine/ui/base/widget';
import { UIUtil } from '#engine/utils/uiUtil';
import type { UIModel } from '#game/base/effect/uiModel';
import { Q_seven_land } from '#game/data/bean/vip';
import { Mgr } from '#game/main/mgr';
import { QiridengluPanel } from '#game/ui/qiridenglu';
import { ItemUtil } from '#game/utils/itemUtil';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import { ParseUtil } from '#game/utils/parseUtil';
import { Gifts, Stand } from '#game/utils/parts';
import { fadeIn, moveTo, together } from '#platform/action';

/** What each day is praised with, and who stands there on the days of masks. */
const slogans = ['jinhang4', 'wuyou', 'jinhang2', 'jinhang3', 'feixue', 'jinhang', 'beiyao'];
const figures = [0, 1116, 0, 0, 1126, 0, 1129];
const gap = 12;
const [slide, rise, quick] = [100, 50, 0.3];
const feet = 48;

interface Day {
  day: number;
  cell: MUIGrid;
  name: MUILabel;
  glow: Widget;
  frame: Widget;
  seal: Widget;
}

const Word = (name: string) => `other/qiredenglu/word/${name}.png`;
/** The first day brings a blade, or a fan. */
const Picture = (name: string, day: number) => {
  const isHers = day === 1 && Mgr.player.mainPlayer.job === 2;
  return `other/qiredenglu/image/${name}${day}${isHers ? '-2' : ''}.png`;
};

/** Seven seals for the first seven days, and what the chosen one of them holds. */
export class QiridengluPanelExt extends QiridengluPanel {
  override modelPanelType: number = MUIPanelModelType.BLUR;
  private _days: readonly Day[] = [];
  private _firstSeal: MUIImage | undefined;
  private _chosen = 0;
  /** He has chosen it to look at what he has had. */
  private _isPast = false;
  private _firstX = 0;
  private _figure: UIModel | null = null;

  override Init(): void {
    super.Init();
    this._firstSeal = this.grid1.children.find((part) => part instanceof MUIImage);
    const names = [this.labItemName, ...SeriesOf(this, 'labItemName', 6)];
    this._days = SeriesOf(this, 'grid', 7).map((cell, i) => ({
      day: i + 1,
      cell,
      name: names[i],
      glow: this._Lay(this.imgAwardA, cell, -1),
      frame: this._Lay(this.gridCheck, cell, 1),
      seal: this._Lay(this.imgGet, cell, 2),
    }));
    for (const pattern of [this.imgAwardA, this.gridCheck, this.imgGet, this.imgModel]) pattern.visible = false;
    for (const { day, cell } of this._days) {
      cell.SetTouchEnabled(true);
      cell.OnClick(() => this.ChangeGird(day));
    }
    this._firstX = this.gridItem.x;
    this.btnGet.OnClick(() => Mgr.weal.SendReqGetLandRewardToGameMessage(this._chosen));
  }

  private _Lay(pattern: Widget, place: Widget, z: number): Widget {
    const copy = UIUtil.CloneUI(pattern)!;
    place.addChild(copy, z);
    copy.setPosition(pattern.x, pattern.y);
    return copy;
  }

  override OnShow(): void {
    super.OnShow();
    Mgr.weal.SendReqGetLandInfoToGameMessage();
    this._firstSeal?.SetImage(Picture('seal', 1));
    MainButtonLight.ShowLight(this.btnGet);
    this._chosen = 0;
    this.Update();
  }

  override OnHide(): void {
    super.OnHide();
    MainButtonLight.HideLight(this.btnGet);
    this._figure = null;
  }

  /**
   * The earliest present that is still there comes into view, and the next once he has it; what he looks at meanwhile
   * stays.
   */
  override Update(): void {
    const { landDay, landGifts } = Mgr.weal;
    for (const { day, name, glow, seal } of this._days) {
      const isTaken = landGifts.includes(day);
      seal.visible = isTaken;
      name.visible = !isTaken;
      glow.visible = day <= landDay && !isTaken;
    }
    const next = this._days.find(({ day }) => !landGifts.includes(day))?.day ?? (this._chosen || 1);
    const isDone = !this._chosen || (landGifts.includes(this._chosen) && !this._isPast);
    if (isDone && next !== this._chosen) this.ChangeGird(next);
    else this._ShowButton();
  }

  private _ShowButton(): void {
    const { landDay, landGifts } = Mgr.weal;
    this.btnGet.visible = landDay >= this._chosen && !landGifts.includes(this._chosen);
  }

  ChangeGird(day: number): void {
    this._chosen = day;
    this._isPast = Mgr.weal.landGifts.includes(day);
    for (const { day: other, frame } of this._days) frame.visible = other === day;
    this._ShowButton();
    this._ShowPrize(day);
    this.imgNum.SetImage(Word(String(day)));
    this.imgCue2.SetImage(Word(slogans[day - 1]));
    this.imgCue.SetImage(Word('sqzyb'));
    const { job: own } = Mgr.player.mainPlayer;
    const all = ParseUtil.ReadItems(Q_seven_land.Get(day)?.q_reward);
    const gifts = ItemUtil.GetItemRewards(all.filter(({ job }) => !job || (job - own) % 2 === 0));
    this.gridItem.x = this._firstX - ((gifts.length - 1) * (this.gridItem.width + gap)) / 2;
    Gifts(this.gridItem, gifts, gap);
    for (const part of [this.imgDay, this.imgCue]) this._SlideIn(part, -slide, 0);
    this._SlideIn(this.imgCue2, 0, -rise);
  }

  private _SlideIn(part: MUIImage, x: number, y: number): void {
    part.stopAllActions();
    part.opacity = 0;
    part.setPosition(part.initX + x, part.initY + y);
    part.runAction(together(moveTo(quick, part.initX, part.initY), fadeIn(quick)));
  }

  private _ShowPrize(day: number): void {
    const figure = figures[day - 1];
    this._figure?.Dispose();
    this._figure = figure ? Stand(this.imgTj, figure, 1, [0, feet]) : null;
    this.imgTj.visible = figure > 0;
    this.imgPrize.visible = !figure;
    if (!figure) this.imgPrize.SetImage(Picture('prize', day));
    this.imgModel1.x = this.width * (figure ? 1 / 3 : 1 / 2) - this.imgModel1.width / 2;
  }
}
