import {
  type BatcherPipe,
  type Container,
  type DefaultBatcher,
  DOMAdapter,
  type Graphics,
  getTestContext,
  type ICanvas,
  type InstructionSet,
  type Matrix,
  multiplyColors,
  type Renderer,
  type RenderGroup,
  type RenderLayer,
  type TextureSource,
  type ViewContainer,
  type WebGLRenderer,
} from 'pixi.js';

/**
 * All that the platform uses of PixiJS beyond its documented interface. Every new version may change it: package.json
 * pins the version, and `pixiInternals.test.ts` says what a new one lacks. Fields that are used for each picture are
 * constants that contain PixiJS's name for them, as in `view[combinedColor]`. The build makes plain properties of them,
 * while a function would cost a call.
 */

export {
  color32BitToUniform as unpackColor,
  colorBitGl as colorBit,
  compileHighShaderGlProgram as compileProgram,
  GlBatchAdaptor as BatchAdaptor,
  generateTextureBatchBitGl as textureBitFor,
  getBatchSamplersUniformGroup as samplersFor,
  multiplyHexColors,
} from 'pixi.js';

/** The renderer's drawing functions, by the `renderPipeId` of the views that they draw. */
export const pipes = 'renderPipes';

/** Of a view: `displayed` if the view and all views around it are visible. */
export const displayStatus = 'globalDisplayStatus';
export const displayed = 7;
/** Of a view: its colour and opacity, multiplied by those of all views around it. Alpha, blue, green, red. */
export const combinedColor = 'groupColorAlpha';
/** Of a view: its blend mode, or that of the next view around it that has one. */
export const combinedBlendMode = 'groupBlendMode';
/** Of a view: its own blend mode, or "inherit". */
export const ownBlendMode = 'localBlendMode';
/** Of a view: it has reported a change of its picture, and reports no other until this is false again. */
export const hasReported = 'didViewUpdate';

/** Of a view that draws: it may have children. */
export const allowsChildren = 'allowChildren';

/** Of a texture: the number of the last batch with it, and its slot there. */
export const batchNumber = '_batchTick';
export const batchSlot = '_textureBindLocation';

/** A texture or a part of it, as batches read it. */
export class Region {
  /** PixiJS's name of `source`. */
  readonly _source: TextureSource;

  constructor(readonly source: TextureSource) {
    this._source = source;
  }
}

/** Is called at each change of a position. */
interface Observer {
  _onUpdate(position?: unknown): void;
}

interface Position {
  _observer: Observer;
  /** The observer while it isn't called. */
  mutedObserver?: Observer;
  /** How many of the views that share the position have muted it. */
  muteCount?: number;
}

interface ViewFields {
  _position: Position;
  _didContainerChangeTick: number;
}

const fieldsOf = (view: Container) => view as unknown as ViewFields;
const noObserver: Observer = { _onUpdate: () => {} };

/** Gives a view the other's position: moving one moves both. */
export function sharePosition(view: Container, other: Container): void {
  const position = fieldsOf(other)._position;
  const { _observer: first } = position;
  fieldsOf(view)._position = position;
  position._observer = {
    _onUpdate(changed) {
      first._onUpdate(changed);
      (view as unknown as Observer)._onUpdate(changed);
    },
  };
}

/** Keeps PixiJS from hearing that a view moves, for views whose position is read in every frame. */
export function muteMoves(view: Container): void {
  const position = fieldsOf(view)._position;
  position.muteCount = (position.muteCount ?? 0) + 1;
  if (position.muteCount > 1) return;
  position.mutedObserver = position._observer;
  position._observer = noObserver;
}

export function unmuteMoves(view: Container): void {
  const position = fieldsOf(view)._position;
  if (--position.muteCount! === 0) position._observer = position.mutedObserver!;
}

/** The view's current local transform, also if its moves are muted. */
export function transformOf(view: Container): Matrix {
  fieldsOf(view)._didContainerChangeTick++;
  view.updateLocalTransform();
  return view.localTransform;
}

/** Computes a view's `relativeGroupTransform` and colours from those of its parent. Returns false if it is hidden. */
export function inheritFrom(parent: Container, view: Container): boolean {
  if (view.localDisplayStatus < displayed) return false;
  view.didChange = false;
  // As in `transformOf`, without another call.
  fieldsOf(view)._didContainerChangeTick++;
  view.updateLocalTransform();
  view.relativeGroupTransform.appendFrom(view.localTransform, parent.relativeGroupTransform);
  view.groupAlpha = view.localAlpha * parent.groupAlpha;
  view.groupColor = multiplyColors(view.localColor, parent.groupColor);
  view.groupColorAlpha = view.groupColor + ((view.groupAlpha * 255) << 24);
  return true;
}

/** Has the draw list made again that the view is in. */
function rebuildListOf({ parentRenderGroup }: Container): void {
  if (parentRenderGroup) parentRenderGroup.structureDidChange = true;
}

/** Leaves a view out of the draw list, or puts it back. */
export function setListed(view: Container, isListed: boolean): void {
  view.includeInBuild = isListed;
  rebuildListOf(view);
}

/** The view of a node that may be drawn beneath its parent's own picture. */
export interface Layered extends Container {
  isBeneath?: boolean;
}

export function setBeneath(view: Layered, isBeneath: boolean): void {
  view.isBeneath = isBeneath;
  rebuildListOf(view);
}

interface Pipes {
  [name: string]: { addRenderable(view: Container, set: InstructionSet): void; execute(view: Container): void };
}

/** Adds a view to a draw list: children beneath, the picture itself, children above. */
export function collectWithChildren(
  view: ViewContainer,
  set: InstructionSet,
  renderer: Renderer,
  layer: RenderLayer,
): void {
  const children = view.children as Layered[];
  let i = 0;
  for (; i < children.length && children[i].isBeneath; i++) children[i].collectRenderables(set, renderer, layer);
  (renderer.renderPipes as unknown as Pipes)[view.renderPipeId].addRenderable(view, set);
  view.didViewUpdate = false;
  for (; i < children.length; i++) children[i].collectRenderables(set, renderer, layer);
}

/** Draws a view that is in no draw list. */
export function drawUnlisted({ renderPipes }: Renderer, view: ViewContainer): void {
  (renderPipes as unknown as Pipes)[view.renderPipeId].execute(view);
}

/** Prepares shapes for `drawUnlisted`. */
export function prepareShapes({ graphicsContext }: WebGLRenderer, { context }: Graphics): void {
  // Otherwise, the renderer adds them to its own batches.
  if (context.batchMode !== 'no-batch') {
    context.batchMode = 'no-batch';
    context.dirty = true;
  }
  graphicsContext.updateGpuContext(context);
}

/** Takes the place of a view's render group, which PixiJS calls at each change of the view and of all views in it. */
export abstract class ChangeRecorder {
  protected isChanged = true;
  /** Whether there are `updatedViews`. */
  protected hasUpdatedViews = false;
  /** Views that only show another picture than before. */
  protected readonly updatedViews: Container[] = [];

  set structureDidChange(_: boolean) {
    this.isChanged = true;
  }

  onChildUpdate(): void {
    this.isChanged = true;
  }

  onChildViewUpdate(view: Container): void {
    this.hasUpdatedViews = true;
    this.updatedViews.push(view);
  }

  addChild(view: Container): void {
    this.isChanged = true;
    view.parentRenderGroup = this as unknown as RenderGroup;
    for (const child of view.children) this.addChild(child);
  }

  removeChild(view: Container): void {
    this.isChanged = true;
    view.parentRenderGroup = null as never;
    for (const child of view.children) this.removeChild(child);
  }

  removeChildren(views: readonly Container[]): void {
    for (const view of views) this.removeChild(view);
  }
}

/**
 * PixiJS tests the machine's abilities with a context created only for that, which takes a second without a graphics
 * card. This gives it the context that draws.
 */
export function testAbilitiesWith(context: WebGL2RenderingContext): void {
  const adapter = DOMAdapter.get();
  DOMAdapter.set({ ...adapter, createCanvas: () => ({ getContext: () => context }) as unknown as ICanvas });
  getTestContext();
  DOMAdapter.set(adapter);
}

interface RendererFields {
  state: { blendModesMap: object };
  texture: { _boundTextures: unknown[] };
}

/** Adds blend modes, each with the source and destination factor for the colour, then for alpha. */
export function addBlendModes(renderer: WebGLRenderer, modes: object): void {
  const { state, texture } = renderer as unknown as RendererFields;
  const add = () => void Object.setPrototypeOf(state.blendModesMap, modes);
  add();
  const contextChange = () => {
    add();
    // Phones drop the graphics context of a hidden page. PixiJS then resets only the first 16 texture slots.
    texture._boundTextures.length = 16;
  };
  renderer.runners.contextChange.add({ contextChange });
}

/** Has `call` called each time when the draw lists are complete and the drawing begins. */
export function callBeforeDrawing({ globalUniforms }: WebGLRenderer, call: () => void): void {
  const { start } = globalUniforms;
  globalUniforms.start = (options) => {
    call();
    start.call(globalUniforms, options);
  };
}

/**
 * Makes PixiJS forget the texture that was last drawn into. It reads it when a program is bound, and would fail if the
 * texture had been destroyed since.
 */
export function forgetTarget({ renderTarget: targets }: WebGLRenderer): void {
  targets.renderTarget = null as never;
}

interface BatcherPipeFields {
  _batchersByInstructionSet: Record<number, Record<string, DefaultBatcher>>;
}

/** Replaces the default batcher in every draw list. `onFilled` is called when a list is complete, before its upload. */
export function replaceBatcher(renderer: WebGLRenderer, create: () => DefaultBatcher, onFilled: () => void): void {
  const pipe = renderer.renderPipes.batch as BatcherPipe;
  const batches = pipe as unknown as BatcherPipeFields;
  const { buildStart, upload } = pipe;
  pipe.buildStart = function (this: BatcherPipe, set: InstructionSet) {
    batches._batchersByInstructionSet[set.uid] ??= { default: create() };
    buildStart.call(this, set);
  };
  pipe.upload = function (this: BatcherPipe, set: InstructionSet) {
    onFilled();
    upload.call(this, set);
  };
}

/** When the texture was last drawn, in the time of `renderer.gc.now`. */
export const lastDrawnAt = (texture: TextureSource): number => texture._gcLastUsed;

/** Whether the texture is a decoded picture, and not one that was drawn here. */
export const isPicture = (texture: TextureSource): boolean => texture.uploadMethodId === 'image';
