import { Mgr } from '#game/main/mgr';
import { SkillStaticFrame } from '#game/ui/skill';
import { PassiveSkillIcon, SkillDetailsOf } from './skillTexts';

/** A passive skill in the list, with its level. */
export class SkillStaticFrameExt extends SkillStaticFrame {
  SetData(mid: number, choose: () => void): void {
    const { level, levelRow } = SkillDetailsOf(mid);
    this.imgSkillIcon.SetImage(PassiveSkillIcon(mid));
    this.imgSkillIcon.gray = !level;
    this.imgSkillIcon.OnClick(choose);
    const requiredLevel = levelRow.q_level_up;
    const isLevelTooLow = !level && Mgr.player.mainPlayer.attributeData.level < requiredLevel;
    const state = isLevelTooLow ? `${requiredLevel}级开` : level ? `${level}级` : '未学';
    this.labSkill.SetText(`${levelRow.q_skillName ?? ''} ${state}`);
    this.labkUp.SetText(level ? '可升级' : '可激活');
    this.labkUp.visible = Mgr.skill.CanLevelUp(mid);
  }
}
