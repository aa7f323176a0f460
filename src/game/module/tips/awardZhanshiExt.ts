import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { loadReleasable, UIRes } from '#engine/ui/base/uiRes';
import { TimerUtil } from '#engine/utils/timerUtil';
import { FloatExperience } from '#game/base/effect/experienceGain';
import { EnumMoney } from '#game/data/attributeIds';
import { Mgr } from '#game/main/mgr';
import type { SimpleItemInfo } from '#game/module/backpack/backpackMessages';
import { RewardRow } from '#game/module/zone/rewardRow';
import { AwardZhanshi } from '#game/ui/tips';
import { ItemTexts } from '#game/utils/itemTexts';
import { TextUtil } from '#game/utils/textUtil';
import { ease, fadeIn, forever, rateOut, rotateBy, scaleTo, together } from '#platform/action';

const patience = 6;
const lightRound = 24;
/** From the right end: ten digits still fit on the screen. */
const gainWidth = 90;
/** What packs of experience hold, by their models. */
const packs = new Map([
  [130, 100_000],
  [131, 500_000],
  [132, 1_000_000],
  [133, 2_000_000],
  [134, 5_000_000],
  [135, 10_000_000],
  [136, 20_000_000],
  [137, 50_000_000],
  [138, 100_000_000],
]);

/** What rewards come as: the bag's records, or the tables'. */
interface Reward {
  itemModelId?: number;
  mod?: number;
  num?: number;
  bind?: number;
}

/** What has been won falls into its row; a tap anywhere, or a little patience, and one plays on. */
export class AwardZhanshiExt extends AwardZhanshi {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  override isClosePanel = true;
  private _row!: RewardRow;
  private _time = 0;
  private _timerId = 0;

  override Init(): void {
    super.Init();
    UIRes.LoadOtherRes('other/danrenfuben', loadReleasable);
    this._row = new RewardRow(this.gridItem);
    const { imgLight: light } = this;
    light.setAnchor(0.5, 0.5);
    light.setPosition(light.x + light.width / 2, light.y + light.height / 2);
    this.OnClick(() => this._Close());
    this.btnConfirm.OnClick(() => this._Close());
  }

  private _Close(): void {
    Mgr.uiMgr.HidePanel(this);
  }

  override OnShow(): void {
    super.OnShow();
    this.imgLight.runAction(forever(rotateBy(lightRound, 360)));
    this.labCue.setScale(1.6);
    this.labCue.opacity = 0;
    this.labCue.runAction(together(fadeIn(0.15), ease(scaleTo(0.25, 1), rateOut(3))));
  }

  override OnHide(): void {
    super.OnHide();
    this.imgLight.stopAllActions();
    this._StopCount();
  }

  /** Out of so many gifts of this model. */
  SetData(items: readonly SimpleItemInfo[], giftModelId: number, count: number): void {
    const name = TextUtil.AddColor(ItemTexts.GetItemName(giftModelId), '2ed515');
    this._Fill('开启礼包', `获得${name}物品`, items, true);
    const experience = this.GetExp(giftModelId);
    // A server may tell itself what was learnt.
    const told = items.find(({ itemModelId }) => itemModelId === EnumMoney.EXP)?.num;
    if (experience) FloatExperience(this, this.width - gainWidth, 150, told ?? experience * count);
  }

  GetExp(model: number): number | undefined {
    return packs.get(model);
  }

  UpdateWithItemDisplay(entry: {
    type?: number;
    title?: string | null;
    content?: string | null;
    items?: Reward[];
  }): void {
    const { type = 0, title, content, items = [] } = entry;
    this._Fill(title || '标题', content || '内容', items, type === 0);
  }

  private _Fill(title: string, content: string, items: readonly Reward[], isPassing: boolean): void {
    this.labCue.SetString(title);
    this.labCue1.SetHtmlText(content);
    this._row.Show(
      items.map(({ itemModelId, mod, num, bind }) => ({
        itemModelId: itemModelId || mod || 0,
        itemNum: num,
        itemBind: bind,
      })),
      0.15,
    );
    this.btnConfirm.visible = !isPassing;
    this.labCue2.visible = this.labCue21.visible = isPassing;
    this._StopCount();
    if (!isPassing) return;
    this._time = patience;
    this._ShowCount();
    this._timerId = TimerUtil.TimeUpdate(this._Count, this, 1);
  }

  private _Count(): void {
    // Nobody reads it behind the picture of a journey.
    if (Mgr.uiMgr.IsPanelShowByName('DengLuPanelExt')) return;
    this._time--;
    if (this._time > 0) this._ShowCount();
    else this._Close();
  }

  private _ShowCount(): void {
    this.labCue2.FormatHtmlText(this._time);
  }

  private _StopCount(): void {
    TimerUtil.ClearTimeUpdate(this._timerId);
    this._timerId = 0;
  }
}
