import { MUILabel } from '#engine/ui/base/label';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import { call, curves, delay, ease, fadeTo, moveBy, sequence, together } from '#platform/action';
import { Draw } from '#platform/draw';
import { Node } from '#platform/node';
import { winSize } from '#platform/winSize';
import { stage } from './levelMoment';

const night = { fill: 0x07080d, opacity: 255 };
/** In ms, and in seconds. */
const length = 2600;
const [falls, stays, lifts] = [0.25, 2.05, 0.3];
const [cream, gold] = [0xf4ead2, 0xc9a866];
const above = 2000;

function Line(text: string, size: number, color: number, y: number): MUILabel {
  const label = new MUILabel();
  label.SetFontSize(size);
  label.SetColor(color);
  label.SetString(text);
  label.setPosition((winSize.width - label._textWidth) / 2, winSize.height / 2 + y);
  return label;
}

const silence = { endsAt: 0 };

/** For a breath there is nothing but what a fallen leader has to say; what was won comes after it. */
export function SpeakLast(name: string, words: string): void {
  silence.endsAt = stage.freeAt = TimerUtil.GetTimer() + length;
  Mgr.tips.Hush();
  const moment = new Node();
  moment.addChild(new Draw().rect(0, 0, winSize.width, winSize.height, night));
  const speech = new Node();
  speech.addChild(Line(words, 44, cream, 0));
  speech.addChild(Line(`—— ${name}`, 24, gold, -64));
  speech.opacity = 0;
  speech.y = -14;
  moment.addChild(speech);
  moment.opacity = 0;
  Mgr.uiMgr.GetTipsLayer().addChild(moment, above);
  speech.runAction(together(fadeTo(0.3, 255), ease(moveBy(0.3, 0, 14), curves.sineOut)));
  moment.runAction(
    sequence(
      fadeTo(falls, 255),
      delay(stays),
      fadeTo(lifts, 0),
      call(() => moment.destroy()),
    ),
  );
}

/** At once, or as soon as a great moment is over. */
export function AfterMoment(Act: () => unknown): void {
  const left = stage.freeAt - TimerUtil.GetTimer();
  if (left > 0) TimerUtil.SetTimeout(null, () => AfterMoment(Act), left);
  else Act();
}

/** What is seen beside a victory, but not over what a leader has to say. */
export function AfterWords(Act: () => unknown): void {
  const left = silence.endsAt - TimerUtil.GetTimer();
  if (left > 0) TimerUtil.SetTimeout(null, Act, left);
  else Act();
}
