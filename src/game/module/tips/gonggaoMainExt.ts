import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { Q_vip } from '#game/data/bean/vip';
import { Mgr } from '#game/main/mgr';
import { GonggaoMain } from '#game/ui/tips';

const versionDate = '2017.6.20';
/** The VIP level whose description the board shows. */
const describedVipLevel = 8;

/** The notice board (公告). */
export class GonggaoMainExt extends GonggaoMain {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  override isClosePanel = true;

  override Init(): void {
    super.Init();
    this.btnYep.OnClick(() => Mgr.uiMgr.HidePanel(this));
    this.labCue.FormatHtmlText(versionDate);
    this.labCue1.SetLeading(14);
    this.labCue1.SetHtmlText(Q_vip.Get(describedVipLevel)?.q_introduce ?? '');
    this.scrText.FitContent();
  }
}
