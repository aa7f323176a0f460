import { effects, groundShadow, renderEffect } from '../art/figure/effects.ts';
import { actionsOf, directions, type Look, renderAction } from '../art/figure/figure.ts';
import { type Files, json, png } from './files.ts';
import { type Drawn, pack } from './packing.ts';
import { fewColours } from './png.ts';

interface Playing {
  /** All of the first direction, then all of the second, and so on. */
  frames: readonly Drawn[];
  directions: number;
  interval: number;
  loops: boolean;
  additive?: boolean;
}

function animation({ frames, directions, interval, loops, additive }: Playing): Files {
  const sheet = pack(frames);
  const description = {
    frames: sheet.frames.map(({ name, rect, rotated, offset }) => ({ name, rect, rotated, offset })),
    // One size for the whole action: the widest frame's, which keeps every centre where it is.
    sourceSize: {
      width: Math.max(...sheet.frames.map(({ sourceSize }) => sourceSize.width)),
      height: Math.max(...sheet.frames.map(({ sourceSize }) => sourceSize.height)),
    },
    mdirnum: directions,
    mloop: loops ? '1' : '0',
    minterval: interval,
    blendMode: additive ? 1 : 0,
  };
  // Light fades through more shades than a drawn figure has.
  return { json: json(description), png: additive ? png(sheet.canvas) : fewColours(sheet.canvas) };
}

/** One action of one figure, in its five directions. */
export function drawAction(look: Look, action: string): Files {
  const { frames: count, interval, loops } = actionsOf(look)[action];
  const frames = directions.flatMap((direction) =>
    Array.from(
      { length: count },
      (_, frame): Drawn => ({ name: `${direction}_${frame}`, ...renderAction(look, action, direction, frame) }),
    ),
  );
  return animation({ frames, directions: directions.length, interval, loops });
}

export function drawEffect(name: keyof typeof effects): Files {
  const { frames: count, interval, additive } = effects[name];
  const frames = Array.from(
    { length: count },
    (_, frame): Drawn => ({ name: `${frame}`, ...renderEffect(name, frame) }),
  );
  return animation({ frames, directions: 1, interval, loops: false, additive });
}

export const drawShadow = (): Files => ({ png: png(groundShadow(120).canvas) });
