import { JXLAYOUT_U } from '#engine/ui/base/layoutComponent';
import { UIRes } from '#engine/ui/base/uiRes';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import { NewSkillCue } from '#game/ui/skill';
import {
  call,
  curves,
  delay,
  ease,
  fadeIn,
  forever,
  moveTo,
  rotateBy,
  scaleTo,
  sequence,
  together,
} from '#platform/action';
import type { Node } from '#platform/node';
import { Sprite } from '#platform/sprite';

const openSeconds = 3;
const flightSeconds = 1;
const iconUrl = (skill: number) => `other/zhujiemian/btn/skill/${skill}.png`;
const CenterOf = (node: Node) => node.toWorld(node.width / 2, node.height / 2);

/** Plays the appearance of a node, which shrinks from twice its size. */
function PlayStamp(node: Node, delaySeconds: number): void {
  node.opacity = 0;
  node.scale = 2.2;
  node.runAction(sequence(delay(delaySeconds), together(fadeIn(0.12), ease(scaleTo(0.22, 1), curves.backOut))));
}

/** Announces a new skill. When it closes, the skill's icon flies to its button. */
export class NewSkillCueExt extends NewSkillCue {
  override isClosePanel = true;
  _skillId = 0;
  _time = 0;
  _timerNum = 0;

  override Init(): void {
    super.Init();
    this.SetSoundName(null);
    this.layoutCom.layoutType = JXLAYOUT_U;
    this.layoutCom.layoutOffy = -130;
    // Touches pass through, so that a fight isn't interrupted.
    this.SetTouchEnabled(false);
    for (const part of [this.imgLight, this.imgSkill, this.imgSkillName, this.imgTitle]) {
      part.setAnchor(0.5, 0.5);
      part.setPosition(part.x + part.width / 2, part.y + part.height / 2);
    }
    this.onTouch({
      swallow: false,
      began: () => {
        if (this.isVisibleInScene) Mgr.uiMgr.HidePanel(this);
        return false;
      },
    });
  }

  SetKillId(skillId: number): void {
    this._skillId = skillId;
    Mgr.tips.ClearRisingNotices();
    const nameUrl = `other/jinengxuexi/word/${skillId}.png`;
    this.imgSkill.SetImage(iconUrl(skillId));
    this.imgSkillName.SetImage(nameUrl);
    UIRes.ApplyWhenLoaded(nameUrl, this, () => this._ShowLargeIcon());
    this.imgLight.runAction(forever(rotateBy(60, 360)));
    for (const part of [this.imgSkill, this.imgSkillName, this.imgTitle]) part.stopAllActions();
    PlayStamp(this.imgSkill, 0);
    PlayStamp(this.imgTitle, 0.15);
    PlayStamp(this.imgSkillName, 0.3);
    this._StopTimer();
    this._time = openSeconds + 1;
    this.OnTimer();
    this._timerNum = TimerUtil.TimeUpdate(this.OnTimer, this, 1);
  }

  /** Replaces the icon by a larger one, if the atlas of the names has it. */
  private _ShowLargeIcon(): void {
    const url = `other/jinengxuexi/image/${this._skillId}.png`;
    if (UIRes.GetResByUrl(url)) this.imgSkill.SetImage(url);
  }

  OnTimer(): void {
    this._time--;
    if (this._time) this.labCue1.FormatHtmlText(this._time);
    else Mgr.uiMgr.HidePanel(this);
  }

  private _StopTimer(): void {
    if (this._timerNum) TimerUtil.ClearTimeUpdate(this._timerNum);
    this._timerNum = 0;
  }

  override OnHide(): void {
    super.OnHide();
    this._StopTimer();
    this.imgLight.stopAllActions();
    this._FlyToButton();
  }

  private _FlyToButton(): void {
    const button = Mgr.player.shortPanel?.skillArry.find(({ skillId }) => skillId === this._skillId);
    const frame = UIRes.GetResByUrl(iconUrl(this._skillId));
    if (!button || !frame) return;
    const icon = new Sprite(frame);
    const [from, to] = [CenterOf(this.imgSkill), CenterOf(button)];
    icon.setPosition(from.x, from.y);
    icon.scale = this.imgSkill.width / frame.width;
    Mgr.uiMgr.GetTipsLayer().addChild(icon);
    icon.runAction(
      sequence(
        together(
          ease(moveTo(flightSeconds, to.x, to.y), curves.sineIn),
          scaleTo(flightSeconds, button.width / frame.width),
        ),
        call(() => icon.destroy()),
      ),
    );
  }
}
