import { ToolBase } from '#engine/tool/toolBase';
import type { MUIButton } from '#engine/ui/base/button';
import type { MUIImage } from '#engine/ui/base/image';
import type { MUILabel } from '#engine/ui/base/label';
import { UIUtil } from '#engine/utils/uiUtil';
import { Q_character } from '#game/data/bean/characters';
import { Mgr } from '#game/main/mgr';
import { CdUtil } from '#game/module/skill/cdUtil';
import type { SkillData } from '#game/module/skill/skillData';
import { progress } from '#platform/action';
import type { Node } from '#platform/node';

/** The skill id of each button, by the player's job. */
const skillIdByButton = [
  (job: number) => 10 * job + 1,
  (job: number) => 10020 + job,
  (job: number) => 10 * job + 4,
  (job: number) => 10 * job + 5,
  (job: number) => 10 * job + 2,
  (job: number) => 10 * job + 3,
  (job: number) => 10040 + job,
];
export const normalSkillIndex = 0;
export const specialSkillIndex = 6;
const fullPercent = 100;
const minShownCooldownMs = 1000;

/** A button of the skill bar. `data` is null until the skill is learned. */
export type SkillButton = MUIButton & { skillId: number; cdImg: CdUtil; data: SkillData | null };

/** The controls of one skill on the bar. */
export interface SkillSlot {
  button: MUIButton;
  cover: MUIImage;
  label: MUILabel;
}

const shakePx = 5;
/** Shakes the rage skill's button. It may shake already. */
const ShakeAction = (button: MUIButton) => {
  const { initX: x, initY: y } = button;
  const randomOffset = () => ToolBase.RamdonRangeFloat(-shakePx, shakePx);
  return progress(0.5, (t) =>
    t < 1 ? button.setPosition(x + randomOffset(), y + randomOffset()) : button.setPosition(x, y),
  );
};

/** The seven skill buttons. */
export class SkillBar {
  readonly buttons: SkillButton[];

  constructor(
    private readonly _skillSlots: readonly SkillSlot[],
    private readonly _rageLight: Node,
  ) {
    this.buttons = _skillSlots.map(({ button }) => {
      const cdImg = new CdUtil();
      cdImg.cdscale = button.height / cdImg.height;
      cdImg.scale = cdImg.cdscale;
      cdImg.setPosition(button.width / 2, button.height / 2);
      button.addChild(cdImg, 1);
      // biome-ignore lint/plugin: adds members
      return Object.assign(button, { skillId: 0, cdImg, data: null, countsEachTap: true });
    });
    this._rageLight.visible = false;
  }

  /** Shows all skills but the normal attack as locked, until the server has sent which are learned. */
  ShowAllAsLocked(): void {
    for (const [i, { cover, label }] of this._skillSlots.entries()) {
      this.buttons[i].data = null;
      cover.visible = label.visible = i !== normalSkillIndex;
    }
  }

  UpdateSkillInfo(): void {
    const { job } = Mgr.player.mainPlayer;
    for (const [i, button] of this.buttons.entries()) {
      button.skillId = skillIdByButton[i](job);
      UIUtil.LoadButtonImage(button, `other/zhujiemian/btn/skill/${button.skillId}.png`);
    }
    this.ShowAllAsLocked();
    this._ShowRequiredLevels(job);
    for (const mid of Mgr.skill.skillInfos.Keys()) this.OnSkillAdd(Number(mid));
    this.UpdateNuqi();
  }

  /** Shows on each locked button the level at which its skill is learned. */
  private _ShowRequiredLevels(job: number): void {
    for (const { q_level, q_auto_addskill } of Q_character.GetList())
      for (const pair of q_auto_addskill?.split(',') ?? []) {
        const [owner, skill] = pair.split('|').map(Number);
        const buttonIndex = owner === job ? this.buttons.findIndex(({ skillId }) => skillId === skill) : -1;
        if (buttonIndex > normalSkillIndex) this._skillSlots[buttonIndex].label.SetString(`${q_level}级`);
      }
  }

  OnSkillAdd(mid: number): void {
    const buttonIndex = this.buttons.findIndex(({ skillId }) => skillId === mid);
    if (buttonIndex < 0) return;
    this.buttons[buttonIndex].data = Mgr.skill.skillInfos.Get(mid);
    this._skillSlots[buttonIndex].cover.visible = this._skillSlots[buttonIndex].label.visible = false;
    this.UpdateSkillCd(mid);
    if (buttonIndex === specialSkillIndex) this.UpdateNuqi();
  }

  UpdateSkillCd(mid: number): void {
    const button = this.buttons.find(({ skillId }) => skillId === mid);
    const end = Mgr.mainPlayer?.oCtrlAutoFight?.GetSkillCoolDown(mid);
    // Cooldowns under a second aren't shown: the button would only flicker.
    const isCooldownShown = end && end - ToolBase.GetTimer() >= minShownCooldownMs;
    if (isCooldownShown && button !== this.buttons[specialSkillIndex]) button?.cdImg.CdStart(end);
  }

  /** Shows the last button only while the rage skill is ready, and shakes it at each update. */
  UpdateNuqi(): void {
    const button = this.buttons[specialSkillIndex];
    const isReady = button.data !== null && Mgr.player.mainPlayer.attributeData.nuqiPercent >= fullPercent;
    this._rageLight.visible = isReady;
    // The hidden button goes on taking the taps. Otherwise they would go to the map.
    button.opacity = isReady ? 255 : 0;
    button.cdImg.isCd = !isReady;
    if (isReady) button.runAction(ShakeAction(button));
  }
}
