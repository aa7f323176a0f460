import { Mgr } from '#game/main/mgr';
import type { ResStartArenaMessage } from '#game/module/arena/arenaMessages';
import { FubenDefeatedExt } from './fubenDefeatedExt';

/** The defeat in an arena duel. */
export class ArenaDefeatedExt extends FubenDefeatedExt {
  callback: (() => void) | null = null;

  protected override readonly _leaveAfterSeconds = 5;

  SetData(_message: ResStartArenaMessage, callback: () => void): void {
    this.callback = callback;
  }

  /** Does nothing: the server runs the duel, so auto-fight on the map continues. */
  protected override _SetAutoFight(): void {}

  override OnZoneOut(): void {
    this.callback?.();
    Mgr.uiMgr.HidePanel(this);
  }
}
