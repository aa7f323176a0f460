import { MUITableView, type TableCell, type TableSource } from '#engine/ui/base/tableView';
import { touches } from '#platform/touch';
import { Bubble, IsOwnLine, LineHeightOf } from './bubble';
import type { ChatLine } from './chatLine';

const gapPx = 12;
/** If the list is scrolled to within so many pixels of its end, it follows new lines. */
const nearEndPx = 40;

/** The list of chat lines. Only visible ones have a bubble. */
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
    return this.GetScrollOffset().y + this.height >= this.GetInnerSize().height - nearEndPx;
  }

  /** Shows lines from the newest one. */
  ShowLines(lines: readonly ChatLine[]): void {
    this._lines = [...lines];
    this.ReloadData();
    this.ScrollToBottom();
  }

  /** Updates the lines. The list scrolls to the end only if the player was near it, or has written the newest line. */
  UpdateLines(lines: readonly ChatLine[], isLocked = false): void {
    const { _lines: previousLines } = this;
    const newestOwnLine = lines.findLast(IsOwnLine);
    const scrollsToEnd =
      !isLocked && (this.isAtEnd || (newestOwnLine !== undefined && !previousLines.includes(newestOwnLine)));
    const { x, y } = this.GetScrollOffset();
    const removedLines = previousLines.slice(0, Math.max(0, previousLines.indexOf(lines[0])));
    const unmovedY = y - removedLines.reduce((sum, line) => sum + this._HeightOf(line), 0);
    this._lines = [...lines];
    this.ReloadData();
    if (scrollsToEnd) this.ScrollToBottom();
    else this.ShiftTo(x, unmovedY);
    // Lines have moved below a finger that was about to tap.
    if (this.GetScrollOffset().y !== unmovedY) touches.markChanged(this);
  }

  private _HeightOf(line: ChatLine): number {
    return LineHeightOf(line, this.width, this._isPrivate) + gapPx;
  }

  numberOfCellsInTableView = (): number => this._lines.length;

  tableCellSizeForIndex = (_: MUITableView, index: number) => ({
    width: this.width,
    height: this._HeightOf(this._lines[index]),
  });

  tableCellAtIndex(_: MUITableView, index: number): TableCell {
    const cell = this.DequeueRow(Bubble);
    cell.row.Show(this._lines[index], this.width, this._isPrivate);
    cell.row.setPosition(0, gapPx);
    return cell;
  }
}
