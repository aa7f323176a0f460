import { MUILabel } from '#engine/ui/base/label';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import { call, curves, delay, ease, fadeTo, moveBy, sequence, together } from '#platform/action';
import { Draw } from '#platform/draw';
import { Node } from '#platform/node';
import { winSize } from '#platform/winSize';

const background = { fill: 0x07080d, opacity: 255 };
const durationMs = 2600;
// The parts of that time, in seconds:
const fadeInSeconds = 0.25;
const staySeconds = 2.05;
const fadeOutSeconds = 0.3;

const textColor = 0xf4ead2;
const nameColor = 0xc9a866;
/** Above all other tips. */
const coverZ = 2000;

function CenteredLabel(text: string, size: number, color: number, y: number): MUILabel {
  const label = new MUILabel();
  label.SetFontSize(size);
  label.SetColor(color);
  label.SetString(text);
  label.setPosition((winSize.width - label._textWidth) / 2, winSize.height / 2 + y);
  return label;
}

/** When the last large animation in the middle of the screen ends: a victory, or a boss's last words. */
export const largeAnimation = { endsAt: 0 };
const lastWordsAnimation = { endsAt: 0 };

/** Covers the whole screen with the last words of a dead boss. Drops and the victory are shown after it. */
export function ShowLastWords(name: string, text: string): void {
  lastWordsAnimation.endsAt = largeAnimation.endsAt = TimerUtil.GetTimer() + durationMs;
  Mgr.tips.ClearRisingNotices();
  const cover = new Node();
  cover.addChild(new Draw().rect(0, 0, winSize.width, winSize.height, background));
  const speech = new Node();
  speech.addChild(CenteredLabel(text, 44, textColor, 0));
  speech.addChild(CenteredLabel(`—— ${name}`, 24, nameColor, -64));
  speech.opacity = 0;
  speech.y = -14;
  cover.addChild(speech);
  cover.opacity = 0;
  Mgr.uiMgr.GetTipsLayer().addChild(cover, coverZ);
  speech.runAction(together(fadeTo(0.3, 255), ease(moveBy(0.3, 0, 14), curves.sineOut)));
  cover.runAction(
    sequence(
      fadeTo(fadeInSeconds, 255),
      delay(staySeconds),
      fadeTo(fadeOutSeconds, 0),
      call(() => cover.destroy()),
    ),
  );
}

/** Calls `callback` at once, or when the large animation on screen has ended. */
export function CallAfterLargeAnimation(callback: () => unknown): void {
  const remainingMs = largeAnimation.endsAt - TimerUtil.GetTimer();
  if (remainingMs > 0) TimerUtil.SetTimeout(null, () => CallAfterLargeAnimation(callback), remainingMs);
  else callback();
}

/** Calls `callback` at once, or after a boss's last words. For effects that may overlap other large animations. */
export function CallAfterLastWords(callback: () => unknown): void {
  const remainingMs = lastWordsAnimation.endsAt - TimerUtil.GetTimer();
  if (remainingMs > 0) TimerUtil.SetTimeout(null, callback, remainingMs);
  else callback();
}
