import 'pixi.js/graphics';
import { type Container, extensions, Matrix, type TextureSource, WebGLRenderer } from 'pixi.js';
import { GameBatcher } from './batcher';
import { blendFactors } from './blend';
import { DrawnPipe, DrawnView } from './drawn';
import { glyphUploader, refreshGlyphs, uploadGlyphs } from './glyphs';
import { limitGraphicsMemory } from './graphicsMemory';
import { InstancedPipe } from './instancedPictures';
import { LivePipe, LiveView } from './liveLayer';
import {
  addBlendModes,
  callBeforeDrawing,
  forgetTarget,
  replaceBatcher,
  testAbilitiesWith,
  transformOf,
} from './pixiInternals';
import { uploadUniforms } from './program';

/** Called once, when the draw lists of the next frame are complete. */
let listedCallback: (() => void) | null = null;

extensions.add(DrawnPipe, LivePipe, InstancedPipe, glyphUploader);

const powerPreference = 'high-performance';

export async function createRenderer(canvas: HTMLCanvasElement): Promise<WebGLRenderer> {
  const renderer = new WebGLRenderer();
  const context = canvas.getContext('webgl2', { alpha: false, antialias: false, stencil: true, powerPreference });
  if (context) testAbilitiesWith(context);
  await renderer.init({
    canvas,
    context,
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
  replaceBatcher(renderer, () => new GameBatcher(), uploadGlyphs);
  addBlendModes(renderer, blendFactors);
  callBeforeDrawing(renderer, () => {
    const call = listedCallback;
    listedCallback = null;
    call?.();
  });
  return renderer;
}

/** Makes all texts lay themselves out again, after their letters have moved to other pages. */
function invalidateTexts(view: Container): void {
  if (view instanceof DrawnView && view.prepare) view.reportUpdate();
  for (const child of view.children) invalidateTexts(child);
  if (view instanceof LiveView) for (const figure of view.figures) invalidateTexts(figure.view);
}

/** Draws one frame. `onListed` is called when the draw lists are complete. */
export function drawStage(renderer: WebGLRenderer, stage: Container, onListed: () => void): void {
  if (refreshGlyphs(renderer.resolution * stage.scale.x)) invalidateTexts(stage);
  uploadUniforms(renderer);
  listedCallback = onListed;
  renderer.render(stage);
  limitGraphicsMemory(renderer);
}

/**
 * Draws a node's view into the texture `target`. The texture's lower left corner is the origin of the node's parent.
 */
export function drawInto(renderer: WebGLRenderer, target: TextureSource, view: Container, isCleared: boolean): void {
  const isGroup = view.isRenderGroup;
  invalidateTexts(view);
  uploadUniforms(renderer);
  const transform = new Matrix(1, 0, 0, 1, 0, target.height).append(transformOf(view));
  renderer.render({ container: view, target, transform, clear: isCleared, clearColor: [0, 0, 0, 0] });
  forgetTarget(renderer);
  view.isRenderGroup = isGroup;
}
