import './headless';
import {
  BatcherPipe,
  GlobalUniformSystem,
  GlStateSystem,
  GlTextureSystem,
  Graphics,
  GraphicsContextSystem,
  RenderGroup,
  Texture,
  TextureSource,
  WebGLRenderer,
} from 'pixi.js';
import { expect, test } from 'vitest';
import * as internals from './pixiInternals';

/** Stands in for the renderer of a system: any property or call of it gives the same again. */
const anything: any = new Proxy(() => {}, { get: () => anything, apply: () => anything });

const stateSystem: any = new GlStateSystem(anything);
stateSystem.contextChange(anything);

/** What has the inner parts, and their names. */
const owners: Record<string, [owner: object, parts: string[]]> = {
  view: [
    new Graphics(),
    [
      ...[internals.displayStatus, internals.combinedColor, internals.combinedBlendMode, internals.ownBlendMode],
      ...[internals.hasReported, internals.allowsChildren, '_position', '_onUpdate', '_didContainerChangeTick'],
      ...['localDisplayStatus', 'didChange', 'relativeGroupTransform', 'localTransform', 'updateLocalTransform'],
      ...['localAlpha', 'groupAlpha', 'localColor', 'groupColor', 'parentRenderGroup', 'includeInBuild'],
      ...['collectRenderables', 'collectRenderablesSimple', 'renderPipeId'],
    ],
  ],
  'position of a view': [new Graphics().position, ['_observer']],
  'context of a shape': [new Graphics().context, ['batchMode', 'dirty']],
  'render group': [
    new RenderGroup(),
    ['structureDidChange', 'onChildUpdate', 'onChildViewUpdate', 'addChild', 'removeChild', 'removeChildren'],
  ],
  'texture source': [
    new TextureSource(),
    [internals.batchNumber, internals.batchSlot, '_gcLastUsed', 'uploadMethodId'],
  ],
  texture: [Texture.WHITE, ['_source']],
  renderer: [new WebGLRenderer(), [internals.pipes, 'runners']],
  'batcher pipe': [new BatcherPipe(anything, anything), ['_batchersByInstructionSet', 'buildStart', 'upload']],
  'texture system': [new GlTextureSystem(anything), ['_boundTextures', 'managedTextures']],
  'state system': [stateSystem, ['blendModesMap']],
  'global uniforms': [new GlobalUniformSystem(anything), ['start']],
  'graphics context system': [new GraphicsContextSystem(anything), ['updateGpuContext']],
};

test('this version of PixiJS has every inner part that the platform uses', () => {
  const missing = Object.entries(owners).flatMap(([name, [owner, parts]]) =>
    parts.filter((part) => !(part in owner)).map((part) => `${part} of the ${name}`),
  );
  expect(missing).toEqual([]);
  const constants = Object.values(internals).filter((value) => typeof value === 'string');
  expect(Object.values(owners).flatMap(([, parts]) => parts)).toEqual(expect.arrayContaining(constants));
});
