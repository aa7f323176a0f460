import type { MiniMapPanel } from '../../src/game/ui/activities.ts';
import { at, type Layout, label, picture, room } from './kit/index.ts';

export const minimappanel: Layout<typeof MiniMapPanel> = room(
  230,
  54,
  at(-6, 8, picture('hud-strip', 220, 36)),
  at(30, 15, label('labMap', '', { size: 18, tone: 'light', width: 100 })),
  at(-24, 16, label('labPos', '', { size: 16, tone: 'gold', width: 80, align: 'right' })),
);
