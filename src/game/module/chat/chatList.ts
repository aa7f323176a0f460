import { MUITableView, type TableCell, type TableSource } from '#engine/ui/base/tableView';
import { touches } from '#platform/touch';
import { Bubble, HeightOf, IsOwn } from './bubble';
import type { ChatLine } from './chatLine';

const gap = 12;
/** Who is that near to the end reads along. */
const nearEnd = 40;

/** What has been said, however much: there are bubbles only for what is in view. */
export class ChatList extends MUITableView implements TableSource {
  private _lines: readonly ChatLine[] = [];

  constructor(
    width: number,
    height: number,
    private readonly _isPrivate = false,
  ) {
    super(width, height);
    this.SetSource(this);
  }

  get isAtEnd(): boolean {
    return this.GetScrolled().y + this.height >= this.GetInnerSize().height - nearEnd;
  }

  /** Begins at the newest line. */
  Begin(lines: readonly ChatLine[]): void {
    this._lines = [...lines];
    this.ReloadData();
    this.ScrollToBottom();
  }

  /** The same talk has gone on. Who reads what was said before isn't disturbed, unless he speaks himself. */
  GoOn(lines: readonly ChatLine[], isLocked = false): void {
    const { _lines: before } = this;
    const own = lines.findLast(IsOwn);
    const isFollowed = !isLocked && (this.isAtEnd || (own !== undefined && !before.includes(own)));
    const { x, y } = this.GetScrolled();
    const gone = before.slice(0, Math.max(0, before.indexOf(lines[0])));
    const still = y - gone.reduce((sum, line) => sum + this._HeightOf(line), 0);
    this._lines = [...lines];
    this.ReloadData();
    if (isFollowed) this.ScrollToBottom();
    else this.StayAt(x, still);
    // Another's words have moved to where he was about to tap.
    if (this.GetScrolled().y !== still) touches.changes(this);
  }

  private _HeightOf(line: ChatLine): number {
    return HeightOf(line, this.width, this._isPrivate) + gap;
  }

  numberOfCellsInTableView = (): number => this._lines.length;

  tableCellSizeForIndex = (_: MUITableView, index: number) => ({
    width: this.width,
    height: this._HeightOf(this._lines[index]),
  });

  tableCellAtIndex(_: MUITableView, index: number): TableCell {
    const cell = this.DequeueRow(Bubble);
    cell.row.Show(this._lines[index], this.width, this._isPrivate);
    cell.row.setPosition(0, gap);
    return cell;
  }
}
