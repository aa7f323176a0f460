import type { ResShortCutInfoMessage, ShortCutBarInfo } from './shortcutbarMessages';

/** Keeps what the server has placed on the bars; the skill bar itself goes by the player's job. */
export class ShortcutbarModMgr {
  shortList: readonly ShortCutBarInfo[] = [];

  RecvResShortCutInfoMessage({ shortCutBarList }: ResShortCutInfoMessage): void {
    this.shortList = shortCutBarList;
  }
}
