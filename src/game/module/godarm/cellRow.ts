import type { MUIGrid } from '#engine/ui/base/grid';
import type { MUILabel } from '#engine/ui/base/label';
import type { Widget } from '#engine/ui/base/widget';
import { UIUtil } from '#engine/utils/uiUtil';

function CopyOf<Part extends Widget>(part: Part): Part {
  const copy = UIUtil.CloneUI(part)!;
  part.parent!.addChild(copy);
  return copy;
}

/**
 * A centred row of cells, each with a label below. For more entries than the layout has cells, it gets copies, and all
 * of them move together.
 */
export class CellRow {
  private readonly _pitchPx: number;
  private readonly _middleX: number;
  private readonly _widthPx: number;

  /** Entries that are closer than `entryWidthPx` are drawn smaller. */
  constructor(
    readonly cells: MUIGrid[],
    readonly labels: MUILabel[],
    private readonly _entryWidthPx: number,
  ) {
    const [first, last] = [cells[0], cells.at(-1)!];
    this._pitchPx = cells[1].x - first.x;
    this._middleX = (first.x + last.x + last.width) / 2;
    this._widthPx = cells.length * this._pitchPx;
  }

  /** Shows one cell for each entry. `fillCell` fills it. */
  Show<Entry>(
    entries: readonly Entry[],
    fillCell: (cell: MUIGrid, label: MUILabel, entry: Entry, index: number) => void,
  ): void {
    const { cells, labels } = this;
    while (cells.length < entries.length) {
      cells.push(CopyOf(cells[0]));
      labels.push(CopyOf(labels[0]));
    }
    const pitchPx = Math.min(this._pitchPx, this._widthPx / entries.length);
    const scale = Math.min(1, pitchPx / this._entryWidthPx);
    for (const [i, cell] of cells.entries()) {
      const label = labels[i];
      cell.visible = label.visible = i < entries.length;
      if (!cell.visible) continue;
      const middleX = this._middleX + (i - (entries.length - 1) / 2) * pitchPx;
      for (const part of [cell, label]) {
        part.setScale(scale);
        part.x = middleX - (part.width * scale) / 2;
      }
      fillCell(cell, label, entries[i], i);
    }
  }
}
