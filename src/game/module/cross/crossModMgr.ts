export class CrossModMgr {
  /** The connection to the battle server is gone, whoever closed it. */
  OnCrossClose(): void {}
}
