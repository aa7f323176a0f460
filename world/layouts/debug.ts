import type { DebugPanel } from '../../src/game/ui/debug.ts';
import {
  at,
  button,
  column,
  glassTab,
  type Layout,
  label,
  nightEdit,
  pictureButton,
  room,
  row,
  scroll,
  sheet,
} from './kit/index.ts';

const tab = <Id extends string>(id: Id, words: string) => glassTab(id, words, { group: 'debug', width: 170 });

export const debugpanel: Layout<typeof DebugPanel> = sheet(
  'glass-panel-deep',
  1004,
  609,
  at(24, 20, row(10, tab('btnCode', 'Code'), tab('btnCommand', 'Fast GM'), tab('btnLog', 'Log'))),
  at(-20, 18, pictureButton('btnClose', 'button-close')),
  at(
    20,
    100,
    scroll(
      'scrpanPanel',
      964,
      480,
      at(
        0,
        0,
        column(
          20,
          nightEdit('editCode', 800),
          label('labAnswer', '', { size: 24, tone: 'light', width: 940, lines: 12 }),
        ),
      ),
    ),
  ),
  at(834, 102, button('btnRunCode', 'Run', { kind: 'primary', width: 150, height: 64 })),
  at(
    20,
    100,
    scroll('scrpanGM', 964, 480, at(0, 0, button('btnLevel', '升级', { kind: 'primary', width: 220, height: 76 }))),
  ),
  at(
    20,
    100,
    scroll(
      'scrpanLog',
      964,
      480,
      at(0, 0, room(964, 480, label('labLog', '', { size: 20, tone: 'dim', width: 950, lines: 20 }))),
    ),
  ),
);
