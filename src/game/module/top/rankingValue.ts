import { rankingKinds } from './rankingKinds';
import type { TopInfo } from './topMessages';

const { LEVEL, FIGHTPOWER, GEM } = rankingKinds;

/** What he is ranked by, as one reads it. */
export function ValueOf({ toptype, param, otherParamList: [star] }: TopInfo): string {
  if (toptype === LEVEL) return `${param}级`;
  if (toptype === FIGHTPOWER || toptype === GEM) return `${param}`;
  return param > 0 ? `${param}阶${star?.ToNumber() || ''}${star?.ToNumber() ? '星' : ''}` : '尚未修习';
}

/** How far it is to the next place. */
export function MissingTo(before: TopInfo | undefined, own: TopInfo): string {
  if (own.rank === 0) return '独占鳌头';
  if (own.rank < 0 || !before) return '';
  const missing = before.param - own.param;
  return missing > 0 ? `距上一名还差 ${missing}` : '与上一名只差毫厘';
}
