import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { GlobalParse } from '#game/data/globalParse';
import { Mgr } from '#game/main/mgr';
import { GonggaoMain } from '#game/ui/tips';

/** Id in `Q_global` of the announcement: the date, then what is new, separated by `|`. */
const announcementGlobalId = 1900;

/** The announcement window (公告): what has changed in the game. */
export class GonggaoMainExt extends GonggaoMain {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  override isClosePanel = true;

  override Init(): void {
    super.Init();
    this.btnYep.OnClick(() => Mgr.uiMgr.HidePanel(this));
    const [dateText, ...paragraphs] = (GlobalParse.GetString(announcementGlobalId) ?? '').split('|');
    this.labCue.FormatHtmlText(dateText);
    this.labCue1.SetLeading(14);
    this.labCue1.SetHtmlText(paragraphs.join('<br>'));
    this.scrText.FitContent();
  }
}
