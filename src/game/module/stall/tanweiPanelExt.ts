import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { TabPages } from '#engine/ui/base/tabPages';
import { TanweiPanel } from '#game/ui/stall';
import { ItemUtil } from '#game/utils/itemUtil';
import type { ShangjiaMainExt } from './shangjiaMainExt';
import type { ShichangMainExt } from './shichangMainExt';
import type { TanweiJiluMainExt } from './tanweiJiluMainExt';

const pageIndexes = { market: 0, ownListings: 1, log: 2 } as const;
const { market, ownListings, log } = pageIndexes;
const backgroundNames = ['market', 'market', 'ledger'];

/** The market window (摆摊). It opens on the page where players buy. */
export class TanweiPanelExt extends TanweiPanel {
  override modelPanelType: number = MUIPanelModelType.BLUR;
  private _pages!: TabPages;

  override Init(): void {
    super.Init();
    this._pages = new TabPages(
      this.imgBg1,
      [
        [market, this.btnShichang, 'ShichangMainExt'],
        [ownListings, this.btnWuping, 'ShangjiaMainExt'],
        [log, this.btnJilu, 'TanweiJiluMainExt'],
      ],
      { beforeShow: (key) => this.imgGround.SetImage(`other/ground-${backgroundNames[key]}/ground.png`) },
    );
  }

  override OnShow(): void {
    super.OnShow();
    this.ShowPage('market');
  }

  ShowPage(page: keyof typeof pageIndexes): void {
    this._pages.Show(pageIndexes[page]);
  }

  /** Where the marquee runs while the market page is shown: elsewhere it would cover the search field. */
  get marqueeArea() {
    return this._pages.current === market ? { x: 1008, y: 92, width: 316 } : null;
  }

  /** Searches the market for an item. */
  SearchForItem(model: number): void {
    this.ShowPage('market');
    this.findPanel!.SearchByName(ItemUtil.GetItemName(model));
  }

  get findPanel(): ShichangMainExt | undefined {
    return this._pages?.Get(market);
  }

  get myStallPanel(): ShangjiaMainExt | undefined {
    return this._pages?.Get(ownListings);
  }

  get logPanel(): TanweiJiluMainExt | undefined {
    return this._pages?.Get(log);
  }
}
