import { Mgr } from '#game/main/mgr';
import { FubenDefeatedExt } from '#game/module/zone/fubenDefeatedExt';
import type { ResStartArenaMessage } from './arenaMessages';

/** A duel lost: there is always another. */
export class ArenaDefeatedExt extends FubenDefeatedExt {
  callback: (() => void) | null = null;

  protected override readonly _patience = 5;
  protected override readonly _endsFight = false;

  SetData(_message: ResStartArenaMessage, callback: () => void): void {
    this.callback = callback;
  }

  override OnZoneOut(): void {
    this.callback?.();
    Mgr.uiMgr.HidePanel(this);
  }
}
