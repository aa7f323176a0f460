import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { Q_skill_model, Q_skill_public } from '#game/data/bean/skills';
import { GridInteractionType } from '#game/data/gridEnums';
import { Mgr } from '#game/main/mgr';
import { SkillEffectText } from '#game/module/skill/skillTexts';
import { SkillTips } from '#game/ui/growth';
import { GridUtil, type SkillVo } from '#game/utils/gridUtil';
import { log, logError } from '#platform/log';

/** Tips of a skill. For a skill of a growth line they say at which rank it opens. */
export class SkillTipsExt extends SkillTips {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  override isClosePanel = true;

  override Init(): void {
    super.Init();
    this.OnClick(() => Mgr.uiMgr.HidePanel(this));
  }

  Updatedata(skill: SkillVo | null | undefined, kind: number): void {
    if (!skill?.skillmid) {
      logError(skill ? 'SkillTipsExt:ERROR_MID' : 'SkillTipsExt:ERROR_skillVo');
      return;
    }
    const { skillmid: id, skilllv: level = 0 } = skill;
    const row = Q_skill_model.Get(`${id}_${Math.max(1, level)}`);
    const model = Q_skill_public.Get(id);
    if (!row || !model) {
      log(`SkillTipsExt 配置的技能ID:${id} 不存在：${row ? '' : 'q_skillmodel'}${model ? '' : 'q_skillpublic'}`);
      return;
    }
    GridUtil.SetSkillGridByMID(GridInteractionType.BLACK, this.gridIcon, id, level);
    this.gridIcon.SetTouchEnabled(false);
    this.labName.SetText(`${row.q_skillName ?? ''}${level > 0 ? ` ${level}级` : ''}`);
    this.labCue.SetHtmlText(SkillEffectText(model, row));
    this.labCue1.SetText(level > 0 ? '已激活' : this._UnlockText(skill, kind));
  }

  private _UnlockText({ skillParameter }: SkillVo, kind: number): string {
    if (kind !== GridInteractionType.RESLINESKILLSHOW) return '未激活';
    const unlock = skillParameter as { reslinetype: number; reslinelayer: number } | undefined;
    if (unlock)
      return `${Mgr.resline.GetNameByType(unlock.reslinetype)}进阶到${Math.max(1, unlock.reslinelayer)}阶开启`;
    logError('SkillTipsExt:ERROR_skillParameter');
    return '未激活';
  }
}
