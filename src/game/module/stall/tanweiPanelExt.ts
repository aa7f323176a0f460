import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { TabPages } from '#engine/ui/base/tabPages';
import { TanweiPanel } from '#game/ui/stall';
import { ItemUtil } from '#game/utils/itemUtil';
import type { ShangjiaMainExt } from './shangjiaMainExt';
import type { ShichangMainExt } from './shichangMainExt';
import type { TanweiJiluMainExt } from './tanweiJiluMainExt';

const pages = { market: 0, own: 1, log: 2 } as const;
const { market, own, log } = pages;
const grounds = ['market', 'market', 'ledger'];

/** The way into the market; it opens where one buys. */
export class TanweiPanelExt extends TanweiPanel {
  override modelPanelType: number = MUIPanelModelType.BLUR;
  private _pages!: TabPages;

  override Init(): void {
    super.Init();
    this._pages = new TabPages(
      this.imgBg1,
      [
        [market, this.btnShichang, 'ShichangMainExt'],
        [own, this.btnWuping, 'ShangjiaMainExt'],
        [log, this.btnJilu, 'TanweiJiluMainExt'],
      ],
      { beforeShow: (key) => this.imgGround.SetImage(`other/ground-${grounds[key]}/ground.png`) },
    );
  }

  override OnShow(): void {
    super.OnShow();
    this.Turn('market');
  }

  Turn(page: keyof typeof pages): void {
    this._pages.Show(pages[page]);
  }

  /** One searches at the market's head: what is announced runs under the purse. */
  get marqueePlace() {
    return this._pages.current === market ? { x: 1008, y: 92, width: 316 } : null;
  }

  /** Straight to whoever sells it. */
  Find(model: number): void {
    this.Turn('market');
    this.findPanel!.Find(ItemUtil.GetItemName(model));
  }

  get findPanel(): ShichangMainExt | undefined {
    return this._pages?.Get(market);
  }

  get myStallPanel(): ShangjiaMainExt | undefined {
    return this._pages?.Get(own);
  }

  get logPanel(): TanweiJiluMainExt | undefined {
    return this._pages?.Get(log);
  }
}
