import { maxParticles } from './particleEnums';

const fieldNames = [
  'emitX',
  'emitY',
  'emitRotateZAngle',
  'x',
  'y',
  'scaleX',
  'scaleY',
  'rotation',
  'color',
  'alpha',
  'currentTime',
  'totalTime',
  'visibility',
  'frameNum',
  'frameTime',
  'emitterOffX',
  'emitterOffY',
  'startX',
  'startY',
  'startWidht',
  'startHeight',
  'rotationSpeed',
  'velocityX',
  'velocityY',
  'gravityX',
  'gravityY',
  'radialAcceleration',
  'tangentialAcceleration',
  'emitRadius',
  'emitRadiusDelta',
  'emitRotation',
  'emitRotationDelta',
] as const;

type Columns = Record<(typeof fieldNames)[number], Float32Array>;

/** The particles of an emitter, with an array for each property, so that moving thousands of them allocates nothing. */
export interface ParticleExt extends Columns {}

// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: the constructor makes every column.
export class ParticleExt {
  private readonly _columns: Float32Array[] = [];

  constructor(capacity: number) {
    for (const field of fieldNames) this._columns.push((this[field] = new Float32Array(capacity)));
  }

  get capacity(): number {
    return this.x.length;
  }

  /** Makes room for more particles. */
  Reserve(capacity: number): void {
    fieldNames.forEach((field, i) => {
      const column = new Float32Array(capacity);
      column.set(this[field]);
      this[field] = this._columns[i] = column;
    });
  }

  /** Copies the particle `from` over the particle `to`. */
  CopyParticle(from: number, to: number): void {
    for (const column of this._columns) column[to] = column[from];
  }
}

const CreateColumn = () => new Float32Array(maxParticles);

/** Temporary values of a step, by particle. All emitters share them, since only one is stepped at a time. */
export const scratch = {
  /** The share of its life that each particle had lived before the step, and has lived after it. */
  lifeBefore: CreateColumn(),
  lifeAfter: CreateColumn(),
  /** Shorter than the step where a particle's life ends within it. */
  stepSeconds: CreateColumn(),
  /** Values read from keyframes: size and rotation factors, or the three parts of a colour. */
  x: CreateColumn(),
  y: CreateColumn(),
  z: CreateColumn(),
  /** The positions before the step. */
  oldX: CreateColumn(),
  oldY: CreateColumn(),
};
