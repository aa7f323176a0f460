import { ParticleColorArgb } from './particleColorArgb';

const percentFactor = 0.01;
const radiansPerDegree = Math.PI / 180;

export class ParticleVarianceItem {
  fLife = 0;
  x = 0;
  y = 0;
  z = 0;
  w = 0;
  readonly color = new ParticleColorArgb();

  ToValue(): number {
    return this.x;
  }

  ToColor(): ParticleColorArgb {
    const { color } = this;
    color.red = this.x;
    color.green = this.y;
    color.blue = this.z;
    color.alpha = this.w;
    return color;
  }
}

/** A value that changes over a life. Its text is "life,x[,y[,z[,w]]]" for each keyframe, joined by ";". */
export class ParticleVariance {
  static readonly V_NORMAL = 1;
  static readonly V_PERCENT = 2;
  static readonly V_COLOR = 3;
  static readonly V_DEGREE = 4;
  static readonly V_TENPERCENT = 5;
  /** In tenths of a second of the emitter's life. */
  static readonly L_LIFETENPER = 1;
  /** In percent of a particle's life. */
  static readonly L_LIFEPER = 2;
  static readonly L_NORMAL = 3;

  _listVariance: ParticleVarianceItem[] = [];
  /** The keyframes' lives and their x, y and z, for the lookup of many at once. */
  private _columns: number[][] = [];
  /** The result of `LifeToVariance`, which the next call overwrites. */
  readonly _varianceItem = new ParticleVarianceItem();

  constructor(
    text: string,
    readonly _iValueType: number = ParticleVariance.V_NORMAL,
    readonly _iLifeType: number = ParticleVariance.L_LIFETENPER,
  ) {
    this.UpdateVariance(text);
  }

  UpdateVariance(text: string): void {
    const lifeFactor = [1, 0.1, percentFactor, 1][this._iLifeType];
    const valueFactor = [1, 1, percentFactor, 1 / 255, radiansPerDegree, 0.1][this._iValueType];
    this._listVariance = text.split(';').map((piece) => {
      const fields = piece.split(',');
      const item = new ParticleVarianceItem();
      item.fLife = Number.parseFloat(fields[0]) * lifeFactor;
      item.x = Number.parseFloat(fields[1]) * valueFactor;
      if (fields.length > 2) item.y = Number.parseFloat(fields[2]) * valueFactor;
      if (fields.length > 3) item.z = Number.parseFloat(fields[3]) * valueFactor;
      if (fields.length > 4) item.w = Number.parseFloat(fields[4]) * valueFactor;
      return item;
    });
    this._FillColumns();
  }

  private _FillColumns(): void {
    const { _listVariance: list } = this;
    this._columns = (['fLife', 'x', 'y', 'z'] as const).map((field) => list.map((item) => item[field]));
  }

  /** The next call overwrites the result, so copy it to keep it. */
  LifeToVariance(life: number): ParticleVarianceItem {
    const { _listVariance: list, _varianceItem: item } = this;
    let i = 0;
    while (i < list.length && !(list[i].fLife >= life)) i++;
    const next = list[Math.min(i, list.length - 1)];
    // Before the first keyframe and after the last nothing changes.
    const previous = i === 0 || i === list.length ? next : list[i - 1];
    let rate = 0;
    if (previous !== next) {
      if (this._iLifeType === ParticleVariance.L_LIFEPER) life = Math.min(1, life);
      rate = (life - previous.fLife) / (next.fLife - previous.fLife);
      if (Number.isNaN(rate)) throw new Error('particleVariance--->rate NAN!!!!');
    }
    item.fLife = previous.fLife;
    item.x = previous.x + (next.x - previous.x) * rate;
    item.y = previous.y + (next.y - previous.y) * rate;
    item.z = previous.z + (next.z - previous.z) * rate;
    item.w = previous.w + (next.w - previous.w) * rate;
    return item;
  }

  ToValue(life: number): number {
    return this.LifeToVariance(life).x;
  }

  /** Looks up one value for each life of a range, none of them above 1: x (1), y (2) or z (3). */
  ToValues(lives: Float32Array, values: Float32Array, from: number, to: number, column = 1): void {
    const [keyLives] = this._columns;
    const keyValues = this._columns[column];
    const last = keyValues.length - 1;
    if (last === 0) {
      values.fill(keyValues[0], from, to);
      return;
    }
    for (let i = from; i < to; i++) {
      const life = lives[i];
      let next = 0;
      while (next <= last && !(keyLives[next] >= life)) next++;
      if (next === 0) values[i] = keyValues[0];
      else if (next > last) values[i] = keyValues[last];
      else {
        const begin = keyLives[next - 1];
        const value = keyValues[next - 1];
        values[i] = value + ((keyValues[next] - value) * (life - begin)) / (keyLives[next] - begin);
      }
    }
  }

  ToColor(life: number): ParticleColorArgb {
    return this.LifeToVariance(life).ToColor();
  }

  GetList(): ParticleVarianceItem[] {
    return this._listVariance;
  }

  InverseValue(): void {
    for (const item of this._listVariance) item.x = 0 - item.x;
    this._FillColumns();
  }
}
