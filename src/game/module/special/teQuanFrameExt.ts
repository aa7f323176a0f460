import type { Q_special } from '#game/data/bean/vip';
import { Mgr } from '#game/main/mgr';
import { TipsEnum } from '#game/module/tips/tipsEnum';
import { TeQuanFrame } from '#game/ui/tequan';
import { ItemUtil } from '#game/utils/itemUtil';
import { ShowItems } from '#game/utils/parts';
import { TextUtil } from '#game/utils/textUtil';
import { TimeUtil } from '#game/utils/timeUtil';
import { YuanOf } from '#game/ways/rechargeRules';
import { SpecialReceiveType } from './specialModMgr';

/** The product number of a card is this number + its id. */
const productNumberBase = 100;
const imageFolder = 'other/zhizuntequan';
/** By card id, the image names of its title and of its effect. */
const titleImagesByCard: Readonly<Record<number, readonly [name: string, effect: string]>> = {
  1: ['zttq', 'jyjc'],
  2: ['bjtq', 'shjm'],
  3: ['hjtq', 'shjc'],
};

export function ConfirmPurchase(productNumber: number, yuan: number, name = ''): void {
  const question = TextUtil.FormatStr(`是否花费{1}元购买${name}`, [yuan]);
  Mgr.tips.alert.Show(question, TipsEnum.BUTTON_SURE_AND_FALSE, {
    _onFunc: () => Mgr.recharge.Recharge(productNumber),
  });
}

/** Formats the remaining time, such as 3天 5:7:9. */
function FormatTimeLeft(seconds: number): string {
  const [days, ...rest] = TimeUtil.SecondToDHMS4(seconds);
  return `${days}天 ${rest.join(':')}`;
}

/** One privilege card: its attributes, its price, and its daily reward once it is bought. */
export class TeQuanFrameExt extends TeQuanFrame {
  private _card!: Q_special;
  private _shownExpirySeconds = 0;

  override Init(): void {
    super.Init();
    const buy = () => {
      const { q_id, q_value, q_name } = this._card;
      ConfirmPurchase(productNumberBase + q_id, YuanOf(Number(q_value)), q_name ?? '');
    };
    this.btnCue.OnClick(buy);
    this.btnXufei.OnClick(buy);
    this.btnGet.OnClick(() => Mgr.special.SendReqGetSpecialAwardToGameMessage(this._card.q_id));
  }

  SetData(card: Q_special): void {
    const { q_id: type, q_name, q_value, q_attribute, q_gift } = card;
    if (card !== this._card) {
      this._card = card;
      const [name, effect] = titleImagesByCard[type] ?? ['', ''];
      this.imgBg1.SetImage(`${imageFolder}/image/di${type}.png`);
      this.imgCue.SetImage(name && `${imageFolder}/word/${name}.png`);
      this.imgCue1.SetImage(effect && `${imageFolder}/word/${effect}.png`);
      this.imglabNum.SetText(YuanOf(Number(q_value)));
      this.btnCue.SetTitleText(`成为${q_name ?? ''}`);
      this.labZhanli.FormatHtmlText(Math.floor(Mgr.fightpower.GetFightPower(q_attribute)));
      ShowItems(this.gridAward, ItemUtil.ParseReward(q_gift), 0, this.uiWidth - this.gridAward.x);
    }
    this._ShowState();
  }

  private _ShowState(): void {
    const { q_id: type } = this._card;
    const state = Mgr.special.StateOf(type);
    const expiry = Mgr.special.ExpirySecondsOf(type);
    this.btnCue.gray = this.btnXufei.gray = Number(this._card.q_value) > Mgr.recharge.creditInGold;
    const isClaimable = state === SpecialReceiveType.CAN_GET;
    // The last reward can still be claimed when the card has expired.
    const isOwned = expiry > 0 || isClaimable;
    for (const part of [this.btnGet, this.btnXufei]) part.visible = isOwned;
    for (const part of [this.labXiaohao, this.imglabNum, this.labRmb, this.btnCue]) part.visible = !isOwned;
    this.labTime.visible = expiry > 0;
    this.btnGet.gray = !isClaimable;
    this.btnGet.SetTitleText(state === SpecialReceiveType.IS_GET ? '已领取' : '领取');
    if (expiry && expiry !== this._shownExpirySeconds)
      this.labTime.CountTo(expiry, {
        format: (left) => this.labTime.GetFilledText(FormatTimeLeft(left)),
        done: () => Mgr.special.SendReqSpecialDataInfoToGameMessage(),
      });
    this._shownExpirySeconds = expiry;
  }
}
