import type { RoleHeadPanel } from '../../src/game/ui/head.ts';
import { at, bar, digits, group, image, type Layout, label, on, picture, room } from './kit/index.ts';

export const roleheadpanel: Layout<typeof RoleHeadPanel> = room(
  760,
  140,
  at(60, 12, picture('hud-strip', 290, 34)),
  at(100, 46, bar('progHp', 'blood', 226)),
  at(108, 48, label('labHp', '', { size: 14, tone: 'light', width: 210, align: 'center' })),
  at(20, 16, image('imgHead', 'portrait-sword')),
  at(10, 6, picture('portrait-frame')),
  at(4, 82, on(picture('level-plate'), label('labLevel', '1', { size: 15, tone: 'gold', width: 40, align: 'center' }))),
  at(128, 17, label('labName', '', { tone: 'light', width: 180 })),
  at(104, 84, digits('labNumber', 'power', '0', { width: 200 })),
  at(
    366,
    12,
    group(
      'imgBoss',
      on(
        bar('progBossHpBar', 'boss', 388),
        label('labBossName', '', { size: 16, tone: 'light', width: 360, align: 'center' }),
      ),
    ),
  ),
);
