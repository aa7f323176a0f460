import { ScrollView } from '#engine/ui/base/scrollView';
import { Q_global } from '#game/data/bean/global';
import { Mgr } from '#game/main/mgr';
import { LixianExpMain } from '#game/ui/fulidating';
import { ParseUtil } from '#game/utils/parseUtil';
import { ShowRows } from '#game/utils/parts';
import { LixianExpFrameExt } from './lixianExpFrameExt';

const ratesGlobalId = 110;
/** From this VIP level on, the list is scrolled to its second row. */
const secondRowMinVip = 6;

/** Welfare page (离线经验): claims offline experience, at a rate that depends on the VIP level. */
export class LixianExpMainExt extends LixianExpMain {
  private _list!: ScrollView;
  /** True from the page's opening until its rows are there. */
  private _mustScroll = false;

  override Init(): void {
    super.Init();
    this._list = new ScrollView(this.imgBg.width, this.imgBg.height);
    this.imgBg.addChild(this._list);
  }

  override OnShow(): void {
    super.OnShow();
    Mgr.offlineres.SendReqOpenOfflineAwardPanelMessage();
    this._mustScroll = true;
    this.Update();
  }

  override Update(): void {
    const { offlineAward } = Mgr.offlineres;
    if (!offlineAward) return;
    const { totalTime, exp } = offlineAward;
    const [hours, minutes] = [Math.floor(totalTime / 3600), Math.floor(totalTime / 60) % 60];
    this.labTime.FormatHtmlText(`${hours}小时${minutes}分${totalTime % 60}秒`);
    const list = ParseUtil.ReadList<[vip: number, rate: number]>(Q_global.Get(ratesGlobalId)?.q_string_value);
    const [first] = ShowRows(this._list, LixianExpFrameExt, list, (row, [vip, rate]) =>
      row.SetData(exp, vip, rate, totalTime),
    );
    const isAtSecondRow = Mgr.player.mainPlayer.VIP >= secondRowMinVip;
    if (this._mustScroll) this._list.ScrollTo(0, isAtSecondRow ? (first?.height ?? 0) : 0);
    this._mustScroll = false;
  }
}
