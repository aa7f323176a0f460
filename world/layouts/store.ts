import type { CangKuPanel, StoreGridList } from '../../src/game/ui/store.ts';
import {
  at,
  button,
  cell,
  image,
  type Layout,
  label,
  overflowing,
  room,
  row,
  scene,
  scroll,
  series,
  sheet,
} from './kit/index.ts';

const cellSize = 100;
const gridWidth = 8 * cellSize;
const gridHeight = 5 * cellSize;
const borderWidth = 20;
const width = gridWidth + 2 * borderWidth;

export const storegridlist: Layout<typeof StoreGridList> = row(0, ...series('grid', 8, (id) => cell(id, cellSize)));

export const cangkupanel: Layout<typeof CangKuPanel> = scene(
  { ground: 'other/ground-bag/ground.png', title: '寻宝仓库' },
  at(
    'middle',
    92,
    room(
      width,
      640,
      at(
        0,
        0,
        sheet(
          'lacquer-case',
          width,
          gridHeight + 2 * borderWidth,
          scroll('img1', gridWidth, gridHeight, room(gridWidth, cellSize)),
        ),
      ),
      at(
        'middle',
        230,
        label('labCue', '寻宝所得会先存放在这里', { size: 28, tone: 'dim', width: gridWidth, align: 'center' }),
      ),
      at(12, 572, label('lab1', '{1} / {2}', { size: 25, tone: 'light', width: 130 })),
      at(150, 574, label('', '双击物品可取出', { size: 22, tone: 'dim' })),
      at(
        -4,
        554,
        row(
          12,
          button('btn11', '整理', { kind: 'glass', width: 160, height: 72, size: 26 }),
          button('btn2', '全部取出', { kind: 'great', width: 210 }),
        ),
      ),
    ),
  ),
  at(0, 0, overflowing(image('imgXiaoguo', 'cell-chosen', cellSize, cellSize))),
);
