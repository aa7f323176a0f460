import type { ResShortCutInfoMessage, ShortCutBarInfo } from './shortcutbarMessages';

/**
 * Stores the bar slots that the server sends. The skill bar doesn't use them: its skills follow from the player's job.
 */
export class ShortcutbarModMgr {
  shortList: readonly ShortCutBarInfo[] = [];

  RecvResShortCutInfoMessage({ shortCutBarList }: ResShortCutInfoMessage): void {
    this.shortList = shortCutBarList;
  }
}
