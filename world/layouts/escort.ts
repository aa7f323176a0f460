import type { HuSongAliveTime } from '../../src/game/ui/escort.ts';
import { at, digits, image, type Layout, label, room } from './kit/index.ts';

const size = 184;

export const husongalivetime: Layout<typeof HuSongAliveTime> = room(
  size,
  size + 44,
  at(0, 0, image('img1', 'countdown-ring', size, size)),
  at('middle', 56, digits('imgNum', 'countdown', '5', { width: 120, align: 'center' })),
  at(
    'middle',
    -4,
    label('lab1', '复活倒计时', { size: 28, tone: 'gold', width: size, align: 'center', edge: '#12171b' }),
  ),
);
