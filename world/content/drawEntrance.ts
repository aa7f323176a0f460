import { drawEntrance } from '../art/hero/hero.ts';
import { room } from '../art/hero/room.ts';
import { createSheet } from '../art/ink.ts';
import { drawFootShadow } from '../art/screen/heroes.ts';
import { animationFiles } from './animation.ts';
import type { Files } from './files.ts';
import type { Drawn } from './packing.ts';

const [left, up, right, down] = room.entrance;
const frameCount = 18;
/** The client enlarges the frames again: in so fast a movement that can't be seen. */
const scale = 0.7;

/**
 * Draws how a character enters the creation screen. The frame after the last is the first of the standing animation.
 */
export function drawEntranceAnimation(who: 'swordsman' | 'fairy'): Files {
  const frames = Array.from({ length: frameCount }, (_, i): Drawn => {
    const { canvas, ctx } = createSheet((left + right) * scale, (up + down) * scale);
    ctx.scale(scale, scale);
    ctx.translate(left, up);
    drawFootShadow(ctx);
    drawEntrance(ctx, { who }, i / frameCount);
    return { name: `${i}`, canvas, anchor: [left * scale, up * scale] };
  });
  return animationFiles({ frames, directionCount: 1, interval: 55, loops: false });
}
