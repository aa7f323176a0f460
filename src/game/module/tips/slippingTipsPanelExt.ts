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
import { noticeMotionByType } from './noticeMotions';
import { TipsEnum } from './tipsEnum';

const marginPx = 30;
const marqueeSeconds = 10;
/**
 * The marquee's place over an open window: between its title and the currency bar. Counted from the upper left corner.
 */
const defaultMarqueeArea = { x: 0.2 * designSize.width, y: 14, width: 0.46 * designSize.width };
/** A window that needs this place itself can set another one. */
type WindowWithMarquee = MUIPanel & { marqueeArea?: typeof defaultMarqueeArea | null };
/** Tag of a notice's rising action, so that it can be sped up when more notices follow. */
export const riseActionTag = 9527;

/** A notice that floats by, or the marquee. It takes no touches. */
export class SlippingTipsPanelExt extends SlippingTipsPanel implements Poolable {
  _type = 0;
  _offX = 0;
  _offY = 0;
  _timeOutId = -1;
  _item: Node | null = null;
  initMarquee = false;
  j_startTime: number | null = null;
  /** The node that moves: the whole notice, or only the text of the marquee. */
  private _content = new Node();
  private _marqueeClip!: Clip;

  constructor() {
    super();
    this.LoadPanel();
  }

  override Init(): void {
    super.Init();
    this.SetTouchEnabled(false);
    this.labCue.removeFromParent(false);
    this._content.addChild(this.labCue);
    this.addChild(this._content);
  }

  /**
   * Shows a node in place of the text, which still determines the size. The panel owns the node and destroys it with
   * the next one.
   */
  SetItem(item: Node | null): void {
    if (this._item !== item) this._item?.destroy();
    this._item = item;
    this.labCue.opacity = item ? 0 : 255;
  }

  SetData(html: string, type: number, position?: Partial<Point> | null): void {
    const { labCue: label, _item: item } = this;
    this._type = type;
    label.SetString(html);
    label.SetUISize(label._textWidth, 0);
    const textHeight = label.GetTextHeight();
    // More lines make the notice higher.
    const height = this.initHeight + textHeight - label._textHeight;
    const y = (height - label.GetHeight()) / 2 - (label.GetHeight() - textHeight) / 2;
    if (type === TipsEnum.TYPE_MARQUEE) this._InitMarquee(height);
    else {
      this.SetContentSize(label._textWidth + 2 * marginPx, height);
      this._offX = position?.x ?? winSize.width / 2;
      this._offY = position?.y ?? winSize.height / 2;
      this._content.setPosition(marginPx, 0);
    }
    label.setPosition(0, y);
    item?.setPosition(0, y);
    if (item && item.parent !== this._content) {
      item.removeFromParent(false);
      this._content.addChild(item);
    }
    this._beginShow();
  }

  private _InitMarquee(height: number): void {
    if (!this.initMarquee) {
      this.initMarquee = true;
      this.scheduleUpdate();
      this._marqueeClip = new Clip();
      this._marqueeClip.setPosition(marginPx, 0);
      this._content.removeFromParent(false);
      this._marqueeClip.addChild(this._content);
      this.addChild(this._marqueeClip);
    }
    this.height = height;
    this.update();
  }

  /**
   * Places the marquee where it covers nothing important: over an open window between its title and the currency bar,
   * otherwise beside the chat.
   */
  override update(): void {
    const { width: W, height: H } = winSize;
    // Windows have the size that layouts are designed for. On larger screens they are centred.
    const { width, height } = designSize;
    const openWindow: WindowWithMarquee | undefined = Mgr.uiMgr.VisibleWindows().find((one) => one.width >= width);
    if (openWindow) {
      const marqueeArea = openWindow.marqueeArea ?? defaultMarqueeArea;
      this.SetContentSize(marqueeArea.width, this.height);
      this.setPosition((W - width) / 2 + marqueeArea.x, (H + height) / 2 - this.height - marqueeArea.y);
    } else {
      const chat = Mgr.uiMgr.GetPanelByType('ChatPanelExt');
      const left = Math.max(0.2 * W, chat?.visible ? chat.x + chat.width : 0);
      this.SetContentSize(0.8 * W - left, this.height);
      this.setPosition(left, 0.8 * H);
    }
    this._marqueeClip.setContentSize(this.width - 3 * marginPx, this.height);
  }

  _beginShow(): void {
    this.stopAllActions();
    this._content.stopAllActions();
    const complete = call(() => this._showComplete());
    if (this._type === TipsEnum.TYPE_MARQUEE) {
      this._content.setPosition(this.width - marginPx, 0);
      this._content.runAction(sequence(moveBy(marqueeSeconds, -this.width - this.labCue._textWidth, 0), complete));
      return;
    }
    const {
      startHeightFactor = 0,
      startOffsetPx = 0,
      startOpacity = 255,
      createShowAction,
    } = noticeMotionByType[this._type] ?? noticeMotionByType[TipsEnum.TYPE_STATIC];
    const { x, y } = this._StartPoint();
    this.setPosition(x - this.width / 2, y + startHeightFactor * this.height + startOffsetPx);
    this.opacity = startOpacity;
    this.runAction(sequence(createShowAction(), complete)).tag = riseActionTag;
  }

  private _StartPoint(): Point {
    if (this._type === TipsEnum.TYPE_BOTTOM_HIDE) return { x: winSize.width / 2, y: winSize.height / 2 };
    if (this._type !== TipsEnum.TYPE_ROLE_CENTER) return { x: this._offX, y: this._offY };
    return Mgr.mainPlayer?.toWorld(0, 0) ?? { x: this.width / 2, y: 0 };
  }

  _showComplete(): void {
    if (this._type === TipsEnum.TYPE_MARQUEE) {
      // A marquee that isn't the common one has no next text.
      if (Mgr.tips.marqueePanel === this) Mgr.tips.NextMarquee();
      else this.destory();
      return;
    }
    const { stayMs } = noticeMotionByType[this._type];
    if (stayMs) this._timeOutId = TimerUtil.SetTimeout(this, this._hideShow, stayMs);
    else this._hideShow();
  }

  _hideShow(): void {
    this._timeOutId = -1;
    const hideAction = noticeMotionByType[this._type].createHideAction?.();
    if (hideAction)
      this.runAction(
        sequence(
          hideAction,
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
    this._ClearStayTimer();
    Mgr.tips.ReleaseNotice(this);
  }

  private _ClearStayTimer(): void {
    TimerUtil.ClearTimeout(this._timeOutId);
    this._timeOutId = -1;
  }

  protected override release(): void {
    super.release();
    this._ClearStayTimer();
    Mgr.tips.OnNoticeRemoved(this);
  }

  OnRecycle(): void {}
  OnRevert(): void {}

  Dispose(): void {
    this.destroy();
  }
}
