import { ToolBase } from '#engine/tool/toolBase';
import type { MUIButton } from '#engine/ui/base/button';
import type { MUIImage } from '#engine/ui/base/image';
import type { MUILabel } from '#engine/ui/base/label';
import { UIUtil } from '#engine/utils/uiUtil';
import { Q_character } from '#game/data/bean/characters';
import { Mgr } from '#game/main/mgr';
import { CdUtil } from '#game/module/skill/cdUtil';
import type { SkillData } from '#game/module/skill/skillData';
import { curves, ease, progress, scaleTo, sequence } from '#platform/action';
import type { Node } from '#platform/node';

/** The skill on each button, by the player's job. */
const skillIds = [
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
const full = 100;
const leastWait = 1000;

/** A button of the bar with the skill that it carries, if that is learned. */
export type SkillButton = MUIButton & { skillId: number; cdImg: CdUtil; data: SkillData | null };

export interface SkillSlot {
  button: MUIButton;
  cover: MUIImage;
  label: MUILabel;
}

const edge = 5;
/** It trembles with strength. */
const Shake = (node: Node) => {
  const { x, y } = node;
  const Off = () => ToolBase.RamdonRangeFloat(-edge, edge);
  return progress(0.5, (t) => (t < 1 ? node.setPosition(x + Off(), y + Off()) : node.setPosition(x, y)));
};

/** The seven buttons that one fights with. */
export class SkillBar {
  readonly buttons: SkillButton[];
  private _isFull = false;

  constructor(
    private readonly _slots: readonly SkillSlot[],
    private readonly _rageLight: Node,
  ) {
    this.buttons = _slots.map(({ button }) => {
      const cdImg = new CdUtil();
      cdImg.cdscale = button.height / cdImg.height;
      cdImg.scale = cdImg.cdscale;
      cdImg.setPosition(button.width / 2, button.height / 2);
      button.addChild(cdImg, 1);
      return Object.assign(button, { skillId: 0, cdImg, data: null, countsEachTap: true });
    });
    this._rageLight.visible = false;
  }

  /** Until the server has told what is learned. */
  Lock(): void {
    for (const [i, { cover, label }] of this._slots.entries()) {
      this.buttons[i].data = null;
      cover.visible = label.visible = i !== normalSkillIndex;
    }
  }

  UpdateSkillInfo(): void {
    const { job } = Mgr.player.mainPlayer;
    for (const [i, button] of this.buttons.entries()) {
      button.skillId = skillIds[i](job);
      UIUtil.LoadButtonImage(button, `other/zhujiemian/btn/skill/${button.skillId}.png`);
    }
    this.Lock();
    this._ShowLevels(job);
    for (const mid of Mgr.skill.skillInfos.Keys()) this.OnSkillAdd(Number(mid));
    this.UpdateNuqi();
  }

  /** At which level each will come. */
  private _ShowLevels(job: number): void {
    for (const { q_level, q_auto_addskill } of Q_character.GetList())
      for (const pair of q_auto_addskill?.split(',') ?? []) {
        const [owner, skill] = pair.split('|').map(Number);
        const at = owner === job ? this.buttons.findIndex(({ skillId }) => skillId === skill) : -1;
        if (at > normalSkillIndex) this._slots[at].label.SetString(`${q_level}级`);
      }
  }

  OnSkillAdd(mid: number): void {
    const at = this.buttons.findIndex(({ skillId }) => skillId === mid);
    if (at < 0) return;
    this.buttons[at].data = Mgr.skill.skillInfos.Get(mid);
    this._slots[at].cover.visible = this._slots[at].label.visible = false;
    this.UpdateSkillCd(mid);
    if (at === specialSkillIndex) this.UpdateNuqi();
  }

  UpdateSkillCd(mid: number): void {
    const button = this.buttons.find(({ skillId }) => skillId === mid);
    const end = Mgr.mainPlayer?.oCtrlAutoFight?.GetSkillCoolDown(mid);
    // What is ready within a second needn't flicker.
    const isLong = end && end - ToolBase.GetTimer() >= leastWait;
    if (isLong && button !== this.buttons[specialSkillIndex]) button?.cdImg.CdStart(end);
  }

  /** The last button fills with rage, and is lit when it can be let go. */
  UpdateNuqi(): void {
    const button = this.buttons[specialSkillIndex];
    const percent = Mgr.player.mainPlayer.attributeData.nuqiPercent;
    const isFull = button.data !== null && percent >= full;
    button.cdImg.SetPercentage(button.data ? full - Math.min(full, percent) : 0);
    button.cdImg.isCd = !isFull;
    this._rageLight.visible = isFull;
    if (isFull && !this._isFull) {
      button.runAction(Shake(button));
      button.cdImg.runAction(sequence(scaleTo(0, 1.3), ease(scaleTo(0.3, button.cdImg.cdscale), curves.backOut)));
    }
    this._isFull = isFull;
  }
}
