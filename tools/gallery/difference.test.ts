import { createCanvas, loadImage, type SKRSContext2D } from '@napi-rs/canvas';
import { expect, test } from 'vitest';
import { findLastingDifference, findVisibleDifference, measureDifference, type Picture } from './difference.ts';

const size = 200;

interface Parts {
  hasIcon?: boolean;
  lineX?: number;
  figureX?: number;
}

/** Draws a window with an icon, a thin line and a figure on a shaded ground. */
function drawWindow({ hasIcon = true, lineX = 100, figureX = 150 }: Parts = {}): SKRSContext2D {
  const context = createCanvas(size, size).getContext('2d');
  const ground = context.createLinearGradient(0, 0, size, size);
  ground.addColorStop(0, '#98a37c');
  ground.addColorStop(1, '#e8d8b0');
  context.fillStyle = ground;
  context.fillRect(0, 0, size, size);
  context.fillStyle = '#803020';
  if (hasIcon) context.fillRect(20, 20, 24, 24);
  context.fillRect(lineX, 20, 1, 100);
  context.fillRect(figureX, 150, 20, 30);
  return context;
}

const pixelsOf = (context: SKRSContext2D): Picture => context.getImageData(0, 0, size, size);

async function compress(context: SKRSContext2D): Promise<Picture> {
  const compressed = createCanvas(size, size).getContext('2d');
  compressed.drawImage(await loadImage(await context.canvas.encode('webp', 85)), 0, 0);
  return pixelsOf(compressed);
}

test('a missing icon outranks a line moved by two pixels, and that the loss of compression', async () => {
  const before = pixelsOf(drawWindow());
  const measure = (now: Picture) => measureDifference(findVisibleDifference(before, now));
  const compression = measure(await compress(drawWindow()));
  const movedLine = measure(pixelsOf(drawWindow({ lineX: 102 })));
  const missingIcon = measure(pixelsOf(drawWindow({ hasIcon: false })));

  expect(measure(pixelsOf(drawWindow()))).toBe(0);
  expect(compression).toBeLessThan(1);
  expect(movedLine).toBeGreaterThan(5);
  expect(missingIcon).toBeGreaterThan(2 * movedLine);
});

test('a figure that is elsewhere in each photo is not counted, and hides no missing icon', () => {
  const photograph = (parts: Parts) => pixelsOf(drawWindow(parts));
  const measure = (hasIcon: boolean) => {
    const difference = findLastingDifference(
      [photograph({ figureX: 110 }), photograph({ figureX: 20, hasIcon })],
      [photograph({ figureX: 135 }), photograph({ figureX: 60, hasIcon })],
    );
    return measureDifference(difference);
  };
  expect(measure(true)).toBe(0);
  expect(measure(false)).toBeGreaterThan(50);
});
