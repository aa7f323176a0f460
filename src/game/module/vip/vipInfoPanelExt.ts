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
import { Gifts, Stand } from '#game/utils/parts';
import { OpenFuncUtil } from '#game/ways/openFuncUtil';

const [distance, lineGap] = [101, 10];
const cellDistance = 102;
const [cells, cellsInRow, rowHeight] = [8, 4, 97];
const glide = 0.5;
/** Of a disguise that comes with a level. */
const byVip = 2;

type RankButton = MUICheckBox & { imgVipDengJi: MUIImageLabel; imgDot: MUIImage };

interface Rank {
  row: Q_vip;
  button: RankButton;
}

/** The ranks of guests: what each may, and what it brings once. */
export class VipInfoPanelExt extends VipInfoPanel {
  private _strip!: ScrollView;
  private _arrBtnVip: readonly Rank[] = [];
  /** Where the second row of its gifts begins. */
  private _second!: MUIGrid;
  private readonly _lines: (readonly [dot: MUIImage, words: MUILabel])[] = [];
  private _curVipData: Q_vip | null = null;
  /** Somebody stands here, and his number. */
  private _shown: [body: number, leave: () => void] | null = null;
  /** Since the page was opened it has turned to a rank by itself. */
  private __firstTime = false;
  /** His own rank when it was drawn last, and whether the shown one had its present: only such news turn the page. */
  private _rank = -1;
  private _isWaiting = false;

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
    this._lines.push([this.imgVipDian, this.labVipPowerStr]);
    this._LayStrip();
    this._second = UIUtil.CloneUI(this.grid1)!;
    this.grid1.parent!.addChild(this._second);
    this.grid1.setPosition(this.grid1.initX, rowHeight);
    this._second.setPosition(this.grid1.initX, 0);
    this.btnRecharge.OnClick(() => OpenFuncUtil.OpenRecharge());
    this.btnBug.OnClick(() => this._Claim());
  }

  private _LayStrip(): void {
    const { imgVipBtns, sbtnVip1: first } = this;
    this._strip = new ScrollView(imgVipBtns.width, imgVipBtns.height);
    this._strip.SetDirection(ScrollDirection.Horizontal);
    imgVipBtns.addChild(this._strip);
    const ranks = Q_vip.GetList();
    this._strip.SetInnerSize(first.width + distance * (ranks.length - 1), imgVipBtns.height);
    this._arrBtnVip = ranks.map((row, i) => {
      const button = UIUtil.CloneUI(first) as RankButton;
      this._strip.addChild(button);
      button.setPosition(distance * i, first.y);
      button.imgVipDengJi.SetText(row.q_level);
      button.imgDot.visible = false;
      button.OnClick(() => this.onBtnClicked_Vip(i));
      return { row, button };
    });
    first.visible = false;
  }

  override OnShow(): void {
    super.OnShow();
    if (!this.isKept) {
      this.__firstTime = false;
      this._shown = null;
      this._rank = -1;
    }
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
    const needed = Q_vip.Get(vipLevel + 1)?.q_exp ?? exp;
    this.imgVipGrade.SetText(vipLevel);
    this.labRate.FormatHtmlText(exp, needed);
    this.progRate.setPercent(needed ? Math.min(100, (exp / needed) * 100) : 0);
    for (const { row, button } of this._arrBtnVip) button.imgDot.visible = Mgr.vip.IsWaiting(row.q_level);
    const waiting = this._arrBtnVip.findLastIndex(({ button }) => button.imgDot.visible);
    const isTaken = this._isWaiting && !Mgr.vip.IsWaiting(this._curVipData!.q_level);
    const isNews = this._rank !== vipLevel || isTaken;
    this._rank = vipLevel;
    if (waiting >= 0 && isNews) this.onBtnClicked_Vip(waiting);
    else if (!this.__firstTime) this.onBtnClicked_Vip(Math.min(this._arrBtnVip.length, Math.max(1, vipLevel)) - 1);
    else this.onVipViewChanged(this._curVipData!);
    this.__firstTime = true;
  }

  onBtnClicked_Vip(place: number): void {
    for (const [i, { button }] of this._arrBtnVip.entries())
      button.SetButtonState(i === place ? STATE_CHECK : STATE_UNCHECK);
    this._strip.ScrollToPercent((place * 100) / Math.max(1, this._arrBtnVip.length - 1), glide);
    this.onVipViewChanged(this._arrBtnVip[place].row);
  }

  onVipViewChanged(row: Q_vip): void {
    this._curVipData = row;
    const { q_level: level, q_introduce, q_vip_once_reward } = row;
    this.imgVipGrade1.SetText(level);
    this._Describe((q_introduce ?? '').split('\r'));
    this._ShowGifts(ItemUtil.ParseReward(q_vip_once_reward));
    this._ShowFigure(level);
    const { vipLevel } = Mgr.vip.info;
    const isWaiting = Mgr.vip.IsWaiting(level);
    this._isWaiting = isWaiting;
    this.btnBug.gray = !isWaiting;
    this.btnBug.SetTitleText(isWaiting ? '领取' : level > vipLevel ? 'VIP等级不够' : '已领取');
  }

  private _Describe(texts: readonly string[]): void {
    const { imgVipDian, labVipPowerStr } = this;
    while (this._lines.length < texts.length) {
      const pair = [UIUtil.CloneUI(imgVipDian)!, UIUtil.CloneUI(labVipPowerStr)!] as const;
      for (const part of pair) imgVipDian.parent!.addChild(part);
      this._lines.push(pair);
    }
    let down = 0;
    for (const [i, [dot, words]] of this._lines.entries()) {
      dot.visible = words.visible = i < texts.length;
      if (!dot.visible) continue;
      words.SetString(texts[i]);
      dot.setPosition(imgVipDian.initX, imgVipDian.initY - down);
      words.setPosition(labVipPowerStr.initX, labVipPowerStr.initY - down);
      down += Math.max(words.GetTextHeight(), dot.height) + lineGap;
    }
  }

  private _ShowGifts(gifts: readonly Item[]): void {
    const { grid1: first, _second: second } = this;
    Gifts(first, gifts.slice(0, cellsInRow), cellDistance - first.width);
    Gifts(second, gifts.slice(cellsInRow, cells), cellDistance - first.width);
  }

  /** Whose face the next rank that has one brings. */
  private _ShowFigure(level: number): void {
    const faces = Q_disguise.GetList().filter(({ q_activate_type }) => q_activate_type === byVip);
    const face = faces.find(({ q_activate_need }) => Number(q_activate_need) >= level) ?? faces.at(-1);
    if (!face || this._shown?.[0] === face.q_show) return;
    this._shown?.[1]();
    const model = Stand(this.imgModel, face.q_show, 0.84);
    this._shown = [face.q_show, () => model.Dispose()];
    this.labLook.FormatHtmlText(face.q_activate_need, face.q_name);
  }

  private _Claim(): void {
    const level = this._curVipData?.q_level ?? 1;
    const { vipLevel } = Mgr.vip.info;
    if (!vipLevel) Mgr.tips.ShowNotice('您还不是VIP，请先充值！');
    else if (vipLevel < level) Mgr.tips.ShowNotice('您的VIP等级不足，请先充值！');
    else if (Mgr.vip.IsWaiting(level)) Mgr.vip.SendReqGetVipAwardMessage(level);
  }
}
