import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { GlobalParse } from '#game/data/globalParse';
import { Mgr } from '#game/main/mgr';
import { GonggaoMain } from '#game/ui/tips';

/** The day, and what is new since. */
const newsRow = 1900;

/** The board at the market: what has changed in the world. */
export class GonggaoMainExt extends GonggaoMain {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  override isClosePanel = true;

  override Init(): void {
    super.Init();
    this.btnYep.OnClick(() => Mgr.uiMgr.HidePanel(this));
    const [day, ...news] = (GlobalParse.GetString(newsRow) ?? '').split('|');
    this.labCue.FormatHtmlText(day);
    this.labCue1.SetLeading(14);
    this.labCue1.SetHtmlText(news.join('<br>'));
    this.scrText.FitContent();
  }
}
