import { EscapeMarkup } from '#engine/common/markup';
import type { MUILabel } from '#engine/ui/base/label';
import type { ResBossDamageInfosToClientMessage } from './monsterMessages';

const damagePerUnit = 1000;
const maxPercent = 100;

/** Shows who did the most damage to a boss, one player in each row. `totalDamage` is in thousands. */
export function ShowDamageShares(
  rows: readonly MUILabel[],
  { BossDamageInfos: infos, totalDamage }: Pick<ResBossDamageInfosToClientMessage, 'BossDamageInfos' | 'totalDamage'>,
): void {
  const total = Number(totalDamage);
  for (const [i, row] of rows.entries()) {
    row.visible = i < infos.length;
    if (!row.visible) continue;
    const { playerName, damage } = infos[i];
    const share = total ? Math.min(maxPercent, Math.ceil((Number(damage) / damagePerUnit / total) * maxPercent)) : 0;
    row.FormatHtmlText(`${EscapeMarkup(playerName)}    (${share}%)`);
  }
}
