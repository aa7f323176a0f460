import { EscapeMarkup } from '#engine/common/markup';
import { STATE_CHECK, STATE_UNCHECK } from '#engine/ui/base/checkBox';
import { MUITableView, TableCell } from '#engine/ui/base/tableView';
import { Mgr } from '#game/main/mgr';
import { poolGoldPerDraw } from '#game/module/luckydraw/drawPrices';
import type {
  DrawRecordInfo,
  ResLuckyDrawInfoGameToClientMessage,
  ResShenJiBoxLuckyDrawRecordToClinetMessage,
} from '#game/module/luckydraw/luckydrawMessages';
import { JiLuFrame } from '#game/ui/wulinqingdian';
import { ItemUtil } from '#game/utils/itemUtil';
import { TextUtil } from '#game/utils/textUtil';

const bestTab = 1;
const ownTab = 2;
const allTab = 3;

/** A row of the lucky draw's records: the player and the prize. */
class RecordRow extends TableCell {
  private readonly _redDot = this._page.imgDian.clone();
  private readonly _label = this._page.lab1.clone();

  constructor(private readonly _page: JiLuFrame) {
    super();
    const { img1, imgDian, lab1 } = _page;
    for (const [part, { x, y }] of [
      [this._redDot, imgDian],
      [this._label, lab1],
    ] as const) {
      this.addChild(part);
      part.setPosition(x, y - img1.height / 2);
    }
  }

  SetData({ playerName, briefItemInfo: { itemModelId, num } }: DrawRecordInfo): void {
    const prizeText = `${ItemUtil.GetItemName(itemModelId)}*${num}`;
    const color = ItemUtil.GetPaperColor(itemModelId).replace('0x', '');
    this._label.SetString(`【${EscapeMarkup(playerName)}】获得:  ${TextUtil.AddColor(prizeText, color)}`);
  }
}

/** Promotion page (抽奖记录): the best prizes, the player's own, and those of all players. */
export class JiLuFrameExt extends JiLuFrame {
  private _tab = bestTab;
  private _list!: MUITableView;
  private allInfo: ResLuckyDrawInfoGameToClientMessage | null = null;
  private personInfo: ResShenJiBoxLuckyDrawRecordToClinetMessage | null = null;
  private _records: readonly DrawRecordInfo[] = [];

  override Init(): void {
    super.Init();
    this.img1.visible = false;
    this.labCue11.SetString(
      TextUtil.AddColor(`每次寻宝 ${poolGoldPerDraw} 元宝进入奖池，每次抽奖有概率抽取奖池元宝`, '3a2707'),
    );
    this.imgJiLu1.SetText('个人记录');
    this._list = new MUITableView(this.imgDi.width, this.imgDi.height, this);
    this.imgDi.addChild(this._list);
    for (const [tab, type] of this._tabs)
      tab.OnClick(() => {
        this._tab = type;
        this.RefreshList();
        this._list.ScrollToTop();
      });
  }

  private get _tabs() {
    return [
      [this.imgJiLu, bestTab],
      [this.imgJiLu1, ownTab],
      [this.imgJiLu2, allTab],
    ] as const;
  }

  override OnShow(_list?: unknown): void {
    super.OnShow();
  }

  RefreshList(
    personal: ResShenJiBoxLuckyDrawRecordToClinetMessage | null = null,
    all: ResLuckyDrawInfoGameToClientMessage | null = null,
  ): void {
    this.personInfo = personal ?? this.personInfo;
    this.allInfo = all ?? this.allInfo;
    const { sid } = Mgr.player.mainPlayer;
    const { records = [], RecordBests = [] } = this.allInfo ?? {};
    if (this._tab === bestTab) this._records = RecordBests;
    else if (this._tab === allTab) this._records = records;
    else this._records = this.personInfo?.records ?? records.filter(({ playerId }) => playerId.Equal(sid));
    for (const [tab, type] of this._tabs) tab.SetButtonState(type === this._tab ? STATE_CHECK : STATE_UNCHECK);
    this._list.ReloadData();
  }

  numberOfCellsInTableView = () => this._records.length;
  tableCellSizeForIndex = () => ({ width: this.img1.width, height: this.img1.height / 2 });

  tableCellAtIndex(table: MUITableView, index: number): TableCell {
    const cell = (table.DequeueCell() as RecordRow | null) ?? new RecordRow(this);
    cell.SetData(this._records[index]);
    return cell;
  }
}
