import { UIParseUtil } from '#engine/utils/uiParseUtil';
import { type Action, progress } from '#platform/action';
import type { LayoutNode } from './layoutNode';
import { type BarDirectionType, LoadingBar } from './loadingBar';
import { EnumPanelType } from './panelEnums';
import { PictureWidget } from './pictureWidget';

/** A bar on its frame: hit points, progress, strength. */
export class MUIProgressBar extends PictureWidget {
  override readonly ptype = EnumPanelType.PROGRESS_BAR;
  _bar: LoadingBar | null = null;

  override Init(): void {
    const json = this.jsonobj!;
    UIParseUtil.WidgetAttributes(this, json);
    this._ReadBackground(json);
    this._ReadBar(json);
    this.AddChildren();
  }

  private _ReadBackground({ images, backgroundType, Scale9Enable, backgroundRect }: LayoutNode): void {
    if (backgroundType === -1 || !images?.[0]) return;
    const rect = Scale9Enable ? (backgroundRect ?? {}) : null;
    this.SetImage(images[0], rect, false, () => {
      const { picture, width } = this;
      const frame = picture!.frame!;
      // A plain one of the right width isn't stretched, however high the bar is.
      if (!rect && frame.width === width) picture!.setContentSize(width, frame.height);
    });
  }

  private _ReadBar(json: LayoutNode): void {
    const { barImages, barType = -1, barTypeS9Enable, barTypeRect } = json;
    const { barWidth = 80, barHeight = 10, barX = 0, barY } = json;
    const bar = new LoadingBar();
    bar.setContentSize(barWidth, barHeight);
    bar.setPosition(barX, barY === undefined ? 0 : this.height - barHeight - barY);
    if (barType !== -1 && barImages?.[0]) bar.SetUrl(barImages[0], barTypeS9Enable ? (barTypeRect ?? {}) : null);
    this.SetBar(bar);
  }

  SetBar(bar: LoadingBar): void {
    this._bar = bar;
    this.addChild(bar);
  }

  setPercent(percent: number): void {
    if (this._bar) this._bar.percent = percent;
  }

  GetPercent(): number {
    return this._bar?.percent ?? 0;
  }

  /** Another picture, such as for the next of a boss's several bars. */
  ChangeRes(url: string): void {
    this._bar?.SetUrl(url);
  }

  setDirection(direction: BarDirectionType): void {
    if (this._bar) this._bar.direction = direction;
  }
}

/** Moves a bar from one percentage to another in a number of seconds; to be run on the bar. */
export const LoadingBarFromTo = (duration: number, from: number, to: number, target: MUIProgressBar): Action =>
  progress(duration, (t) => target.setPercent(from + (to - from) * t));
