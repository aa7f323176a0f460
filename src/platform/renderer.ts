import 'pixi.js/graphics';
import {
  type BatcherPipe,
  type Container,
  DOMAdapter,
  extensions,
  getTestContext,
  type ICanvas,
  Matrix,
  type TextureSource,
  WebGLRenderer,
} from 'pixi.js';
import { useGameBatcher } from './batcher';
import { factorPairs } from './blend';
import { DrawnPipe, DrawnView } from './drawn';
import { glyphUploader, refreshGlyphs, uploadGlyphs } from './glyphs';
import { limitGraphicsMemory } from './graphicsMemory';
import { LivePipe, LiveView } from './live';
import { transformOf } from './place';
import { uploadPrograms } from './program';
import { SwarmPipe } from './swarm';

/** Called once, when the draw lists of the next frame are complete. */
let onListed: (() => void) | null = null;

extensions.add(DrawnPipe, LivePipe, SwarmPipe, glyphUploader);

const powerPreference = 'high-performance';

/**
 * PixiJS tests the machine's abilities with a context created only for that, which takes a second without a graphics
 * card. This gives it the context that draws.
 */
function drawingContext(canvas: HTMLCanvasElement): WebGL2RenderingContext | null {
  const context = canvas.getContext('webgl2', { alpha: false, antialias: false, stencil: true, powerPreference });
  if (!context) return null;
  const adapter = DOMAdapter.get();
  DOMAdapter.set({ ...adapter, createCanvas: () => ({ getContext: () => context }) as unknown as ICanvas });
  getTestContext();
  DOMAdapter.set(adapter);
  return context;
}

interface PrivateFields {
  state: { blendModesMap: object };
  texture: { _boundTextures: unknown[] };
}

export async function createRenderer(canvas: HTMLCanvasElement): Promise<WebGLRenderer> {
  const renderer = new WebGLRenderer();
  await renderer.init({
    canvas,
    context: drawingContext(canvas),
    width: canvas.clientWidth || 1,
    height: canvas.clientHeight || 1,
    resolution: globalThis.devicePixelRatio || 1,
    autoDensity: true,
    antialias: false,
    // The colour of paper, seen where nothing is drawn yet.
    background: 0xd3d9cd,
    powerPreference,
    skipExtensionImports: true,
  } as Parameters<WebGLRenderer['init']>[0]);
  useGameBatcher(renderer.renderPipes.batch as BatcherPipe, uploadGlyphs);
  const { state, texture } = renderer as unknown as PrivateFields;
  const addPairs = () => void Object.setPrototypeOf(state.blendModesMap, factorPairs);
  addPairs();
  const contextChange = () => {
    addPairs();
    // Phones drop the graphics context of a hidden page. PixiJS then resets only the first 16 texture slots.
    texture._boundTextures.length = 16;
  };
  renderer.runners.contextChange.add({ contextChange });
  const { globalUniforms } = renderer;
  const begin = globalUniforms.start;
  globalUniforms.start = (options) => {
    const call = onListed;
    onListed = null;
    call?.();
    begin.call(globalUniforms, options);
  };
  return renderer;
}

/** Makes all texts lay themselves out again, after their letters have moved to other pages. */
function renewTexts(view: Container): void {
  if (view instanceof DrawnView && view.prepare) view.changed();
  for (const child of view.children) renewTexts(child);
  if (view instanceof LiveView) for (const figure of view.figures) renewTexts(figure.view);
}

/** Draws one frame. `listed` is called when the draw lists are complete. */
export function drawStage(renderer: WebGLRenderer, stage: Container, listed: () => void): void {
  if (refreshGlyphs(renderer.resolution * stage.scale.x)) renewTexts(stage);
  uploadPrograms(renderer);
  onListed = listed;
  renderer.render(stage);
  limitGraphicsMemory(renderer);
}

/** Draws a node's view into a texture of that height, whose lower left corner is that of the node's parent. */
export function drawInto(renderer: WebGLRenderer, target: TextureSource, view: Container, isCleared: boolean): void {
  const isGroup = view.isRenderGroup;
  renewTexts(view);
  uploadPrograms(renderer);
  const transform = new Matrix(1, 0, 0, 1, 0, target.height).append(transformOf(view));
  renderer.render({ container: view, target, transform, clear: isCleared, clearColor: [0, 0, 0, 0] });
  view.isRenderGroup = isGroup;
}
