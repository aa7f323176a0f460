import type { SuitMakePanel } from '../../src/game/ui/suit.ts';
import { suitBonusPieces } from '../tables/forging.ts';
import { anvil, furnace as ground, heart, hint, line } from './kit/forge.ts';
import {
  at,
  button,
  cell,
  column,
  image,
  type Layout,
  label,
  layer,
  on,
  picture,
  pictureButton,
  room,
  row,
  scene,
  series,
  sheet,
} from './kit/index.ts';

const grades = [...suitBonusPieces.map((pieces) => `${pieces}件`), '对戒', '对符'];

export const suitmakepanel: Layout<typeof SuitMakePanel> = scene(
  { ground },
  ...anvil,
  at(
    heart.x - 140,
    612,
    row(10, ...series('imgStar', 5, (id) => on(picture('star-off-large'), image(id, 'star-on-large')))),
  ),
  at(heart.x - 300, 688, label('labTips', '', hint)),
  at(
    920,
    4,
    sheet(
      'lacquer-box',
      400,
      596,
      at(20, 28, pictureButton('btnLeft', 'button-earlier', 62)),
      at(-20, 28, pictureButton('btnRight', 'button-later', 62)),
      at(
        'middle',
        26,
        layer(
          'imgBg3',
          room(
            340,
            352,
            at('middle', 0, label('labSuitName', '', { size: 26, tone: 'gold', width: 230, align: 'center' })),
            at('middle', 36, label('labSuitNum', '', { size: 24, tone: 'light', width: 230, align: 'center' })),
            at('middle', 76, line),
            at(
              0,
              98,
              row(
                { gap: 4, align: 'start' },
                column(
                  7,
                  ...series('labSuitGrade', grades, (id, words) =>
                    label(id, `【${words}】`, { size: 24, tone: 'dim', width: 102 }),
                  ),
                ),
                column(7, ...series('labAttr', 7, (id) => label(id, '', { size: 24, tone: 'dim', width: 234 }))),
              ),
            ),
          ),
        ),
      ),
      at('middle', 380, line),
      at(
        'middle',
        408,
        row(
          22,
          ...series('gridItem', 3, (id, i) =>
            column(
              { gap: 6, align: 'middle' },
              cell(id, 92),
              label(`labNeedNum${(i + 1) as 1 | 2 | 3}`, '', { size: 24, tone: 'green', width: 100, align: 'center' }),
            ),
          ),
        ),
      ),
    ),
  ),
  at(1038, 640, button('btnShengji', '打造', { kind: 'great', width: 282 })),
);
