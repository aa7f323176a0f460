/** Runs in a gallery's page before its own scripts, and lets each photo of an entry show the same moment. */

const frameMs = 50;
/** A photo is taken this long after its entry has opened, when windows have grown and pages have slid in. */
const photoAfterMs = 1000;
/** The clock's distance between two entries, which is longer than the slowest takes to open. */
const slotMs = 10_000;
/** Frames without loading after which time goes on: what has arrived is handed on and placed in the next ones. */
const quietFrameCount = 3;
const clockStartMs = Date.UTC(2026, 0, 5, 4);

/** Stands still until the first entry is shown. */
let nowMs = 0;
let isStarted = false;
let photoMs = Number.POSITIVE_INFINITY;
let isDrawn = false;
/** False until the game has drawn the screen in the photo's frame. It skips frames while little moves. */
let hasDrawnScreen = false;
/** True if the game has skipped the photo's frame. Then time goes on until it draws one. */
let isFrameSkipped = false;
let quietFrames = 0;
let onDrawn = () => {};
let frameCallbacks = new Map<number, FrameRequestCallback>();
const timeouts = new Map<number, { dueMs: number; call: () => void }>();
let lastId = 0;
const loadingNames = new Set<{ name: string }>();

async function track<Result>(name: string, loading: Promise<Result>): Promise<Result> {
  const entry = { name };
  loadingNames.add(entry);
  try {
    return await loading;
  } finally {
    loadingNames.delete(entry);
  }
}

/** Returns the same numbers in each frame of the same time, however many frames have run while pictures loaded. */
function createRandom(seed: number): () => number {
  let state = seed;
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), state | 1);
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61);
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
}

const requestRealFrame = requestAnimationFrame.bind(window);
const setRealTimeout = setTimeout.bind(window);

/** Runs a frame of the game. Its clock stands still while anything loads. Only the photo's frame is drawn. */
function runFrame(): void {
  quietFrames = loadingNames.size || document.fonts.status === 'loading' ? 0 : quietFrames + 1;
  const isQuiet = quietFrames > quietFrameCount;
  isDrawn = isQuiet && nowMs >= photoMs;
  if (isQuiet && isStarted && (!isDrawn || isFrameSkipped)) nowMs += frameMs;
  hasDrawnScreen = false;
  Math.random = createRandom(nowMs);
  const callbacks = frameCallbacks;
  frameCallbacks = new Map();
  // As microtasks, so that an error in one doesn't stop the others.
  for (const call of callbacks.values()) queueMicrotask(() => call(nowMs));
  for (const [id, { dueMs, call }] of timeouts)
    if (dueMs <= nowMs) {
      timeouts.delete(id);
      queueMicrotask(call);
    }
  queueMicrotask(() => {
    isFrameSkipped = isDrawn && !hasDrawnScreen;
    if (hasDrawnScreen) requestRealFrame(onDrawn);
    else setRealTimeout(runFrame);
  });
}

/** Replaces a method of a browser's class. The new one is given the old one. */
function wrap(
  owner: object,
  name: string,
  createMethod: (original: any) => (this: any, ...args: any[]) => unknown,
): void {
  const methods = owner as Record<string, unknown>;
  methods[name] = createMethod(methods[name]);
}

const trackCalls = (original: any) =>
  function (this: unknown, ...args: unknown[]) {
    return track(typeof args[0] === 'string' ? args[0] : '', original.apply(this, args));
  };
for (const name of ['fetch', 'createImageBitmap']) wrap(window, name, trackCalls);
for (const name of ['arrayBuffer', 'blob', 'json', 'text']) wrap(Response.prototype, name, trackCalls);

// Drawing to the screen takes longest by far. What is drawn into textures may be used later.
let isScreenTarget = true;
const canvasContext = WebGL2RenderingContext.prototype;
wrap(
  canvasContext,
  'bindFramebuffer',
  (original) =>
    function (target, buffer) {
      isScreenTarget = !buffer;
      original.call(this, target, buffer);
    },
);
for (const name of ['clear', 'drawArrays', 'drawArraysInstanced', 'drawElements', 'drawElementsInstanced'])
  wrap(
    canvasContext,
    name,
    (original) =>
      function (...args) {
        if (isDrawn && isScreenTarget) hasDrawnScreen = true;
        if (isDrawn || !isScreenTarget) original.apply(this, args);
      },
  );

const RealDate = Date;
window.Date = class extends RealDate {
  constructor(...args: [number]) {
    super(...(args.length ? args : ([clockStartMs + nowMs] as [number])));
  }

  static override now = () => clockStartMs + nowMs;
} as DateConstructor;
performance.now = () => nowMs;
window.requestAnimationFrame = (call) => {
  frameCallbacks.set(++lastId, call);
  return lastId;
};
window.cancelAnimationFrame = (id) => void frameCallbacks.delete(id);
window.setTimeout = ((call: (...args: unknown[]) => void, delayMs = 0, ...args: unknown[]) => {
  timeouts.set(++lastId, { dueMs: nowMs + delayMs, call: () => call(...args) });
  return lastId;
}) as typeof setTimeout;
window.clearTimeout = (id) => void timeouts.delete(id as number);
runFrame();

declare const gallery: { show(name: string): Promise<void> };

export const photos = {
  /** Shows an entry, and stops the game at the moment of its photo. `slot` sets the clock: each entry has its own. */
  async show(name: string, slot: number): Promise<void> {
    nowMs = Math.max(nowMs, (slot + 1) * slotMs);
    photoMs = Number.POSITIVE_INFINITY;
    isStarted = true;
    if (isDrawn) runFrame();
    const drawn = new Promise<void>((done) => {
      onDrawn = done;
    });
    await gallery.show(name);
    photoMs = nowMs + photoAfterMs;
    await drawn;
  },

  /** Returns the names of what hasn't arrived yet. */
  loadingNames: () => [...loadingNames].map(({ name }) => name).filter(Boolean),
};

Object.assign(window, { photos });
