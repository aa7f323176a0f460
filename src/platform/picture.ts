import type { BlendMode } from './blend';
import { DrawnView, looks } from './drawn';
import { Node } from './node';
import type { Program } from './program';

/** A node that draws something itself. `gray`, `crisp` and `blend` don't apply to its children. */
export abstract class Picture extends Node {
  protected readonly drawnView: DrawnView;
  private program: Program | null = null;

  constructor() {
    const view = new DrawnView();
    super(view);
    this.drawnView = view;
    view.blendMode = 'normal';
  }

  private hasLook(bit: number): boolean {
    return (this.drawnView.lookFlags & bit) !== 0;
  }

  private setLook(bit: number, isOn: boolean): void {
    if (this.hasLook(bit) === isOn) return;
    this.drawnView.lookFlags ^= bit;
    this.drawnView.reportUpdate();
  }

  override get gray(): boolean {
    return this.hasLook(looks.gray);
  }

  override set gray(isGray: boolean) {
    this.setLook(looks.gray, isGray);
  }

  /** Rounds its corners to whole pixels: sharp if it stands still, jerky if it moves slowly. */
  get crisp(): boolean {
    return this.hasLook(looks.crisp);
  }

  set crisp(isCrisp: boolean) {
    this.setLook(looks.crisp, isCrisp);
  }

  override get blend(): BlendMode {
    return this.hasLook(looks.add) ? 'add' : (this.drawnView.blendMode as BlendMode);
  }

  override set blend(blend: BlendMode) {
    this.setLook(looks.add, blend === 'add');
    this.drawnView.blendMode = blend === 'add' ? 'normal' : (blend as 'normal');
  }

  /** A custom shader in place of the usual one. */
  get shader(): Program | null {
    return this.program;
  }

  set shader(program: Program | null) {
    if (program === this.program) return;
    this.program = program;
    this.drawnView.programName = program?.name ?? 'default';
    this.drawnView.reportReshape();
  }
}
