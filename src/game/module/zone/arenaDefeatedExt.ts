import { Mgr } from '#game/main/mgr';
import type { ResStartArenaMessage } from '#game/module/arena/arenaMessages';
import { FubenDefeatedExt } from './fubenDefeatedExt';

/** A lost duel of the arena. */
export class ArenaDefeatedExt extends FubenDefeatedExt {
  callback: (() => void) | null = null;

  protected override readonly _leaveAfterSeconds = 5;

  /** The button only closes the window: the player's quests go on. */
  override Init(): void {
    super.Init();
    this.btnOut.OnClick(() => this.OnZoneOut());
  }

  SetData(_message: ResStartArenaMessage, callback: () => void): void {
    this.callback = callback;
  }

  /** The server fights the duel, so auto-fight goes on. */
  protected override _Fight(): void {}

  /** Monsters on the map had no part in it. */
  protected override _HasMetLeader(): boolean {
    return false;
  }

  override OnZoneOut(): void {
    this.callback?.();
    Mgr.uiMgr.HidePanel(this);
  }
}
