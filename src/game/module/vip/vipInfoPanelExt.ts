import { type MUICheckBox, STATE_CHECK, STATE_UNCHECK } from '#engine/ui/base/checkBox';
import type { MUIGrid } from '#engine/ui/base/grid';
import type { MUIImage } from '#engine/ui/base/image';
import type { MUIImageLabel } from '#engine/ui/base/imageLabel';
import type { MUILabel } from '#engine/ui/base/label';
import { ScrollDirection, ScrollView } from '#engine/ui/base/scrollView';
import { UIUtil } from '#engine/utils/uiUtil';
import { Q_disguise } from '#game/data/bean/disguise';
import { Q_vip } from '#game/data/bean/vip';
import type { Item } from '#game/data/item';
import { Mgr } from '#game/main/mgr';
import { VipInfoPanel } from '#game/ui/vip';
import { ItemUtil } from '#game/utils/itemUtil';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import { ShowFigure, ShowItems } from '#game/utils/parts';
import { OpenFuncUtil } from '#game/ways/openFuncUtil';
import type { VipDataInfo } from './vipMessages';

const levelPitchPx = 101;
const lineGapPx = 10;
const titleGapPx = 2;
const cellPitchPx = 102;
const maxRewards = 8;
const rewardsPerRow = 4;
const rowHeightPx = 97;
const scrollSeconds = 0.5;
/** `q_activate_type` of a disguise that comes with a VIP level. */
const vipActivateType = 2;

type LevelButton = MUICheckBox & { imgVipDengJi: MUIImageLabel; imgDot: MUIImage };

interface VipLevel {
  row: Q_vip;
  button: LevelButton;
}

/** VIP page (贵宾): the VIP levels with their privileges and their one-time rewards. */
export class VipInfoPanelExt extends VipInfoPanel {
  private _levelList!: ScrollView;
  private _arrBtnVip: readonly VipLevel[] = [];
  /** First cell of the second row of rewards. */
  private _secondRewardRow!: MUIGrid;
  private readonly _privilegeRows: (readonly [dot: MUIImage, words: MUILabel])[] = [];
  private _curVipData: Q_vip | null = null;
  /** The model that is shown, and the function that removes it. */
  private _shownModel: [body: number, leave: () => void] | null = null;
  /** True once the player has chosen a level, or the page has by data that came after it was opened. */
  private __firstTime = false;
  private _infoAtOpening: VipDataInfo | null = null;
  /**
   * The player's VIP level at the last update, and whether the shown level had a reward. Later, the page only chooses
   * another level when one of them has changed.
   */
  private _lastVipLevel = -1;
  private _hadClaimableReward = false;

  override Init(): void {
    super.Init();
    for (const part of [
      this.labCue,
      this.labCue1,
      this.labCue2,
      this.labCue4,
      this.imgJiaGe,
      this.gridS,
      this.imgVIPDengJi,
      this.img2,
    ])
      part.visible = false;
    this._privilegeRows.push([this.imgVipDian, this.labVipPowerStr]);
    this._CreateLevelButtons();
    this._secondRewardRow = UIUtil.CloneUI(this.grid1)!;
    this.grid1.parent!.addChild(this._secondRewardRow);
    this.grid1.setPosition(this.grid1.initX, rowHeightPx);
    this._secondRewardRow.setPosition(this.grid1.initX, 0);
    this.btnRecharge.OnClick(() => OpenFuncUtil.OpenRecharge());
    this.btnBug.OnClick(() => this._ClaimReward());
  }

  private _CreateLevelButtons(): void {
    const { imgVipBtns, sbtnVip1: first } = this;
    this._levelList = new ScrollView(imgVipBtns.width, imgVipBtns.height);
    this._levelList.SetDirection(ScrollDirection.Horizontal);
    imgVipBtns.addChild(this._levelList);
    const ranks = Q_vip.GetList();
    this._levelList.SetInnerSize(first.width + levelPitchPx * (ranks.length - 1), imgVipBtns.height);
    this._arrBtnVip = ranks.map((row, i) => {
      const button = UIUtil.CloneUI(first) as LevelButton;
      this._levelList.addChild(button);
      button.setPosition(levelPitchPx * i, first.y);
      button.imgVipDengJi.SetText(row.q_level);
      button.imgDot.visible = false;
      button.OnClick(() => {
        this.__firstTime = true;
        this.onBtnClicked_Vip(i);
      });
      return { row, button };
    });
    first.visible = false;
  }

  override OnShow(): void {
    super.OnShow();
    this.__firstTime = false;
    this._infoAtOpening = Mgr.vip.info;
    this._shownModel = null;
    Mgr.vip.SendReqVipDataInfoMessage();
    MainButtonLight.ShowLight(this.btnBug);
    this.Update();
  }

  override OnHide(): void {
    super.OnHide();
    MainButtonLight.HideLight(this.btnBug);
  }

  override Update(): void {
    const { exp, vipLevel } = Mgr.vip.info;
    const neededExp = Q_vip.Get(vipLevel + 1)?.q_exp ?? exp;
    this.imgVipGrade.SetText(vipLevel);
    this.labRate.FormatHtmlText(exp, neededExp);
    this.progRate.setPercent(neededExp ? Math.min(100, (exp / neededExp) * 100) : 0);
    for (const { row, button } of this._arrBtnVip) button.imgDot.visible = Mgr.vip.IsRewardClaimable(row.q_level);
    if (!this._arrBtnVip.length) return;
    const rewardIndex = this._arrBtnVip.findLastIndex(({ button }) => button.imgDot.visible);
    const isClaimed = this._hadClaimableReward && !Mgr.vip.IsRewardClaimable(this._curVipData!.q_level);
    const mayChoose = !this.__firstTime || this._lastVipLevel !== vipLevel || isClaimed;
    this._lastVipLevel = vipLevel;
    if (rewardIndex >= 0 && mayChoose) this.onBtnClicked_Vip(rewardIndex);
    else if (!this.__firstTime) this.onBtnClicked_Vip(Math.min(this._arrBtnVip.length, Math.max(1, vipLevel)) - 1);
    else this.onVipViewChanged(this._curVipData!);
    this.__firstTime ||= Mgr.vip.info !== this._infoAtOpening;
  }

  onBtnClicked_Vip(index: number): void {
    for (const [i, { button }] of this._arrBtnVip.entries())
      button.SetButtonState(i === index ? STATE_CHECK : STATE_UNCHECK);
    this._levelList.ScrollToPercent((index * 100) / Math.max(1, this._arrBtnVip.length - 1), scrollSeconds);
    this.onVipViewChanged(this._arrBtnVip[index].row);
  }

  onVipViewChanged(row: Q_vip): void {
    this._curVipData = row;
    const { q_level: level, q_introduce, q_vip_once_reward } = row;
    const { imgVIP, imgVipGrade1: levelNumber } = this;
    levelNumber.SetText(level);
    this.imgVipPower.x = imgVIP.x + levelNumber.x + levelNumber.width + titleGapPx;
    this._ShowPrivileges((q_introduce ?? '').split('\r'));
    this._ShowRewards(ItemUtil.ParseReward(q_vip_once_reward));
    this._ShowDisguise(level);
    const { vipLevel } = Mgr.vip.info;
    const isClaimable = Mgr.vip.IsRewardClaimable(level);
    this._hadClaimableReward = isClaimable;
    this.btnBug.gray = !isClaimable;
    this.btnBug.SetTitleText(isClaimable ? '领取' : level > vipLevel ? 'VIP等级不够' : '已领取');
  }

  private _ShowPrivileges(texts: readonly string[]): void {
    const { imgVipDian, labVipPowerStr } = this;
    while (this._privilegeRows.length < texts.length) {
      const pair = [UIUtil.CloneUI(imgVipDian)!, UIUtil.CloneUI(labVipPowerStr)!] as const;
      for (const part of pair) imgVipDian.parent!.addChild(part);
      this._privilegeRows.push(pair);
    }
    let offsetY = 0;
    for (const [i, [dot, label]] of this._privilegeRows.entries()) {
      dot.visible = label.visible = i < texts.length;
      if (!dot.visible) continue;
      label.SetString(texts[i]);
      dot.setPosition(imgVipDian.initX, imgVipDian.initY - offsetY);
      label.setPosition(labVipPowerStr.initX, labVipPowerStr.initY - offsetY);
      offsetY += Math.max(label.GetTextHeight(), dot.height) + lineGapPx;
    }
  }

  private _ShowRewards(rewards: readonly Item[]): void {
    const { grid1: first, _secondRewardRow: second } = this;
    ShowItems(first, rewards.slice(0, rewardsPerRow), cellPitchPx - first.width);
    ShowItems(second, rewards.slice(rewardsPerRow, maxRewards), cellPitchPx - first.width);
  }

  /** Shows the disguise that the next suitable VIP level brings. */
  private _ShowDisguise(level: number): void {
    const disguises = Q_disguise.GetList().filter(
      ({ q_activate_type, q_order }) => q_activate_type === vipActivateType && q_order !== -1,
    );
    const disguise = disguises.find(({ q_activate_need }) => Number(q_activate_need) >= level) ?? disguises.at(-1);
    this.labLook.visible = !!disguise;
    if (!disguise || this._shownModel?.[0] === disguise.q_show) return;
    this._shownModel?.[1]();
    const model = ShowFigure(this.imgModel, disguise.q_show, 0.84);
    this._shownModel = [disguise.q_show, () => model.Dispose()];
    this.labLook.FormatHtmlText(disguise.q_activate_need, disguise.q_name);
  }

  private _ClaimReward(): void {
    const level = this._curVipData?.q_level ?? 1;
    const { vipLevel } = Mgr.vip.info;
    if (!vipLevel) Mgr.tips.ShowNotice('您还不是VIP，请先充值！');
    else if (vipLevel < level) Mgr.tips.ShowNotice('您的VIP等级不足，请先充值！');
    else if (Mgr.vip.IsRewardClaimable(level)) Mgr.vip.SendReqGetVipAwardMessage(level);
  }
}
