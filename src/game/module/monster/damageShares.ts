import type { MUILabel } from '#engine/ui/base/label';
import type { ResBossDamageInfosToClientMessage } from './monsterMessages';

const damageUnit = 1000;
const maxPercent = 100;

/** Shows who did the most damage to a boss, one player in each row. `totalDamage` is in thousands. */
export function ShowShares(
  rows: readonly MUILabel[],
  { BossDamageInfos: infos, totalDamage }: Pick<ResBossDamageInfosToClientMessage, 'BossDamageInfos' | 'totalDamage'>,
): void {
  const total = Number(totalDamage);
  for (const [i, row] of rows.entries()) {
    row.visible = i < infos.length;
    if (!row.visible) continue;
    const { playerName, damage } = infos[i];
    const share = total ? Math.min(maxPercent, Math.ceil((Number(damage) / damageUnit / total) * maxPercent)) : 0;
    row.FormatHtmlText(`${playerName}    (${share}%)`);
  }
}
