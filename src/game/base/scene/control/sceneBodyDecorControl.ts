/*
 * Owns the stacks of bars around a figure and passes bars on to them. This node is the container
 * of each stack, so added bars become its children and move with it. `Init` must run before the
 * other methods, and after disposal adding and removing do nothing.
 */
import { DisplayNode } from '#engine/common/displayNode';
import { type Decor, EnumSceneDecorLayout, SceneDecorLayout } from './sceneDecorLayout';

type Bar = Decor | null | undefined;

/** The bars around a figure: above its head, at its middle, at its side. */
export class SceneBodyDecorControl extends DisplayNode {
  oTop!: SceneDecorLayout;
  oCenter!: SceneDecorLayout;
  oRightbottom!: SceneDecorLayout;

  override Init(): void {
    super.Init();
    this.name = 'SceneBodyDecorControl';
    this.oTop = new SceneDecorLayout(EnumSceneDecorLayout.Top, this);
    this.oCenter = new SceneDecorLayout(EnumSceneDecorLayout.Center, this);
    this.oRightbottom = new SceneDecorLayout(EnumSceneDecorLayout.RightBottom, this);
  }

  /**
   * This stores the positions without placing bars again: those already there move with the next
   * `Layout`, which `Add`, `Remove` or `SetRise` calls.
   */
  ReSize(w: number, h: number, topOffX: number): void {
    // Negative is above the foot: with h = 150, a lone name 22 high ends up at y 172.
    SetLayoutPosition(this.oTop, topOffX, -h);
    SetLayoutPosition(this.oRightbottom, w, -100);
    SetLayoutPosition(this.oCenter, topOffX, -h / 2 + 20);
  }

  AddTop(bar: Bar): void {
    if (!this.bDispose) this.oTop.Add(bar);
  }

  AddRB(bar: Bar): void {
    if (!this.bDispose) this.oRightbottom.Add(bar);
  }

  AddCenter(bar: Bar): void {
    if (!this.bDispose) this.oCenter.Add(bar);
  }

  RemoveTop(bar: Bar): void {
    // `Remove` also disposes of the bar, so the caller must not use it afterwards.
    if (!this.bDispose) this.oTop.Remove(bar);
  }

  RemoveRB(bar: Bar): void {
    if (!this.bDispose) this.oRightbottom.Remove(bar);
  }

  RemoveCenter(bar: Bar): void {
    if (!this.bDispose) this.oCenter.Remove(bar);
  }

  override Dispose(): void {
    this.oTop.Clear();
    this.oCenter.Clear();
    this.oRightbottom.Clear();
    super.Dispose();
  }
}

function SetLayoutPosition(layout: SceneDecorLayout, x: number, y: number): void {
  layout.nPosX = x;
  layout.nPosY = y;
}
