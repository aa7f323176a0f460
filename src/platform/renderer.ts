import 'pixi.js/filters';
import 'pixi.js/graphics';
import 'pixi.js/mesh';
import 'pixi.js/sprite-nine-slice';
import {
  type BatcherPipe,
  colorBitGl,
  compileHighShaderGlProgram,
  DefaultBatcher,
  extensions,
  generateTextureBatchBitGl,
  getBatchSamplersUniformGroup,
  type InstructionSet,
  roundPixelsBitGl,
  Shader,
  WebGLRenderer,
} from 'pixi.js';
import { GlyphPipe } from './glyphPipe';
import { grayFlag } from './gray';

const grayBit = {
  name: 'gray-bit',
  vertex: {
    header: 'out float vGray;',
    end: `vGray = aTextureIdAndRound.x == ${grayFlag}. ? 1. : 0.;`,
  },
  fragment: {
    header: 'in float vGray;',
    end: 'finalColor.rgb = mix(finalColor.rgb, vec3(dot(finalColor.rgb, vec3(0.299, 0.587, 0.114))), vGray);',
  },
};

let shader: Shader | undefined;

/** The usual batch with one more thing in its shader: pictures that have lost their colours. */
class GameBatcher extends DefaultBatcher {
  constructor(maxTextures: number) {
    super({ maxTextures });
    shader ??= Object.assign(
      new Shader({
        glProgram: compileHighShaderGlProgram({
          name: 'game-batch',
          bits: [colorBitGl, generateTextureBatchBitGl(maxTextures), roundPixelsBitGl, grayBit],
        }),
        resources: { batchSamplers: getBatchSamplersUniformGroup(maxTextures) },
      }),
      { maxTextures },
    );
    this.shader = shader;
  }
}

interface Batches {
  _batchersByInstructionSet: Record<number, Record<string, DefaultBatcher>>;
}

/** Every draw list begins with a batcher of ours in the default one's place. */
function useGameBatcher(pipe: BatcherPipe, maxTextures: number): void {
  const batches = pipe as unknown as Batches;
  const buildStart = pipe.buildStart;
  pipe.buildStart = function (this: BatcherPipe, set: InstructionSet) {
    batches._batchersByInstructionSet[set.uid] ??= { default: new GameBatcher(maxTextures) };
    buildStart.call(this, set);
  };
}

export async function createRenderer(canvas: HTMLCanvasElement): Promise<WebGLRenderer> {
  extensions.add(GlyphPipe);
  const renderer = new WebGLRenderer();
  await renderer.init({
    canvas,
    width: canvas.clientWidth || 1,
    height: canvas.clientHeight || 1,
    resolution: globalThis.devicePixelRatio || 1,
    autoDensity: true,
    antialias: false,
    background: 0x1c1a17,
    skipExtensionImports: true,
  } as Parameters<WebGLRenderer['init']>[0]);
  useGameBatcher(renderer.renderPipes.batch as BatcherPipe, renderer.limits.maxBatchableTextures);
  return renderer;
}
