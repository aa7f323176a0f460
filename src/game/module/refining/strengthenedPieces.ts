import type { Item } from '#game/data/item';
import { Mgr } from '#game/main/mgr';
import { ItemUtil } from '#game/utils/itemUtil';

/**
 * Asks for confirmation if some of the pieces are strengthened, since that is lost with them. `actionName` is a Chinese
 * word for what happens to them.
 */
export function ConfirmLossOfStrengthening(pieces: readonly Item[], actionName: string, onConfirmed: () => void): void {
  const [bestPieceName, ...otherPieceNames] = pieces
    .filter(({ itemLevel }) => itemLevel > 0)
    .sort((a, b) => b.itemLevel - a.itemLevel)
    .map(({ itemModelId, itemLevel }) => `${ItemUtil.GetItemName(itemModelId)}+${itemLevel}`);
  if (!bestPieceName) {
    onConfirmed();
    return;
  }
  const pieceNames = otherPieceNames.length ? `${bestPieceName}等${otherPieceNames.length + 1}件装备` : bestPieceName;
  Mgr.tips.AskPlayer(`${pieceNames}已强化过，${actionName}后等级随之消失，确定${actionName}吗？`, onConfirmed);
}
