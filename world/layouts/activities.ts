import type { MiniMapPanel } from '../../src/game/ui/activities.ts';
import { at, type Layout, label, on, picture, room } from './kit/index.ts';

export const minimappanel: Layout<typeof MiniMapPanel> = room(
  200,
  200,
  at(-4, 4, picture('minimap-frame')),
  at(
    -18,
    158,
    on(
      picture('hud-strip', 156, 26),
      at(10, 'middle', label('labMap', '', { size: 14, tone: 'light', width: 76 })),
      at(-8, 'middle', label('labPos', '', { size: 14, tone: 'light', width: 70, align: 'right' })),
    ),
  ),
);
