import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { Mgr } from '#game/main/mgr';
import { XingYunZhuanPanPanel } from '#game/ui/xingyunzhuanpan';
import { AddPart } from '#game/utils/parts';
import { JiFenDuiHuanMainExt } from './jiFenDuiHuanMainExt';

/** Window with the point rewards and the exchange shop of the wheel. */
export class JiFenShangChengMainExt extends XingYunZhuanPanPanel {
  override modelPanelType: number = MUIPanelModelType.BLUR;
  page: JiFenDuiHuanMainExt | null = null;

  override Init(): void {
    super.Init();
    this.imgTitle1.visible = false;
    this.btnClose.OnClick(() => {
      Mgr.uiMgr.HidePanel(this);
      const { xingYunPanel: wheel } = Mgr.luckydraw;
      if (wheel?._data) wheel.luckyDrawPanel?.SetData(wheel._data);
    });
  }

  ShowDetail(): void {
    if (!this.page) {
      this.page = AddPart(this.imgContent, JiFenDuiHuanMainExt, 0, 20);
      this.parts.push(this.page);
      this.page.Shown();
    }
    const info = Mgr.luckydraw.xingYunPanel?._data;
    if (info) this.page.SetData(info);
  }
}
