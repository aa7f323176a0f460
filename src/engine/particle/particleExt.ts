import { mostParticles } from './particleEnums';

const fields = [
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

type Columns = Record<(typeof fields)[number], Float32Array>;

/** The particles of an emitter, a column for each of their values: stepping thousands of them allocates nothing. */
export interface ParticleExt extends Columns {}

// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: the constructor makes every column.
export class ParticleExt {
  private readonly _columns: Float32Array[] = [];

  constructor(capacity: number) {
    for (const field of fields) this._columns.push((this[field] = new Float32Array(capacity)));
  }

  get capacity(): number {
    return this.x.length;
  }

  /** Room for more; those that are there stay. */
  Raise(capacity: number): void {
    fields.forEach((field, i) => {
      const column = new Float32Array(capacity);
      column.set(this[field]);
      this[field] = this._columns[i] = column;
    });
  }

  /** Puts one in another's place. */
  Move(from: number, to: number): void {
    for (const column of this._columns) column[to] = column[from];
  }
}

const Column = () => new Float32Array(mostParticles);

/** What a step works out on its way. All emitters share it, for no two step at once. */
export const work = {
  /** How much of each life was over before the step, and is after it. */
  life: Column(),
  lifeAfter: Column(),
  /** Seconds of the step, as far as each life reaches. */
  step: Column(),
  /** For whoever looks something up. */
  x: Column(),
  y: Column(),
  z: Column(),
  /** Where each was before it moved. */
  wayX: Column(),
  wayY: Column(),
};
