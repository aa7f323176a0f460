import type { Poolable } from '#engine/common/mCachePool';
import type { MUIPanel } from '#engine/ui/base/panel';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import { SlippingTipsPanel } from '#game/ui/tips';
import { call, moveBy, sequence } from '#platform/action';
import { Clip } from '#platform/clip';
import { Node } from '#platform/node';
import type { Point } from '#platform/point';
import { designSize, winSize } from '#platform/winSize';
import { noticeMotions } from './noticeMotions';
import { TipsEnum } from './tipsEnum';

const margin = 30;
const marqueeTime = 10;
/** Between a window's name and the purse. */
const head = { x: 0.2 * designSize.width, y: 14, width: 0.46 * designSize.width };
/** Who needs his head himself names another place, from the upper left. */
type Headed = MUIPanel & { marqueePlace?: typeof head | null };
/** By this tag the rise of a notice is found, to be hurried when others follow. */
export const riseTag = 9527;

/** One line that comes, is read and goes by itself. It never takes touches. */
export class SlippingTipsPanelExt extends SlippingTipsPanel implements Poolable {
  _type = 0;
  _offX = 0;
  _offY = 0;
  _timeOutId = -1;
  _item: Node | null = null;
  initMarquee = false;
  j_startTime: number | null = null;
  /** What moves: a notice as a whole, of the marquee only the words. */
  private _words = new Node();
  private _strip!: Clip;

  constructor() {
    super();
    this.LoadPanel();
  }

  override Init(): void {
    super.Init();
    this.SetTouchEnabled(false);
    this.labCue.removeFromParent(false);
    this._words.addChild(this.labCue);
    this.addChild(this._words);
  }

  /** Shown in place of the words, which still give the size. It becomes the panel's, and ends with the next one. */
  SetItem(item: Node | null): void {
    if (this._item !== item) this._item?.destroy();
    this._item = item;
    this.labCue.opacity = item ? 0 : 255;
  }

  SetData(html: string, type: number, where?: Partial<Point> | null): void {
    const { labCue: label, _item: item } = this;
    this._type = type;
    label.SetString(html);
    label.SetUISize(label._textWidth, 0);
    const textHeight = label.GetTextHeight();
    // Further lines make the strip higher.
    const height = this.initHeight + textHeight - label._textHeight;
    const y = (height - label.GetHeight()) / 2 - (label.GetHeight() - textHeight) / 2;
    if (type === TipsEnum.TYPE_MARQUEE) this._LayOutMarquee(height);
    else {
      this.SetContentSize(label._textWidth + 2 * margin, height);
      this._offX = where?.x ?? winSize.width / 2;
      this._offY = where?.y ?? winSize.height / 2;
      this._words.setPosition(margin, 0);
    }
    label.setPosition(0, y);
    item?.setPosition(0, y);
    if (item && item.parent !== this._words) {
      item.removeFromParent(false);
      this._words.addChild(item);
    }
    this._beginShow();
  }

  private _LayOutMarquee(height: number): void {
    if (!this.initMarquee) {
      this.initMarquee = true;
      this.scheduleUpdate();
      this._strip = new Clip();
      this._strip.setPosition(margin, 0);
      this._words.removeFromParent(false);
      this._strip.addChild(this._words);
      this.addChild(this._strip);
    }
    this.height = height;
    this.update();
  }

  /**
   * The marquee leaves the rows of an open window alone: it keeps to the head, between its name and the purse, and beside
   * what is being said.
   */
  override update(): void {
    const { width: W, height: H } = winSize;
    // A window that fills what screens are laid out for stands in the middle of larger ones.
    const { width, height } = designSize;
    const window: Headed | undefined = Mgr.uiMgr.VisibleWindows().find((one) => one.width >= width);
    if (window) {
      const place = window.marqueePlace ?? head;
      this.SetContentSize(place.width, this.height);
      this.setPosition((W - width) / 2 + place.x, (H + height) / 2 - this.height - place.y);
    } else {
      const chat = Mgr.uiMgr.GetPanelByType('ChatPanelExt');
      const left = Math.max(0.2 * W, chat?.visible ? chat.x + chat.width : 0);
      this.SetContentSize(0.8 * W - left, this.height);
      this.setPosition(left, 0.8 * H);
    }
    this._strip.setContentSize(this.width - 3 * margin, this.height);
  }

  _beginShow(): void {
    this.stopAllActions();
    this._words.stopAllActions();
    const Complete = call(() => this._showComplete());
    if (this._type === TipsEnum.TYPE_MARQUEE) {
      this._words.setPosition(this.width - margin, 0);
      this._words.runAction(sequence(moveBy(marqueeTime, -this.width - this.labCue._textWidth, 0), Complete));
      return;
    }
    const { lift = 0, dy = 0, opacity = 255, show } = noticeMotions[this._type] ?? noticeMotions[TipsEnum.TYPE_STATIC];
    const { x, y } = this._Point();
    this.setPosition(x - this.width / 2, y + lift * this.height + dy);
    this.opacity = opacity;
    this.runAction(sequence(show(), Complete)).tag = riseTag;
  }

  private _Point(): Point {
    if (this._type === TipsEnum.TYPE_BOTTOM_HIDE) return { x: winSize.width / 2, y: winSize.height / 2 };
    if (this._type !== TipsEnum.TYPE_ROLE_CENTER) return { x: this._offX, y: this._offY };
    return Mgr.mainPlayer?.toWorld(0, 0) ?? { x: this.width / 2, y: 0 };
  }

  _showComplete(): void {
    if (this._type === TipsEnum.TYPE_MARQUEE) {
      // One that somebody runs for himself has no next words.
      if (Mgr.tips.marqueePanel === this) Mgr.tips.NextMarquee();
      else this.destory();
      return;
    }
    const { stay } = noticeMotions[this._type];
    if (stay) this._timeOutId = TimerUtil.SetTimeout(this, this._hideShow, stay);
    else this._hideShow();
  }

  _hideShow(): void {
    this._timeOutId = -1;
    const hide = noticeMotions[this._type].hide?.();
    if (hide)
      this.runAction(
        sequence(
          hide,
          call(() => this._hideComplete()),
        ),
      );
    else this._hideComplete();
  }

  _hideComplete(): void {
    this.destory();
  }

  /** Ends the notice at once. */
  destory(): void {
    this.removeFromParent();
    this._StopStay();
    Mgr.tips.Release(this);
  }

  private _StopStay(): void {
    TimerUtil.ClearTimeout(this._timeOutId);
    this._timeOutId = -1;
  }

  protected override release(): void {
    super.release();
    this._StopStay();
    Mgr.tips.Forget(this);
  }

  OnRecycle(): void {}
  OnRevert(): void {}

  Dispose(): void {
    this.destroy();
  }
}
