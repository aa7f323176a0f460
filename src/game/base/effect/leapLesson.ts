import { UIRes } from '#engine/ui/base/uiRes';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import { IsWindowOpen } from '#game/main/openWindows';
import { call, curves, delay, ease, fadeTo, scaleTo, sequence, together } from '#platform/action';
import { director } from '#platform/director';
import { Draw } from '#platform/draw';
import type { Point } from '#platform/point';
import { Sprite } from '#platform/sprite';
import { winSize } from '#platform/winSize';

/** Seconds from a danger mark to its attack, at normal speed. */
const normalWarningSeconds = 1.28;
const dimmingFill = { fill: 0x0a0c14, opacity: 130 };
/** Place of the word, as a part of the window's height. */
const wordYShare = 0.83;

/** The danger mark on the ground from which the player should leap away. */
interface DangerMark extends Point {
  radius: number;
}

let activeMark: DangerMark | null = null;
let dimming: Draw | null = null;
let wordSprite: Sprite | null = null;
let timer = 0;

/** Shows a large word in place of the last one. */
function ShowWord(name: string, seconds: number): void {
  if (!wordSprite?.destroyed) wordSprite?.destroy();
  wordSprite = null;
  const frame = UIRes.GetResByUrl(`other/danrenfuben/word/${name}.png`);
  if (!frame) return;
  const sprite = new Sprite(frame);
  wordSprite = sprite;
  sprite.setPosition(winSize.width / 2, winSize.height * wordYShare);
  sprite.scale = 2.2;
  sprite.opacity = 0;
  Mgr.uiMgr.GetTipsLayer().addChild(sprite);
  sprite.runAction(
    sequence(
      together(fadeTo(0.06, 255), ease(scaleTo(0.1, 1.15), curves.backOut)),
      delay(seconds),
      fadeTo(0.2, 0),
      call(() => {
        if (wordSprite === sprite) wordSprite = null;
        sprite.destroy();
      }),
    ),
  );
}

/** Ends the slow motion and the dimming. */
function EndSlowMotion(): void {
  TimerUtil.ClearTimeout(timer);
  activeMark = null;
  director.actionSpeed = 1;
  if (!dimming?.destroyed) dimming?.destroy();
  dimming = null;
}

/** Teaches a new player to leap out of the first danger mark: the game slows down, and a word says what to do. */
export const LeapLesson = {
  get isOn(): boolean {
    return activeMark !== null;
  },

  Begin(mark: DangerMark, seconds: number): void {
    EndSlowMotion();
    // Behind a window the player doesn't see the mark.
    if (IsWindowOpen()) return;
    activeMark = mark;
    director.actionSpeed = normalWarningSeconds / seconds;
    dimming = new Draw().rect(-2500, -1500, 5000, 3000, dimmingFill);
    dimming.setPosition(mark.x, mark.y);
    Mgr.sceneLayer.oLayerBottom.addChild(dimming, -1);
    ShowWord('leap', normalWarningSeconds);
    // The server may never remove the mark.
    timer = TimerUtil.SetTimeout(this, () => this.End(mark), 1000 * (seconds + 1));
  },

  /** The attack has hit. A player who has left the mark is told to strike back. */
  End(mark: DangerMark): void {
    if (mark !== activeMark) return;
    EndSlowMotion();
    const player = Mgr.mainPlayer;
    const hasLeftMark =
      !!player && !player.IsDeadState() && Math.hypot(player.x - mark.x, player.y - mark.y) > mark.radius;
    if (hasLeftMark && !Mgr.sceneMap.bChangingState) ShowWord('strike', 1.2);
  },
};
