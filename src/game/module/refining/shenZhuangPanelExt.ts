import { ShenZhuangPanel } from '#game/ui/divine';
import { functionIds as ids } from '#game/ways/functionIds';
import { DuanzaoPanelExt } from './duanzaoPanelExt';
import { divineTabs, type ForgeTab, DuanzaoTypeEnum as pages } from './forgePages';

/** The page of each function, whoever's gear it is for. */
const pageOf: Readonly<Record<number, number>> = {
  [ids.SPECIAL_SZ_DAZAO]: pages.EQUIP_GORGE,
  [ids.SPECIAL_SZS_DAZAO]: pages.EQUIP_GORGE,
  [ids.SPECIAL_SZ_UPGRADE]: pages.EQUIP_UPGRADE,
  [ids.SPECIAL_SZS_UPGRADE]: pages.EQUIP_UPGRADE,
  [ids.SPECIAL_SZ_FENJIE]: pages.EQUIP_DECOMPOSE,
  [ids.SPECIAL_SZS_FENJIE]: pages.EQUIP_DECOMPOSE,
};

/** Divine gear and suits: the same window as the forge's, with a name and pages of its own. */
export class ShenZhuangPanelExt extends DuanzaoPanelExt {
  override sJsonUrl: string | undefined = ShenZhuangPanel.url;

  override InitTabConfig(): readonly ForgeTab[] {
    return divineTabs;
  }

  OnNewFuncOpenedAndChangePanel(_main?: number, sub = 0): void {
    if (pageOf[sub] !== undefined) this.ChangePanel(pageOf[sub]);
  }
}
