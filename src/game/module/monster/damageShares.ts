import type { MUILabel } from '#engine/ui/base/label';
import type { ResBossDamageInfosToClientMessage } from './monsterMessages';

const [thousand, whole] = [1000, 100];

/** Who has done most against a leader, in as many rows as there are. The total counts in thousands. */
export function ShowShares(
  rows: readonly MUILabel[],
  { BossDamageInfos: infos, totalDamage }: Pick<ResBossDamageInfosToClientMessage, 'BossDamageInfos' | 'totalDamage'>,
): void {
  const total = Number(totalDamage);
  for (const [i, row] of rows.entries()) {
    row.visible = i < infos.length;
    if (!row.visible) continue;
    const { playerName, damage } = infos[i];
    const share = total ? Math.min(whole, Math.ceil((Number(damage) / thousand / total) * whole)) : 0;
    row.FormatHtmlText(`${playerName}    (${share}%)`);
  }
}
