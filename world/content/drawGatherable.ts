import { type Ctx, createSheet, drawInkStroke, type Point, random } from '../art/ink.ts';
import { animationFiles } from './animation.ts';
import type { Files } from './files.ts';
import type { Gatherable } from './gatherables.ts';
import type { Drawn } from './packing.ts';

const canvasPx = 120;
const foot: Point = [canvasPx / 2, canvasPx - 14];
const frameCount = 12;
const outlineColour = '#2b2622';

/** A leaf or a stalk, with the dark outline of everything that can be tapped. */
function drawLeaf(ctx: Ctx, points: readonly Point[], width: number, colour: string): void {
  drawInkStroke(ctx, points, width + 4, outlineColour, 0.25);
  drawInkStroke(ctx, points, width, colour, 0.05);
}

interface Colours {
  petals: string;
  heart: string;
  stalk: string;
  leaves: readonly string[];
}

const redHerbColours: Colours = {
  petals: '#d0473a',
  heart: '#ecc66a',
  stalk: '#5f7f45',
  leaves: ['#6f9a52', '#86ad60', '#5b8449'],
};
/** Of the herb that grows in the snow. */
const snowHerbColours: Colours = {
  petals: '#cfeaf2',
  heart: '#3f8fa6',
  stalk: '#3f7d80',
  leaves: ['#4f9a98', '#6bb3ab', '#3c8288'],
};

function drawFlower(ctx: Ctx, [x, y]: Point, { petals: petalColour, heart }: Colours): void {
  const drawPetals = (radius: number, colour: string) => {
    ctx.fillStyle = colour;
    for (let i = 0; i < 5; i++) {
      const angle = (i / 5) * Math.PI * 2 - Math.PI / 2;
      ctx.beginPath();
      ctx.arc(x + Math.cos(angle) * 5, y + Math.sin(angle) * 5, radius, 0, 7);
      ctx.fill();
    }
  };
  drawPetals(6, outlineColour);
  drawPetals(4.4, petalColour);
  ctx.fillStyle = heart;
  ctx.beginPath();
  ctx.arc(x, y, 2.8, 0, 7);
  ctx.fill();
}

/** One frame of a herb in the wind. */
function drawHerb(frame: number, colours: Colours): Drawn {
  const { canvas, ctx } = createSheet(canvasPx, canvasPx);
  const rand = random(7);
  const wind = Math.sin((frame / frameCount) * Math.PI * 2) * 3;
  const [x, y] = foot;
  const stemPoints = (lean: number, high: number): Point[] =>
    Array.from({ length: 10 }, (_, i) => i / 9).map((t) => [x + (lean + wind) * t * t, y - high * t * (1.6 - 0.6 * t)]);
  ctx.fillStyle = '#2b262240';
  ctx.beginPath();
  ctx.ellipse(x, y + 1, 30, 8, 0, 0, 7);
  ctx.fill();
  for (const [lean, high] of [
    [-14, 48],
    [13, 55],
    [0, 66],
  ]) {
    const stalk = stemPoints(lean, high);
    drawLeaf(ctx, stalk, 4, colours.stalk);
    drawFlower(ctx, stalk[9], colours);
  }
  for (const lean of [-36, 34, -27, 25, -15, 14, -3])
    drawLeaf(
      ctx,
      stemPoints(lean, 25 + rand() * 12 - Math.abs(lean) * 0.2),
      11,
      colours.leaves[Math.floor(rand() * 3)],
    );
  return { name: `4_${frame}`, canvas, anchor: foot };
}

/** A torn scroll, half open on the ground. */
function drawScroll(): Drawn {
  const { canvas, ctx } = createSheet(canvasPx, canvasPx);
  const [x, y] = foot;
  const drawArea = (points: readonly Point[], colour: string) => {
    ctx.beginPath();
    for (const [dx, dy] of points) ctx.lineTo(x + dx, y + dy);
    ctx.closePath();
    ctx.fillStyle = colour;
    ctx.fill();
    ctx.lineWidth = 2.4;
    ctx.lineJoin = 'round';
    ctx.strokeStyle = outlineColour;
    ctx.stroke();
  };
  ctx.fillStyle = '#2b262240';
  ctx.beginPath();
  ctx.ellipse(x, y + 1, 44, 10, 0, 0, 7);
  ctx.fill();
  drawArea(
    [
      [-32, -26],
      [26, -32],
      [33, -26],
      [29, -20],
      [37, -14],
      [31, -8],
      [38, -1],
      [-26, 4],
    ],
    '#f3ead7',
  );
  drawInkStroke(
    ctx,
    [
      [x - 16, y - 8],
      [x - 6, y - 21],
      [x + 2, y - 11],
      [x + 12, y - 24],
      [x + 25, y - 10],
    ],
    4,
    '#5a4d41',
  );
  drawInkStroke(
    ctx,
    [
      [x - 18, y - 3],
      [x + 4, y - 6],
      [x + 24, y - 6],
    ],
    2.4,
    '#8c7b68',
  );
  drawArea(
    [
      [-40, -28],
      [-30, -29],
      [-23, 5],
      [-33, 6],
    ],
    '#d8c49a',
  );
  drawArea(
    [
      [-41, -34],
      [-34, -35],
      [-32, -28],
      [-40, -27],
    ],
    '#b5382a',
  );
  drawArea(
    [
      [-32, 6],
      [-24, 5],
      [-22, 11],
      [-30, 12],
    ],
    '#b5382a',
  );
  return { name: '4_0', canvas, anchor: foot };
}

/** Sticks of charcoal in the snow. */
function drawCharcoal(): Drawn {
  const { canvas, ctx } = createSheet(canvasPx, canvasPx);
  const [x, y] = foot;
  ctx.fillStyle = '#2b262240';
  ctx.beginPath();
  ctx.ellipse(x, y + 1, 40, 10, 0, 0, 7);
  ctx.fill();
  ctx.lineCap = 'round';
  const drawLine = (fromX: number, fromY: number, toX: number, toY: number, width: number, colour: string) => {
    ctx.beginPath();
    ctx.moveTo(x + fromX, y + fromY);
    ctx.lineTo(x + toX, y + toY);
    ctx.lineWidth = width;
    ctx.strokeStyle = colour;
    ctx.stroke();
  };
  for (const [fromX, fromY, toX, toY] of [
    [-13, -25, 15, -29],
    [-27, -11, -3, -17],
    [5, -16, 28, -9],
    [-17, -2, 14, -5],
  ]) {
    drawLine(fromX, fromY, toX, toY, 16, outlineColour);
    drawLine(fromX, fromY, toX, toY, 11, '#4a4441');
    drawLine(fromX + 2, fromY - 3, toX - 4, toY - 3, 3, '#9a918b');
  }
  return { name: '4_0', canvas, anchor: foot };
}

const drawings: Record<Gatherable, () => Drawn[]> = {
  herb: () => Array.from({ length: frameCount }, (_, frame) => drawHerb(frame, redHerbColours)),
  snowHerb: () => Array.from({ length: frameCount }, (_, frame) => drawHerb(frame, snowHerbColours)),
  scroll: () => [drawScroll()],
  charcoal: () => [drawCharcoal()],
};

/** Draws the animation of something that players gather; it looks the same from all directions. */
export const drawGatherable = (name: Gatherable): Files =>
  animationFiles({ frames: drawings[name](), directionCount: 1, interval: 130, loops: true });
