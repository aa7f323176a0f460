import type { Item } from '#game/data/item';
import { Mgr } from '#game/main/mgr';
import { ItemUtil } from '#game/utils/itemUtil';

/** What the forge has done to a piece goes with it: that takes a word. */
export function AskIfWorked(pieces: readonly Item[], deed: string, Act: () => void): void {
  const [best, ...others] = pieces
    .filter(({ itemLevel }) => itemLevel > 0)
    .sort((a, b) => b.itemLevel - a.itemLevel)
    .map(({ itemModelId, itemLevel }) => `${ItemUtil.GetItemName(itemModelId)}+${itemLevel}`);
  if (!best) {
    Act();
    return;
  }
  const named = others.length ? `${best}等${others.length + 1}件装备` : best;
  Mgr.tips.Ask(`${named}已强化过，${deed}后等级随之消失，确定${deed}吗？`, Act);
}
