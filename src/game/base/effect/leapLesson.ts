import { UIRes } from '#engine/ui/base/uiRes';
import { TimerUtil } from '#engine/utils/timerUtil';
import { IsAway } from '#game/main/cueLine';
import { Mgr } from '#game/main/mgr';
import { call, curves, delay, ease, fadeTo, scaleTo, sequence, together } from '#platform/action';
import { director } from '#platform/director';
import { Draw } from '#platform/draw';
import type { Point } from '#platform/point';
import { Sprite } from '#platform/sprite';
import { winSize } from '#platform/winSize';

/** Seconds in which a circle closes otherwise. */
const usual = 1.28;
const dusk = { fill: 0x0a0c14, opacity: 130 };
const above = 0.83;

/** Where somebody's first great blow will fall. */
interface Circle extends Point {
  radius: number;
}

let circle: Circle | null = null;
let veil: Draw | null = null;
let word: Sprite | null = null;
let timer = 0;

/** The last word gives way to the next. */
function Call(name: string, stays: number): void {
  if (!word?.destroyed) word?.destroy();
  word = null;
  const frame = UIRes.GetResByUrl(`other/danrenfuben/word/${name}.png`);
  if (!frame) return;
  const spoken = new Sprite(frame);
  word = spoken;
  spoken.setPosition(winSize.width / 2, winSize.height * above);
  spoken.scale = 2.2;
  spoken.opacity = 0;
  Mgr.uiMgr.GetTipsLayer().addChild(spoken);
  spoken.runAction(
    sequence(
      together(fadeTo(0.06, 255), ease(scaleTo(0.1, 1.15), curves.backOut)),
      delay(stays),
      fadeTo(0.2, 0),
      call(() => {
        if (word === spoken) word = null;
        spoken.destroy();
      }),
    ),
  );
}

/** Time goes on, and nothing is dimmed any more. */
function Lift(): void {
  TimerUtil.ClearTimeout(timer);
  circle = null;
  director.tempo = 1;
  if (!veil?.destroyed) veil?.destroy();
  veil = null;
}

/** The first great blow of somebody's life: time slows down, and he is told what to do about it. */
export const LeapLesson = {
  get isOn(): boolean {
    return circle !== null;
  },

  Begin(mark: Circle, seconds: number): void {
    Lift();
    // Behind a window there is nothing to leap out of.
    if (IsAway()) return;
    circle = mark;
    director.tempo = usual / seconds;
    veil = new Draw().rect(-2500, -1500, 5000, 3000, dusk);
    veil.setPosition(mark.x, mark.y);
    Mgr.sceneLayer.oLayerBottom.addChild(veil, -1);
    Call('leap', usual);
    // Its end may never be told.
    timer = TimerUtil.SetTimeout(this, () => this.End(mark), 1000 * (seconds + 1));
  },

  /** It has fallen: whoever isn't there any more has his chance now. */
  End(mark: Circle): void {
    if (mark !== circle) return;
    Lift();
    const player = Mgr.mainPlayer;
    const isAway = !!player && !player.IsDeadState() && Math.hypot(player.x - mark.x, player.y - mark.y) > mark.radius;
    if (isAway && !Mgr.sceneMap.bChangingState) Call('strike', 1.2);
  },
};
