import { STATE_CHECK } from '#engine/ui/base/checkBox';
import { MUIPanelModelType, PanelLayer } from '#engine/ui/base/panelEnums';
import { MUITableView, TableCell } from '#engine/ui/base/tableView';
import { Mgr } from '#game/main/mgr';
import { ChooseServerPanel } from '#game/ui/login';
import type { Size } from '#platform/point';
import { GameConfig, type ServerRecord } from '../../../gameConfig';
import { RoleListExt } from './roleListExt';
import { ServerListExt } from './serverListExt';

const ownTab = 1;
const recommendedTab = 2;
const serverRowHeightPx = 102;

interface Tab {
  cardsPerRow: number;
  CardClass: new () => ServerListExt | RoleListExt;
}

const tabs: Record<number, Tab> = {
  [ownTab]: { cardsPerRow: 4, CardClass: RoleListExt },
  [recommendedTab]: { cardsPerRow: 2, CardClass: ServerListExt },
};

/** A row of the list. It keeps the cards of both tabs, so they can be reused. */
class ServerRow extends TableCell {
  readonly cards: Record<number, (ServerListExt | RoleListExt)[]> = { [ownTab]: [], [recommendedTab]: [] };
}

/** The list of servers: all of them, or those on which the account has a role. */
export class ChooseServerPanelExt extends ChooseServerPanel {
  static readonly TYPE = { OWN: ownTab, RECOMMAND: recommendedTab };
  override showLayerType: number = PanelLayer.TOP;
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  override isClosePanel = true;
  selectedType = recommendedTab;
  serverList: ServerRecord[] = [];
  data: ServerRecord[] = [];
  private table!: MUITableView;

  override Init(): void {
    super.Init();
    this.z = 1000;
    this.sbtnTuiJian.SetText('推荐');
    this.sbtnTuiJian.SetButtonState(STATE_CHECK);
    this.sbtnTuiJian.OnClick(() => this.SelectTab(recommendedTab));
    this.sbtnYiyou.OnClick(() => this.SelectTab(ownTab));
    this.btnClose.OnClick(() => Mgr.uiMgr.HidePanel(this));
    this.table = new MUITableView(this.imgTitleBg.width, this.imgTitleBg.height, this);
    this.imgTitleBg.addChild(this.table);
  }

  override OnShow(): void {
    super.OnShow();
    // Before an account has logged in, its roles are unknown.
    this.sbtnYiyou.visible = !!GameConfig.u8login || !!GameConfig.roleData;
  }

  private SelectTab(type: number): void {
    this.selectedType = type;
    this.FilterServerAndReload();
    this.table.ScrollToTop();
  }

  UpdateSever(list?: ServerRecord[]): void {
    if (list) this.serverList = list;
    this.FilterServerAndReload();
  }

  FilterServerAndReload(): void {
    const { serverList } = this;
    this.data =
      this.selectedType === recommendedTab
        ? serverList
        : (GameConfig.roleData ?? []).flatMap(
            ({ serverId }) => serverList.find(({ SERVER_ID }) => String(SERVER_ID) === String(serverId)) ?? [],
          );
    this.table.ReloadData();
  }

  numberOfCellsInTableView(): number {
    return Math.ceil(this.data.length / tabs[this.selectedType].cardsPerRow);
  }

  tableCellSizeForIndex(table: MUITableView): Size {
    return { width: table.width, height: this.selectedType === recommendedTab ? serverRowHeightPx : table.height / 2 };
  }

  tableCellAtIndex(table: MUITableView, index: number): ServerRow {
    const row = (table.DequeueCell() as ServerRow | null) ?? new ServerRow();
    const { cardsPerRow, CardClass } = tabs[this.selectedType];
    for (const type of [ownTab, recommendedTab]) for (const card of row.cards[type]) card.visible = false;
    const cards = row.cards[this.selectedType];
    for (let slot = 0; slot < cardsPerRow; slot++) {
      const server = this.data[index * cardsPerRow + slot];
      if (!server) continue;
      if (!cards[slot]) {
        const card = new CardClass();
        card.LoadPanel(() => card.Init());
        card.x = (slot * table.width) / cardsPerRow;
        row.addChild(card);
        cards[slot] = card;
      }
      cards[slot].visible = true;
      cards[slot].SetData(server);
    }
    return row;
  }
}
