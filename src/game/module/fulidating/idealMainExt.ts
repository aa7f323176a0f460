import { type MUICheckBox, STATE_CHECK, STATE_UNCHECK } from '#engine/ui/base/checkBox';
import { Q_global } from '#game/data/bean/global';
import { Mgr } from '#game/main/mgr';
import { IdealMain } from '#game/ui/fulidating';
import { ItemUtil } from '#game/utils/itemUtil';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import { ShowFigure, ShowItems } from '#game/utils/parts';

const rewardGlobalId = 1133;
const maxTextLength = 300;

/** Welfare page (意见反馈): sends a rating and a comment on the game, for a reward. */
export class IdealMainExt extends IdealMain {
  selectStar = 0;
  private _stars: readonly MUICheckBox[] = [];

  override Init(): void {
    super.Init();
    this._stars = [this.btnStar, this.btnStar1, this.btnStar2, this.btnStar3, this.btnStar4];
    for (const [i, star] of this._stars.entries()) star.OnClick(() => this._SetStars(i + 1));
    this.editTxt.setPlaceHolder('请输入意见');
    this.editTxt.setMaxLength(maxTextLength);
    this.editTxt.SetMultiline(this.labTxt);
    ShowItems(this.gridAward, ItemUtil.ParseReward(Q_global.Get(rewardGlobalId)?.q_string_value), 10);
    this.btnGo.OnClick(() => this._SendFeedback());
  }

  override OnShow(): void {
    super.OnShow();
    ShowFigure(this.imgModel, 'master');
    MainButtonLight.ShowLight(this.btnGo);
  }

  override OnHide(): void {
    super.OnHide();
    MainButtonLight.HideLight(this.btnGo);
    this._SetStars(0);
    this.editTxt.SetText('');
  }

  private _SetStars(stars: number): void {
    this.selectStar = stars;
    for (const [i, star] of this._stars.entries()) star.SetButtonState(i < stars ? STATE_CHECK : STATE_UNCHECK);
  }

  private _SendFeedback(): void {
    const text = this.editTxt.GetText();
    if (!this.selectStar) Mgr.tips.ShowNotice('请选择满意度');
    else if (text.length > maxTextLength) Mgr.tips.ShowNotice('输入的字数过多');
    else Mgr.weal.SendReqFeedBackToGameMessage(this.selectStar, text);
  }
}
