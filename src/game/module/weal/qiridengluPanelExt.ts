import type { MUIGrid } from '#engine/ui/base/grid';
import type { MUIImage } from '#engine/ui/base/image';
import type { MUILabel } from '#engine/ui/base/label';
import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { SeriesOf } from '#engine/ui/base/view';
import type { Widget } from '#engine/ui/base/widget';
import { UIUtil } from '#engine/utils/uiUtil';
import type { UIModel } from '#game/base/effect/uiModel';
import { Q_seven_land } from '#game/data/bean/vip';
import { EnumItemType } from '#game/data/enumItemType';
import type { Item } from '#game/data/item';
import { Mgr } from '#game/main/mgr';
import { ResUrl } from '#game/resources/resUrl';
import { QiridengluPanel } from '#game/ui/qiridenglu';
import { ItemUtil } from '#game/utils/itemUtil';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import { ShowFigure, ShowItems } from '#game/utils/parts';
import { fadeIn, moveTo, together } from '#platform/action';

/** For each day, the image name of its slogan and the figure of its disguise; 0 if it has none. */
const sloganImageByDay = ['jinhang4', 'wuyou', 'jinhang2', 'jinhang3', 'feixue', 'jinhang', 'beiyao'];
const disguiseModelByDay = [0, 1116, 0, 0, 1126, 0, 1129];
const gapPx = 12;
const slideDistancePx = 100;
const risePx = 50;
const slideSeconds = 0.3;
const modelYPx = 48;

interface DayCell {
  day: number;
  cell: MUIGrid;
  name: MUILabel;
  glow: Widget;
  frame: Widget;
  claimedStamp: Widget;
}

const RewardsOf = (day: number): Item[] => ItemUtil.ParseReward(Q_seven_land.Get(day)?.q_reward);
const wordImageUrl = (name: string) => `other/qiredenglu/word/${name}.png`;

/** The seven-day rewards window (七日登录): the seven days, and the rewards of the chosen one. */
export class QiridengluPanelExt extends QiridengluPanel {
  override modelPanelType: number = MUIPanelModelType.BLUR;
  private _dayCells: readonly DayCell[] = [];
  private _chosenDay = 0;
  /** True if the chosen day's rewards had been claimed when the player chose it. */
  private _wasClaimed = false;
  private _firstRewardX = 0;
  private _model: UIModel | null = null;

  override Init(): void {
    super.Init();
    const names = [this.labItemName, ...SeriesOf(this, 'labItemName', 6)];
    this._dayCells = SeriesOf(this, 'grid', 7).map((cell, i) => ({
      day: i + 1,
      cell,
      name: names[i],
      glow: this._AddCopy(this.imgAwardA, cell, -1),
      frame: this._AddCopy(this.gridCheck, cell, 1),
      claimedStamp: this._AddCopy(this.imgGet, cell, 2),
    }));
    for (const template of [this.imgAwardA, this.gridCheck, this.imgGet, this.imgModel]) template.visible = false;
    for (const { day, cell, name } of this._dayCells) {
      name.SetString(RewardsOf(day)[0]?.GetName() ?? '');
      cell.SetTouchEnabled(true);
      cell.OnClick(() => this.ChangeGird(day));
    }
    this._firstRewardX = this.gridItem.x;
    this.btnGet.OnClick(() => Mgr.weal.SendReqGetLandRewardToGameMessage(this._chosenDay));
  }

  private _AddCopy(template: Widget, parent: Widget, z: number): Widget {
    const copy = UIUtil.CloneUI(template)!;
    parent.addChild(copy, z);
    copy.setPosition(template.x, template.y);
    return copy;
  }

  override OnShow(): void {
    super.OnShow();
    Mgr.weal.SendReqGetLandInfoToGameMessage();
    MainButtonLight.ShowLight(this.btnGet);
    this._chosenDay = 0;
    this.Update();
  }

  override OnHide(): void {
    super.OnHide();
    MainButtonLight.HideLight(this.btnGet);
    this._model = null;
  }

  /**
   * Chooses the first day with unclaimed rewards, and the next one after a claim. A claimed day that the player has
   * chosen stays.
   */
  override Update(): void {
    const { landDay, claimedDays } = Mgr.weal;
    for (const { day, name, glow, claimedStamp } of this._dayCells) {
      const isClaimed = claimedDays.includes(day);
      claimedStamp.visible = isClaimed;
      name.visible = !isClaimed;
      glow.visible = day <= landDay && !isClaimed;
    }
    const next = this._dayCells.find(({ day }) => !claimedDays.includes(day))?.day ?? (this._chosenDay || 1);
    const mayChooseNext = !this._chosenDay || (claimedDays.includes(this._chosenDay) && !this._wasClaimed);
    if (mayChooseNext && next !== this._chosenDay) this.ChangeGird(next);
    else this._ShowButton();
  }

  private _ShowButton(): void {
    const { landDay, claimedDays } = Mgr.weal;
    this.btnGet.visible = landDay >= this._chosenDay && !claimedDays.includes(this._chosenDay);
  }

  ChangeGird(day: number): void {
    this._chosenDay = day;
    this._wasClaimed = Mgr.weal.claimedDays.includes(day);
    for (const { day: other, frame } of this._dayCells) frame.visible = other === day;
    this._ShowButton();
    this.imgNum.SetImage(wordImageUrl(String(day)));
    this.imgCue2.SetImage(wordImageUrl(sloganImageByDay[day - 1]));
    this.imgCue.SetImage(wordImageUrl('sqzyb'));
    const rewards = RewardsOf(day);
    this._ShowMainReward(day, rewards[0]);
    this.gridItem.x = this._firstRewardX - ((rewards.length - 1) * (this.gridItem.width + gapPx)) / 2;
    ShowItems(this.gridItem, rewards, gapPx);
    for (const part of [this.imgDay, this.imgCue]) this._SlideIn(part, -slideDistancePx, 0);
    this._SlideIn(this.imgCue2, 0, -risePx);
  }

  private _SlideIn(part: MUIImage, x: number, y: number): void {
    part.stopAllActions();
    part.opacity = 0;
    part.setPosition(part.initX + x, part.initY + y);
    part.runAction(together(moveTo(slideSeconds, part.initX, part.initY), fadeIn(slideSeconds)));
  }

  /** Shows the figure of a disguise, or a large icon of anything else. */
  private _ShowMainReward(day: number, reward: Item | undefined): void {
    const isDisguise = reward?.GetModel()?.q_type === EnumItemType.Fashion;
    const disguiseModel = isDisguise ? disguiseModelByDay[day - 1] : 0;
    this._model?.Dispose();
    this._model = disguiseModel ? ShowFigure(this.imgTj, disguiseModel, 1, [0, modelYPx]) : null;
    this.imgTj.visible = disguiseModel > 0;
    const icon = !disguiseModel && reward && ResUrl.GetItemIconKey(reward.itemModelId);
    this.imgShine.visible = !!icon;
    if (icon) this.imgPrize.SetImage(icon);
    this.imgModel1.x = this.width * (disguiseModel ? 1 / 3 : 1 / 2) - this.imgModel1.width / 2;
  }
}
