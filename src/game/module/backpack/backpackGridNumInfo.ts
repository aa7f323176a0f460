import { GlobalParse } from '#game/data/globalParse';

const maxRow = 18;
const defaultMax = 100;

/** How many cells the bag has, and how many of them are open. */
export class BackpackGridNumInfo {
  readonly GRID_LINE_NUM = 5;
  MAX_GRID_NUM = 90;
  /** The cell that opens next; 0 when all are open. */
  private _opening = 60;
  private _lockNum = 6;

  constructor() {
    GlobalParse.Bind(maxRow, ({ q_int_value }) => this.SetMaxConfig(q_int_value));
  }

  SetMaxConfig(value: number): void {
    this.MAX_GRID_NUM = value || defaultMax;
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

  /** The one that opens next isn't among them. */
  GetLockNum(): number {
    return this._lockNum;
  }
}
