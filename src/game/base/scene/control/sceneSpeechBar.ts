/*
 * Shows a speech in a bubble above a head and reports when the time to read it is over. The bubble
 * lives in a scene layer instead of under this bar, so `update` copies the bar's position and
 * visibility to it on each scheduled frame, and `Dispose` destroys it separately. The bar itself
 * stays in the stack as a small placeholder.
 */
import { DisplayNode } from '#engine/common/displayNode';
import { GameFont } from '#engine/common/gameFont';
import { UIPicture } from '#engine/ui/base/uiPicture';
import { Mgr } from '#game/main/mgr';
import { call, delay, ease, rateOut, scaleTo, sequence } from '#platform/action';
import { Node } from '#platform/node';
import { Text } from '#platform/text';
import { type Decor, EnumDecorTopIdx } from './sceneDecorLayout';

const imageFolder = 'other/zhujiemian/image/hud';
const textColor = 0x2a2018;
const fontSize = 24;
const lineHeight = 32;
const maxLineChars = 13;
/**
 * A phrase is up to 13 characters plus the punctuation after it, so that no line begins with a
 * comma. `.+` takes a text that starts with punctuation.
 */
const phrasePattern = new RegExp(`[^，。！？…—；：]{1,${maxLineChars}}[，。！？…—；：]*|.+`, 'gu');
const padding = { x: 24, y: 14 };
const tailHeight = 16;
/** Height for which the other bars make room. The bubble grows upward from there, since no bar is above it. */
const reservedHeight = 14;

/** Breaks the text after punctuation. */
function SplitIntoLines(text: string): string[] {
  const lines: string[] = [];
  for (const phrase of text.match(phrasePattern) ?? []) {
    const last = lines.at(-1);
    // Phrases of 5, 6 and 4 characters give two lines: 5 + 6 fits into 13, but 11 + 4 doesn't.
    if (last && last.length + phrase.length <= maxLineChars) lines[lines.length - 1] = last + phrase;
    else lines.push(phrase);
  }
  return lines;
}

/** A speech bubble above a head. */
export class SceneSpeechBar extends DisplayNode implements Decor {
  /** In the layer above all figures and names, so that none of them covers the text. */
  private _bubble!: Node;

  override Init(): void {
    super.Init();
    this.name = 'SceneSpeechBar';
    this._bubble = new Node();
  }

  override Dispose(): void {
    this._bubble.destroy();
    super.Dispose();
  }

  /** Keeps the bubble above the head. */
  override update(): void {
    const worldPosition = this.toWorld(0, 0);
    // The two nodes have different parents, so the position goes through world coordinates. The
    // bubble needs a parent by now, which is why `Show` calls `AddTop` before `update`.
    const { x, y } = this._bubble.parent!.toLocal(worldPosition.x, worldPosition.y);
    this._bubble.setPosition(x, y);
    this._bubble.visible = this.isVisibleInScene;
  }

  GetWidth(): number {
    return 0;
  }

  GetHeight(): number {
    return reservedHeight;
  }

  GetSortIdx(): number {
    return EnumDecorTopIdx.Speech;
  }

  /**
   * The bubble isn't emptied here, so each speech needs a bar of its own.
   */
  Show(text: string, onEnd: () => void): void {
    const lines = SplitIntoLines(text).map(
      (line) => new Text(line, { font: GameFont.DEFAULT, size: fontSize, color: textColor }),
    );
    const width = Math.max(...lines.map((line) => line.width)) + 2 * padding.x;
    const height = lines.length * lineHeight + 2 * padding.y;
    const [plate, tail] = [new UIPicture(), new UIPicture()];
    plate.setContentSize(width, height);
    plate.setPosition(-width / 2, tailHeight);
    plate.SetUrl(`${imageFolder}/speech.png`, { x: 22, y: 20, width: 20, height: 12 });
    tail.SetUrl(`${imageFolder}/speech-tail.png`);
    tail.setPosition(-12, tailHeight - 10);
    this._bubble.addChild(plate);
    this._bubble.addChild(tail);
    for (const [i, line] of lines.entries()) {
      // The y is the middle of a line, counted upward. Two lines make a plate 92 high, and their
      // middles lie at 78 and 46.
      line.setPosition(0, tailHeight + height - padding.y - (i + 0.5) * lineHeight);
      this._bubble.addChild(line);
    }
    Mgr.sceneLayer.AddTop(this._bubble);
    this.scheduleUpdate();
    // Places the bubble at once instead of waiting for the first scheduled update.
    this.update();
    this._bubble.setScale(0.6);
    // A text of 10 characters stays for 3.2 seconds.
    const readingSeconds = 2 + text.length * 0.12;
    this._bubble.runAction(ease(scaleTo(0.18, 1), rateOut(3)));
    // The bar doesn't remove itself: that is left to `onEnd`.
    this.runAction(sequence(delay(readingSeconds), call(onEnd)));
  }
}
