import type { Node } from './node';
import type { SpriteFrame } from './spriteFrame';

export type Curve = (t: number) => number;

/** Something that a node does over time. It can run again once it has ended; to run it twice at once, `clone` it. */
export abstract class Action {
  tag = -1;
  target: Node | null = null;
  isStopped = false;
  /** Started since the last frame, so its first step takes no time. */
  isNew = false;
  /** Nothing changes for this many seconds, so the runner may skip the action. */
  idleSeconds = 0;

  /** Starts from the beginning on a node. */
  start(target: Node): void {
    this.target = target;
    this.isStopped = false;
  }

  /** Ends the action at once, for good. */
  stop(): void {
    this.isStopped = true;
  }

  /** Returns how many of the seconds were left over if the action has ended, and a negative number if it hasn't. */
  abstract advance(seconds: number): number;
  abstract clone(): Action;
}

/** What `advance` returns while the action goes on. */
const unfinished = -1;

/** Changes a node from its current state to another over a fixed time. */
class Tween extends Action {
  private elapsed = 0;
  private setState: ((t: number) => void) | null = null;

  constructor(
    private readonly duration: number,
    /** Reads the node's current state and returns a function that sets the state at t, from 0 to 1. */
    private readonly createSetter: (node: any) => (t: number) => void,
    private readonly curve?: Curve,
  ) {
    super();
  }

  override start(target: Node): void {
    super.start(target);
    this.elapsed = 0;
    this.setState = this.createSetter(target);
  }

  advance(seconds: number): number {
    this.elapsed += seconds;
    const t = this.elapsed >= this.duration ? 1 : this.elapsed / this.duration;
    this.setState!(this.curve ? this.curve(t) : t);
    return t === 1 ? this.elapsed - this.duration : unfinished;
  }

  clone(): Tween {
    return new Tween(this.duration, this.createSetter, this.curve);
  }

  withCurve(curve: Curve): Tween {
    return new Tween(this.duration, this.createSetter, curve);
  }
}

class CallAction extends Action {
  constructor(private readonly callback: (node: any) => void) {
    super();
  }

  advance(seconds: number): number {
    this.callback(this.target!);
    return seconds;
  }

  clone(): CallAction {
    return new CallAction(this.callback);
  }
}

/** An action made of others, which stop with it. */
abstract class ActionGroup extends Action {
  constructor(protected readonly parts: readonly Action[]) {
    super();
  }

  override stop(): void {
    super.stop();
    for (const part of this.parts) part.stop();
  }

  protected get clonedParts(): Action[] {
    return this.parts.map((part) => part.clone());
  }
}

class Sequence extends ActionGroup {
  private partIndex = 0;

  override start(target: Node): void {
    super.start(target);
    this.partIndex = 0;
    this.parts[0]?.start(target);
  }

  advance(seconds: number): number {
    let remainingSeconds = seconds;
    while (this.partIndex < this.parts.length) {
      remainingSeconds = this.parts[this.partIndex].advance(remainingSeconds);
      if (remainingSeconds < 0 || this.isStopped) return unfinished;
      if (++this.partIndex < this.parts.length) this.parts[this.partIndex].start(this.target!);
    }
    return remainingSeconds;
  }

  clone(): Sequence {
    return new Sequence(this.clonedParts);
  }
}

class Parallel extends ActionGroup {
  private readonly isPartDone: boolean[] = [];

  override start(target: Node): void {
    super.start(target);
    this.parts.forEach((part, i) => {
      part.start(target);
      this.isPartDone[i] = false;
    });
  }

  advance(seconds: number): number {
    let remainingSeconds = seconds;
    for (let i = 0; i < this.parts.length && !this.isStopped; i++) {
      if (this.isPartDone[i]) continue;
      const unusedSeconds = this.parts[i].advance(seconds);
      this.isPartDone[i] = unusedSeconds >= 0;
      remainingSeconds = Math.min(remainingSeconds, unusedSeconds);
    }
    return remainingSeconds;
  }

  clone(): Parallel {
    return new Parallel(this.clonedParts);
  }
}

class Repeat extends ActionGroup {
  private finishedRounds = 0;

  constructor(
    part: Action,
    private readonly times: number,
  ) {
    super([part]);
  }

  override start(target: Node): void {
    super.start(target);
    this.finishedRounds = 0;
    this.parts[0].start(target);
  }

  advance(seconds: number): number {
    const [part] = this.parts;
    let remainingSeconds = seconds;
    while (this.finishedRounds < this.times) {
      const secondsBefore = remainingSeconds;
      remainingSeconds = part.advance(remainingSeconds);
      if (remainingSeconds < 0 || this.isStopped) return unfinished;
      if (++this.finishedRounds < this.times) part.start(this.target!);
      // A part without duration would repeat forever within this frame.
      if (this.times !== Number.POSITIVE_INFINITY) continue;
      if (remainingSeconds === secondsBefore) return unfinished;
      // After hours in the background, the rounds between the current and the last one are skipped.
      if (secondsBefore < seconds) remainingSeconds %= secondsBefore - remainingSeconds;
    }
    return remainingSeconds;
  }

  clone(): Repeat {
    return new Repeat(this.clonedParts[0], this.times);
  }
}

/** Runs another action `rate` times as fast; the rate may change while it runs. */
export class PacedAction extends Action {
  rate = 1;

  constructor(private readonly part: Action) {
    super();
  }

  override start(target: Node): void {
    super.start(target);
    this.part.start(target);
  }

  override stop(): void {
    super.stop();
    this.part.stop();
  }

  advance(seconds: number): number {
    const unusedSeconds = this.part.advance(seconds * this.rate);
    return unusedSeconds < 0 ? unfinished : unusedSeconds / this.rate;
  }

  clone(): PacedAction {
    return new PacedAction(this.part.clone());
  }
}

/** Linear interpolation that returns exactly `to` at t = 1. */
const lerp = (from: number, to: number, t: number) => from * (1 - t) + to * t;

export const moveBy = (seconds: number, dx: number, dy: number): Action =>
  new Tween(seconds, (node: Node) => {
    let movedShare = 0;
    // In relative steps, so that two movements at once add up.
    return (t) => {
      node.setPosition(node.x + dx * (t - movedShare), node.y + dy * (t - movedShare));
      movedShare = t;
    };
  });

export const moveTo = (seconds: number, x: number, y: number): Action =>
  new Tween(seconds, (node: Node) => {
    const fromX = node.x;
    const fromY = node.y;
    return (t) => node.setPosition(lerp(fromX, x, t), lerp(fromY, y, t));
  });

export const scaleTo = (seconds: number, x: number, y = x): Action =>
  new Tween(seconds, (node: Node) => {
    const fromX = node.scaleX;
    const fromY = node.scaleY;
    return (t) => node.setScale(lerp(fromX, x, t), lerp(fromY, y, t));
  });

export const rotateBy = (seconds: number, degrees: number): Action =>
  new Tween(seconds, (node: Node) => {
    const from = node.rotation;
    return (t) => {
      node.rotation = from + degrees * t;
    };
  });

export const rotateTo = (seconds: number, degrees: number): Action =>
  new Tween(seconds, (node: Node) => {
    const from = node.rotation;
    const turn = ((((degrees - from) % 360) + 540) % 360) - 180;
    return (t) => {
      node.rotation = from + turn * t;
    };
  });

export const fadeTo = (seconds: number, opacity: number): Action =>
  new Tween(seconds, (node: Node) => {
    const from = node.opacity;
    return (t) => {
      node.opacity = lerp(from, opacity, t);
    };
  });

export const fadeIn = (seconds: number): Action => fadeTo(seconds, 255);
export const fadeOut = (seconds: number): Action => fadeTo(seconds, 0);

export const tintTo = (seconds: number, color: number): Action =>
  new Tween(seconds, (node: Node) => {
    const from = node.color;
    const mixChannel = (shift: number, t: number) =>
      Math.round(lerp((from >> shift) & 255, (color >> shift) & 255, t)) << shift;
    return (t) => {
      node.color = mixChannel(16, t) | mixChannel(8, t) | mixChannel(0, t);
    };
  });

/** Calls `step` in each frame with a value that rises from 0 to 1. */
export const progress = (seconds: number, step: (t: number) => void): Action => new Tween(seconds, () => step);

export const delay = (seconds: number): Action => new Tween(seconds, () => () => {});
export const call = (act: (node: Node) => void): Action => new CallAction(act);
export const show = (): Action => new CallAction((node: Node) => void (node.visible = true));
export const hide = (): Action => new CallAction((node: Node) => void (node.visible = false));
export const place = (x: number, y: number): Action => new CallAction((node: Node) => node.setPosition(x, y));

export const sequence = (...parts: Action[]): Action => new Sequence(parts);
export const together = (...parts: Action[]): Action => new Parallel(parts);
export const repeat = (part: Action, times: number): Action => new Repeat(part, times);
export const forever = (part: Action): Action => new Repeat(part, Number.POSITIVE_INFINITY);

/** Shows one picture after the other on a sprite. */
export const frames = (list: readonly (SpriteFrame | null)[], secondsPerFrame: number): Action =>
  new Tween(list.length * secondsPerFrame, (sprite: { frame: SpriteFrame | null }) => (t) => {
    sprite.frame = list[Math.min(list.length - 1, Math.floor(t * list.length))];
  });

/** Applies an easing curve to a single action. Groups are returned as they are. */
export const ease = (action: Action, curve: Curve): Action =>
  action instanceof Tween ? action.withCurve(curve) : action;

const bounce: Curve = (t) => {
  if (t < 1 / 2.75) return 7.5625 * t * t;
  if (t < 2 / 2.75) return 7.5625 * (t - 1.5 / 2.75) ** 2 + 0.75;
  if (t < 2.5 / 2.75) return 7.5625 * (t - 2.25 / 2.75) ** 2 + 0.9375;
  return 7.5625 * (t - 2.625 / 2.75) ** 2 + 0.984375;
};

export const curves = {
  quadIn: (t: number) => t * t,
  quadOut: (t: number) => t * (2 - t),
  quadInOut: (t: number) => (t < 0.5 ? 2 * t * t : 1 - 2 * (1 - t) ** 2),
  cubicIn: (t: number) => t ** 3,
  cubicOut: (t: number) => 1 - (1 - t) ** 3,
  sineIn: (t: number) => 1 - Math.cos((t * Math.PI) / 2),
  sineOut: (t: number) => Math.sin((t * Math.PI) / 2),
  sineInOut: (t: number) => (1 - Math.cos(t * Math.PI)) / 2,
  circIn: (t: number) => 1 - Math.sqrt(1 - t * t),
  circOut: (t: number) => Math.sqrt(1 - (1 - t) ** 2),
  expoIn: (t: number) => (t === 0 ? 0 : 2 ** (10 * (t - 1))),
  expoOut: (t: number) => (t === 1 ? 1 : 1 - 2 ** (-10 * t)),
  backIn: (t: number) => t * t * (2.70158 * t - 1.70158),
  backOut: (t: number) => 1 + (t - 1) ** 2 * (2.70158 * (t - 1) + 1.70158),
  elasticOut: (t: number) =>
    t === 0 || t === 1 ? t : 2 ** (-10 * t) * Math.sin(((t - 0.075) * 2 * Math.PI) / 0.3) + 1,
  bounceOut: bounce,
  bounceIn: (t: number) => 1 - bounce(1 - t),
} satisfies Record<string, Curve>;

/** Power curves: with a rate above 1, `rateIn` is slow at the beginning, `rateOut` at the end. */
export const rateIn =
  (rate: number): Curve =>
  (t) =>
    t ** rate;
export const rateOut =
  (rate: number): Curve =>
  (t) =>
    t ** (1 / rate);
