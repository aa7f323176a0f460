import { ExtensionType, extensions, Texture as PixiTexture, Shader, UniformGroup, type WebGLRenderer } from 'pixi.js';
import { GameBatcher, looksBit } from './batcher';
import { colorBit, compileProgram } from './pixiInternals';
import type { SpriteFrame } from './spriteFrame';

type Uniforms = ConstructorParameters<typeof UniformGroup>[0];

const changedPrograms = new Set<Program>();

/**
 * A custom fragment shader, for the `shader` of a picture. Its source declares its uniforms and defines `vec4
 * shade(vec2 at, vec4 color)`: the colour at a texture coordinate, with the node's tint and opacity in `color`. Both
 * are premultiplied. `texel(at)` reads the texture. All pictures with the same program share its uniforms.
 */
export class Program {
  private readonly uniformGroup: UniformGroup;
  private builtShader: Shader | null = null;

  constructor(
    readonly name: string,
    private readonly source: string,
    uniforms: Uniforms = {},
    /** The name of a sampler in the source, for a whole second texture. */
    private readonly secondSampler = '',
  ) {
    this.uniformGroup = new UniformGroup(uniforms);
    const program = this;
    // One texture per batch, so that the shader may read it at any place.
    class ProgramBatcher extends GameBatcher {
      constructor() {
        super(1);
        this.name = name as never;
        this.shader = program.shader;
      }
    }
    extensions.add({ type: ExtensionType.Batcher, name, ref: ProgramBatcher });
  }

  /** Compiled when something is drawn with it. */
  get shader(): Shader {
    const shaderBit = {
      name: `${this.name}-bit`,
      fragment: {
        header: `uniform sampler2D uOnly;
          vec4 texel(vec2 at) { return texture(uOnly, at); }
          ${this.source}`,
        main: 'outColor = vec4(0.);',
        end: 'finalColor = shade(vUV, vColor);',
      },
    };
    const emptyTexture = PixiTexture.EMPTY.source;
    this.builtShader ??= new Shader({
      glProgram: compileProgram({ name: this.name, bits: [colorBit, looksBit, shaderBit] }),
      // Samplers are numbered in their order here; the first is the batch's own.
      resources: {
        ...(this.secondSampler && { uOnly: emptyTexture, [this.secondSampler]: emptyTexture }),
        own: this.uniformGroup,
      },
    });
    return this.builtShader;
  }

  set(uniform: string, value: unknown): void {
    (this.uniformGroup.uniforms as Record<string, unknown>)[uniform] = value;
    this.uniformGroup.update();
    changedPrograms.add(this);
  }

  /** Sets the second texture. It must be set to null before that texture is released. */
  setSecondTexture(frame: SpriteFrame | null): void {
    this.shader.resources[this.secondSampler] = frame?.texture.source ?? PixiTexture.EMPTY.source;
    changedPrograms.add(this);
  }
}

/** Uploads changed uniforms. Called before drawing, since batches only bind a program. */
export function uploadUniforms(renderer: WebGLRenderer): void {
  for (const program of changedPrograms) renderer.shader.bind(program.shader);
  changedPrograms.clear();
}
