import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { Mgr } from '#game/main/mgr';
import { EquipGet } from '#game/ui/player';
import { GridUtil } from '#game/utils/gridUtil';
import { ItemUtil } from '#game/utils/itemUtil';

/** Model of the gear that the window shows. */
const shownGearModel = 520001;

/** Recommends the treasure hunt as a source of better gear, and opens it. */
export class EquipGetExt extends EquipGet {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  override isClosePanel = true;

  override Init(): void {
    super.Init();
    GridUtil.ShowItem(this.gridItem, ItemUtil.ItemIdToItem(shownGearModel), { opensDetails: false });
    this.btnClose1.OnClick(() => Mgr.uiMgr.HidePanelByType('EquipGetExt'));
    this.btnIcon.OnClick(() => {
      Mgr.uiMgr.ShowPanelByType('XunBaoPanelExt');
      for (const name of ['EquipGetExt', 'PlayerPanelExt', 'GuildPanelExt']) Mgr.uiMgr.HidePanelByType(name);
    });
  }
}
