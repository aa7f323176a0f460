import { ShenZhuangPanel } from '#game/ui/divine';
import { functionIds as ids } from '#game/ways/functionIds';
import { DuanzaoPanelExt } from './duanzaoPanelExt';
import { divineTabs, type ForgeTab, DuanzaoTypeEnum as pages } from './forgePages';

/** The page that each function id opens. The player's gear and the book boy's share the pages. */
const pageByFunction: Readonly<Record<number, number>> = {
  [ids.SPECIAL_SZ_DAZAO]: pages.EQUIP_GORGE,
  [ids.SPECIAL_SZS_DAZAO]: pages.EQUIP_GORGE,
  [ids.SPECIAL_SZ_UPGRADE]: pages.EQUIP_UPGRADE,
  [ids.SPECIAL_SZS_UPGRADE]: pages.EQUIP_UPGRADE,
  [ids.SPECIAL_SZ_FENJIE]: pages.EQUIP_DECOMPOSE,
  [ids.SPECIAL_SZS_FENJIE]: pages.EQUIP_DECOMPOSE,
};

/** The divine gear window (神装): the forge window with another title and other pages. */
export class ShenZhuangPanelExt extends DuanzaoPanelExt {
  static override readonly url = ShenZhuangPanel.url;

  override InitTabConfig(): readonly ForgeTab[] {
    return divineTabs;
  }

  OnNewFuncOpenedAndChangePanel(_main?: number, sub = 0): void {
    if (pageByFunction[sub] !== undefined) this.ChangePanel(pageByFunction[sub]);
  }
}
