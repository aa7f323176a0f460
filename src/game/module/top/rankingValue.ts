import { rankingKinds } from './rankingKinds';
import type { TopInfo } from './topMessages';

const { LEVEL, FIGHTPOWER, GEM } = rankingKinds;

/** Returns the ranked value of a player as a text. */
export function RankedValueText({ toptype, param, otherParamList: [star] }: TopInfo): string {
  if (toptype === LEVEL) return `${param}级`;
  if (toptype === FIGHTPOWER || toptype === GEM) return `${param}`;
  return param > 0 ? `${param}阶${star?.ToNumber() || ''}${star?.ToNumber() ? '星' : ''}` : '尚未修习';
}

/** Returns how far the player is from the next better place, as a text. */
export function GapToNextText(nextBetter: TopInfo | undefined, own: TopInfo): string {
  if (own.rank === 0) return '独占鳌头';
  if (own.rank < 0 || !nextBetter) return '';
  const gapValue = nextBetter.param - own.param;
  return gapValue > 0 ? `距上一名还差 ${gapValue}` : '与上一名只差毫厘';
}
