import type { Point } from '#platform/point';

export class ChatModMgr {
  isChatPanelOpen = false;
  /** The bottom bar's strip of words, while that bar is there. */
  chatArea: { containsWorldPoint(x: number, y: number): boolean } | null = null;

  IsInChatArea({ x, y }: Point): boolean {
    return this.chatArea?.containsWorldPoint(x, y) ?? false;
  }
}
