import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { loadReleasable, UIRes } from '#engine/ui/base/uiRes';
import { TimerUtil } from '#engine/utils/timerUtil';
import { FloatExperience } from '#game/base/effect/experienceGain';
import { Mgr } from '#game/main/mgr';
import type { SimpleItemInfo } from '#game/module/backpack/backpackMessages';
import { RewardRow } from '#game/module/zone/rewardRow';
import { AwardZhanshi } from '#game/ui/tips';
import { ItemTexts } from '#game/utils/itemTexts';
import { TextUtil } from '#game/utils/textUtil';
import { ease, fadeIn, forever, rateOut, rotateBy, scaleTo, together } from '#platform/action';

const autoCloseSeconds = 6;
const lightDegreesPerSecond = 24;
/** Space for the experience at the right edge: ten digits fit into it. */
const experienceWidthPx = 90;
/** The experience that each experience pack gives, by item model. */
const experienceByPack = new Map([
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

/** A reward, with the field names of the messages or of the tables. */
interface Reward {
  itemModelId?: number;
  mod?: number;
  num?: number;
  bind?: number;
}

/** Window with the rewards that the player has received. It closes with a tap, or by itself after some seconds. */
export class AwardZhanshiExt extends AwardZhanshi {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  override isClosePanel = true;
  private _rewardRow!: RewardRow;
  private _time = 0;
  private _timerId = 0;

  override Init(): void {
    super.Init();
    UIRes.LoadOtherRes('other/danrenfuben', loadReleasable);
    this._rewardRow = new RewardRow(this.gridItem);
    const { imgLight: light } = this;
    light.setAnchor(0.5, 0.5);
    light.setPosition(light.x + light.width / 2, light.y + light.height / 2);
    this.OnClick(() => this._HideRewards());
    this.btnConfirm.OnClick(() => this._HideRewards());
  }

  private _HideRewards(): void {
    Mgr.uiMgr.HidePanel(this);
  }

  override OnShow(): void {
    super.OnShow();
    this.imgLight.runAction(forever(rotateBy(lightDegreesPerSecond, 360)));
    this.labCue.setScale(1.6);
    this.labCue.opacity = 0;
    this.labCue.runAction(together(fadeIn(0.15), ease(scaleTo(0.25, 1), rateOut(3))));
  }

  override OnHide(): void {
    super.OnHide();
    this.imgLight.stopAllActions();
    this._StopCountdown();
  }

  /** Shows what `count` gift packs of this model contained. */
  SetData(items: readonly SimpleItemInfo[], giftModelId: number, count: number): void {
    const name = TextUtil.AddColor(ItemTexts.GetItemName(giftModelId), '2ed515');
    this._ShowRewards('开启礼包', `获得${name}物品`, items, true);
    const experience = this.GetExp(giftModelId);
    if (experience) FloatExperience(this, this.width - experienceWidthPx, 150, experience * count);
  }

  GetExp(model: number): number | undefined {
    return experienceByPack.get(model);
  }

  UpdateWithItemDisplay(entry: {
    type?: number;
    title?: string | null;
    content?: string | null;
    items?: Reward[];
  }): void {
    const { type = 0, title, content, items = [] } = entry;
    this._ShowRewards(title || '标题', content || '内容', items, type === 0);
  }

  private _ShowRewards(title: string, content: string, items: readonly Reward[], closesItself: boolean): void {
    this.labCue.SetString(title);
    this.labCue1.SetHtmlText(content);
    this._rewardRow.Show(
      items.map(({ itemModelId, mod, num, bind }) => ({
        itemModelId: itemModelId || mod || 0,
        itemNum: num,
        itemBind: bind,
      })),
      0.15,
    );
    this.btnConfirm.visible = !closesItself;
    this.labCue2.visible = this.labCue21.visible = closesItself;
    this._StopCountdown();
    if (!closesItself) return;
    this._time = autoCloseSeconds;
    this._ShowCountdown();
    this._timerId = TimerUtil.TimeUpdate(this._UpdateCountdown, this, 1);
  }

  private _UpdateCountdown(): void {
    // The countdown waits while the loading screen covers the window.
    if (Mgr.uiMgr.IsPanelShowByName('DengLuPanelExt')) return;
    this._time--;
    if (this._time > 0) this._ShowCountdown();
    else this._HideRewards();
  }

  private _ShowCountdown(): void {
    this.labCue2.FormatHtmlText(this._time);
  }

  private _StopCountdown(): void {
    TimerUtil.ClearTimeUpdate(this._timerId);
    this._timerId = 0;
  }
}
