import { Mgr } from '#game/main/mgr';
import type { ResStartArenaMessage } from '#game/module/arena/arenaMessages';
import { FubenDefeatedExt } from './fubenDefeatedExt';

/** A duel lost: there is always another. */
export class ArenaDefeatedExt extends FubenDefeatedExt {
  callback: (() => void) | null = null;

  protected override readonly _patience = 5;

  /** On the map he goes on with what he is about. */
  override Init(): void {
    super.Init();
    this.btnOut.OnClick(() => this.OnZoneOut());
  }

  SetData(_message: ResStartArenaMessage, callback: () => void): void {
    this.callback = callback;
  }

  /** It was fought for him: there is nothing to stop, nor to go on with. */
  protected override _Fight(): void {}

  /** Whoever is near him on the map had no part in it. */
  protected override _HasMetLeader(): boolean {
    return false;
  }

  override OnZoneOut(): void {
    this.callback?.();
    Mgr.uiMgr.HidePanel(this);
  }
}
