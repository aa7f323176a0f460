export class PlugsetModMgr {
  /** Bits of who is hidden, and of how much is drawn. */
  private readonly _sysSet = { shield: 0, performance: 2 };

  GetSysSetInfo(): { shield: number; performance: number } {
    return this._sysSet;
  }
}
