import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { TabPages } from '#engine/ui/base/tabPages';
import { Mgr } from '#game/main/mgr';
import { BattlePanel } from '#game/ui/zone/danrenfuben';
import { EnumZoneType } from '../enumZoneType';
import type { JingyanfubenMainExt } from './jingyanfubenMainExt';
import type { JinjieFubenMainExt } from './jinjieFubenMainExt';
import type { JuqingFubenMainExt } from './juqingFubenMainExt';
import type { VipFubenMainExt } from './vipFubenMainExt';
import type { WendingJianghuMainExt } from './wendingJianghuMainExt';

const { TYPE_JJ, TYPE_JY, TYPE_JQ, TYPE_WD, TYPE_VIP } = EnumZoneType;

/** The dungeon window, with a page for each of five kinds of solo dungeons. */
export class BattlePanelExt extends BattlePanel {
  override modelPanelType: number = MUIPanelModelType.BLUR;
  private _pages!: TabPages;

  override Init(): void {
    super.Init();
    Mgr.zone.battleZoneBackGroundPanel = this;
    this._pages = new TabPages(
      this.imgBg3,
      [
        [TYPE_JJ, this.btnJinjie, 'JinjieFubenMainExt'],
        [TYPE_JY, this.btnExp, 'JingyanfubenMainExt'],
        [TYPE_JQ, this.btnJuqing, 'JuqingFubenMainExt'],
        [TYPE_WD, this.btnWending, 'WendingJianghuMainExt'],
        [TYPE_VIP, this.btnVip, 'VipFubenMainExt'],
      ],
      { keepsOpenPage: true },
    );
    Mgr.zone.experienceMark.ShowOnDot(this.imgWarn);
    Mgr.zone.storyMark.ShowOnDot(this.imgWarn1);
    Mgr.zone.towerMark.ShowOnDot(this.imgWarn2);
  }

  get curView(): number {
    return this._pages.current ?? 0;
  }

  // The pages; undefined until they have been opened.

  get jinjiePanel(): JinjieFubenMainExt | undefined {
    return this._pages.Get(TYPE_JJ);
  }

  get jingyanfubenPanel(): JingyanfubenMainExt | undefined {
    return this._pages.Get(TYPE_JY);
  }

  get storyPanel(): JuqingFubenMainExt | undefined {
    return this._pages.Get(TYPE_JQ);
  }

  get wendingPanel(): WendingJianghuMainExt | undefined {
    return this._pages.Get(TYPE_WD);
  }

  get vipFubenPanel(): VipFubenMainExt | undefined {
    return this._pages.Get(TYPE_VIP);
  }

  /** Opens the page for a kind of dungeon, and there shows one of them. `refresh` requests the page's data again. */
  ChangeView(kind: number, refresh = false, zoneId?: number): void {
    if (![TYPE_JJ, TYPE_JY, TYPE_JQ, TYPE_WD, TYPE_VIP].includes(kind as never)) return;
    if (refresh) this._pages.ShowAgain(kind);
    else this._pages.Show(kind);
    if (zoneId && kind === TYPE_JQ) this.storyPanel?.ScrollToZone(zoneId);
    if (zoneId && kind === TYPE_JJ) this.jinjiePanel?.ScrollToZone(zoneId);
  }
}
