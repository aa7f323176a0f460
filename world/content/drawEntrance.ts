import { drawEntrance } from '../art/hero/hero.ts';
import { room } from '../art/hero/room.ts';
import { createSheet } from '../art/ink.ts';
import { drawFootShadow } from '../art/screen/heroes.ts';
import { animation } from './animation.ts';
import type { Files } from './files.ts';
import type { Drawn } from './packing.ts';

const [left, up, right, down] = room.entrance;
const pictures = 18;
/** What moves so fast needs no more; the client shows it larger again. */
const zoom = 0.7;

/** How a hero comes in; the picture after the last is the first of him standing there. */
export function drawWayIn(who: 'swordsman' | 'fairy'): Files {
  const frames = Array.from({ length: pictures }, (_, i): Drawn => {
    const { canvas, ctx } = createSheet((left + right) * zoom, (up + down) * zoom);
    ctx.scale(zoom, zoom);
    ctx.translate(left, up);
    drawFootShadow(ctx);
    drawEntrance(ctx, { who }, i / pictures);
    return { name: `${i}`, canvas, anchor: [left * zoom, up * zoom] };
  });
  return animation({ frames, directions: 1, interval: 55, loops: false });
}
