import { Mgr } from '#game/main/mgr';
import type { ResStartArenaMessage } from '#game/module/arena/arenaMessages';
import { FubenDefeatedExt } from './fubenDefeatedExt';

/** The defeat in an arena duel. */
export class ArenaDefeatedExt extends FubenDefeatedExt {
  callback: (() => void) | null = null;

  protected override readonly _leaveAfterSeconds = 5;

  /** The button only closes the window; the player's quests continue. */
  override Init(): void {
    super.Init();
    this.btnOut.OnClick(() => this.OnZoneOut());
  }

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
