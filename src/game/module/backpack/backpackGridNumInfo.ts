import { GlobalParse } from '#game/data/globalParse';

const maxCellsRowId = 18;
const defaultMaxCells = 100;

/** How many cells the bag has, and how many of them are open. */
export class BackpackGridNumInfo {
  readonly GRID_LINE_NUM = 5;
  MAX_GRID_NUM = defaultMaxCells;
  /** The number of the cell that opens next, from 1; 0 when all are open. */
  private _opening = 60;
  private _lockNum = 6;

  constructor() {
    GlobalParse.Bind(maxCellsRowId, ({ q_int_value }) => this.SetMaxConfig(q_int_value));
  }

  SetMaxConfig(value: number): void {
    this.MAX_GRID_NUM = value || defaultMaxCells;
  }

  SetOpening(value: number): void {
    const areAllOpen = value > this.MAX_GRID_NUM;
    this._opening = areAllOpen ? 0 : value;
    this._lockNum = areAllOpen ? 0 : this.MAX_GRID_NUM - value;
  }

  GetOpening(): number {
    return this._opening;
  }

  GetOpendNum(): number {
    return this._opening ? this._opening - 1 : this.MAX_GRID_NUM;
  }

  /** Returns how many cells are locked, without the one that opens next. */
  GetLockNum(): number {
    return this._lockNum;
  }
}
