import { type Ctx, palette, type Point, stroke } from '../ink.ts';
import { arc, bow, clear, glow, turn } from './brush.ts';
import { type Effect, paint } from './effect.ts';

type Eyes = 'open' | 'happy' | 'shut' | 'wide' | 'cross' | 'wink' | 'hearts' | 'sad';
type Mouth = 'smile' | 'laugh' | 'wail' | 'flat' | 'round' | 'teeth' | 'smirk' | 'kiss';
type More = (ctx: Ctx, t: number) => void;

const ink = (ctx: Ctx, points: readonly Point[], width = 2.6) => stroke(ctx, points, width, palette.ink, 0.6);

function disc(ctx: Ctx, x: number, y: number, across: number, down: number, colour: string): void {
  ctx.fillStyle = colour;
  ctx.beginPath();
  ctx.ellipse(x, y, across, down, 0, 0, turn);
  ctx.fill();
}

function heart(ctx: Ctx, x: number, y: number, size: number): void {
  ctx.fillStyle = palette.cinnabar;
  ctx.beginPath();
  ctx.moveTo(x, y + size * 1.15);
  for (const side of [-1, 1]) {
    ctx.moveTo(x, y + size * 1.15);
    ctx.bezierCurveTo(x + side * size * 1.9, y - size * 0.2, x + side * size * 1.1, y - size * 1.5, x, y - size * 0.45);
  }
  ctx.fill();
}

function eye(ctx: Ctx, kind: Eyes, side: number, t: number): void {
  const x = side * 7.5, y = -2;
  // Everybody blinks once in a while.
  const isShut = kind === 'shut' || (kind === 'open' && t > 0.86) || (kind === 'wink' && side > 0);
  if (isShut) ink(ctx, arc(x, y - 1.5, 4, 0.3, 2.5, 0.7, 8));
  else if (kind === 'happy') ink(ctx, arc(x, y + 2, 4.4, Math.PI + 0.2, Math.PI - 0.4, 0.9, 8), 3);
  else if (kind === 'hearts') heart(ctx, x, y - 1, 3.4 + Math.sin(t * turn * 2) * 0.6);
  else if (kind === 'cross') for (const way of [-1, 1]) ink(ctx, [[x - side * 4, y + way * 3.4], [x, y + way * 1.2], [x + side * 3.4, y]]);
  else {
    const tall = kind === 'wide' ? 5.2 : 3.6;
    disc(ctx, x, y, kind === 'wide' ? 4.4 : 2.9, tall, palette.ink);
    disc(ctx, x + 0.9, y - tall * 0.4, 1.2, 1.3, '#ffffff');
    if (kind === 'sad') ink(ctx, [[x - side * 4, y - 8.5], [x, y - 8], [x + side * 4, y - 5.5]], 2.2);
  }
}

function mouth(ctx: Ctx, kind: Mouth, t: number): void {
  const y = 9, open = 0.75 + 0.25 * Math.sin(t * turn * 2);
  switch (kind) {
    case 'smile': return ink(ctx, arc(0, y - 3, 6, 0.35, 2.45, 0.8, 9));
    case 'smirk': return ink(ctx, bow([-4, y + 1], [2, y + 3], [7, y - 3]));
    case 'flat': return ink(ctx, [[-5, y + 1], [0, y + Math.sin(t * turn) * 0.8], [5, y + 1]]);
    case 'round': return disc(ctx, 0, y + 1, 3.2, 4 * open, palette.cinnabarDark);
    case 'kiss': return ink(ctx, [...bow([-2, y - 3], [4, y - 2], [-0.5, y]), ...bow([-0.5, y], [4, y + 1.5], [-2, y + 3])], 2.2);
    case 'wail': disc(ctx, 0, y + 2, 6.4, 4.6 * open, palette.cinnabarDark); return;
    case 'teeth': ctx.fillStyle = '#ffffff'; ctx.fillRect(-6, y - 2, 12, 5); ink(ctx, [[-6, y - 2], [0, y - 2.4], [6, y - 2]], 2); ink(ctx, [[-6, y + 3], [0, y + 3.4], [6, y + 3]], 2); return ink(ctx, [[0, y - 2], [0, y], [0, y + 3]], 1.4);
    case 'laugh': {
      ctx.fillStyle = palette.cinnabarDark;
      ctx.beginPath();
      ctx.ellipse(0, y - 3, 7.4, 8.4 * open, 0, 0, Math.PI);
      ctx.fill();
      disc(ctx, 0, y + 1.6 * open, 4, 2.2, '#f0907a');
    }
  }
}

function face(eyes: Eyes, lips: Mouth, colour: string, more?: More, sway = 0): Effect {
  return paint({ frames: 12, interval: 110, loops: true }, [28, 26], (ctx, t) => {
    ctx.translate(Math.sin(t * turn) * sway, Math.abs(Math.sin(t * turn)) * -1.4 + 2);
    ctx.rotate(Math.sin(t * turn) * sway * 0.05);
    // A knot of hair, so that one knows whose world this is.
    disc(ctx, 0, -20, 4.4, 3.6, palette.ink);
    stroke(ctx, [[-6, -18], [0, -17.5], [6, -18]], 2.6, palette.cinnabar, 0.6);
    disc(ctx, 0, 0, 19.6, 18.6, palette.ink);
    disc(ctx, 0, 0, 17.8, 16.8, colour);
    glow(ctx, -6, -8, 12, '#ffffff', 0.55);
    for (const side of [-1, 1]) glow(ctx, side * 11, 5, 5.5, '#e8694e', 0.5);
    eye(ctx, eyes, -1, t);
    eye(ctx, eyes, 1, t);
    mouth(ctx, lips, t);
    more?.(ctx, t);
  });
}

const tears: More = (ctx, t) => { for (const side of [-1, 1]) for (let i = 0; i < 2; i++) { const age = (t * 2 + i / 2) % 1; stroke(ctx, [[side * 9, 2 + age * 13], [side * 9.6, 5 + age * 13], [side * 10, 9 + age * 13]], 4.4, clear('#6fb0dc', 1 - age * 0.5), 0.1); } };
const sweat: More = (ctx, t) => { const y = -12 + ((t * 1.2) % 1) * 9; stroke(ctx, [[14, y - 5], [14.5, y], [14, y + 4]], 5.4, '#6fb0dc', 0.05); };
const dreams: More = (ctx, t) => { for (let i = 0; i < 2; i++) { const age = (t + i / 2) % 1, x = 9 + age * 9, y = -9 - age * 12, s = 2.4 + age * 2; ctx.globalAlpha = Math.sin(Math.PI * age); ink(ctx, [[x - s, y - s], [x + s, y - s]], 1.8); ink(ctx, [[x + s, y - s], [x, y], [x - s, y + s]], 1.8); ink(ctx, [[x - s, y + s], [x + s, y + s]], 1.8); ctx.globalAlpha = 1; } };
const steam: More = (ctx, t) => { for (const side of [-1, 1]) for (let i = 0; i < 2; i++) { const age = (t * 1.5 + i / 2) % 1; glow(ctx, side * (15 + age * 8), -13 - age * 8, 3 + age * 4, '#ffffff', 1 - age); } };
const kisses: More = (ctx, t) => { ctx.globalAlpha = 1 - t; heart(ctx, 9 + t * 9, 4 - t * 16, 2.4 + t * 2); ctx.globalAlpha = 1; };

const skin = '#ffe2a8', hot = '#f6a183', pale = '#f3ead7';

/** What one says without words in the chat. */
export const faces: readonly Effect[] = [
  face('open', 'smile', skin),
  face('happy', 'laugh', skin, undefined, 1.6),
  face('shut', 'wail', skin, tears),
  face('cross', 'teeth', hot, steam, 1),
  face('hearts', 'smile', skin, undefined, 0.8),
  face('wink', 'smirk', skin),
  face('wide', 'round', pale),
  face('sad', 'flat', skin, sweat),
  face('shut', 'round', pale, dreams),
  face('happy', 'kiss', skin, kisses),
  face('sad', 'wail', skin, tears, 0.6),
];
