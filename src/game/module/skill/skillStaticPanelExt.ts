import type { MUIGrid } from '#engine/ui/base/grid';
import type { MUIImage } from '#engine/ui/base/image';
import type { MUILabel } from '#engine/ui/base/label';
import { Q_item } from '#game/data/bean/items';
import { Q_skill_model } from '#game/data/bean/skills';
import { Mgr } from '#game/main/mgr';
import { ResUrl } from '#game/resources/resUrl';
import { SkillStaticPanel } from '#game/ui/skill';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import { SkillPower } from '#game/utils/power';
import { SkillModel } from './skillModel';
import { SkillDetailsOf, SkillEffectText } from './skillTexts';

const costColors = { enough: 0x8fd67c, missing: 0xff7a5c };

const SkillNameOf = (mid: number) => Q_skill_model.Get(`${mid}_1`)?.q_skillName ?? '';

interface SkillCell {
  grid: MUIGrid;
  icon: MUIImage;
  label: MUILabel;
  mark: MUILabel;
}

/** Skill page (被动技能): passive skills, which are learned from books. */
export class SkillStaticPanelExt extends SkillStaticPanel {
  private _skillIds: readonly number[] = [];
  private _chosenIndex = 0;
  private readonly _model = new SkillModel();
  /** Notice why the chosen skill can't be levelled up now; empty if it can. */
  private _refusalNotice = '';
  /** The missing books for the chosen skill. */
  private _missingBooks: readonly [model: number, num: number] | null = null;

  private get _Cells(): readonly SkillCell[] {
    const CreateCell = (grid: MUIGrid, icon: MUIImage, label: MUILabel, mark: MUILabel) => ({
      grid,
      icon,
      label,
      mark,
    });
    return [
      CreateCell(this.gridSkillIcon, this.imgSkillIcon, this.labSkill1, this.labkUp),
      CreateCell(this.gridSkillIcon1, this.imgSkillIcon1, this.labSkill2, this.labkUp1),
      CreateCell(this.gridSkillIcon2, this.imgSkillIcon2, this.labSkill3, this.labkUp2),
      CreateCell(this.gridSkillIcon3, this.imgSkillIcon3, this.labSkill4, this.labkUp3),
      CreateCell(this.gridSkillIcon4, this.imgSkillIcon4, this.labSkill5, this.labkUp4),
      CreateCell(this.gridSkillIcon5, this.imgSkillIcon5, this.labSkill6, this.labkUp5),
      CreateCell(this.gridSkillIcon6, this.imgSkillIcon6, this.labSkill7, this.labkUp6),
      CreateCell(this.gridSkillIcon7, this.imgSkillIcon7, this.labSkill8, this.labkUp7),
    ];
  }

  override Init(): void {
    super.Init();
    for (const [i, { icon }] of this._Cells.entries()) {
      icon.SetTouchEnabled(true);
      icon.OnClick(() => this.ChooseSkill(i));
    }
    this.btnLearn.OnClick(() => this._LearnSkill());
  }

  SetData(ids: readonly number[]): void {
    this._skillIds = ids;
    for (const [i, { grid, icon, label, mark }] of this._Cells.entries()) {
      const mid = ids[i];
      for (const part of [grid, icon, label, mark]) part.visible = mid !== undefined;
      if (mid === undefined) continue;
      const level = Mgr.skill.skillInfos.Get(mid)?.FullLevel() ?? 0;
      icon.SetImage(ResUrl.GetSkillIconKey(mid) ?? '');
      icon.gray = !level;
      const requiredLevel = SkillDetailsOf(mid).levelRow.q_level_up;
      const isLevelTooLow = !level && Mgr.player.mainPlayer.attributeData.level < requiredLevel;
      label.SetText(`${SkillNameOf(mid)} ${isLevelTooLow ? `${requiredLevel}级开` : level ? `${level}级` : '未学'}`);
      mark.SetText(level ? '可升级' : '可激活');
      mark.visible = Mgr.skill.CanLevelUp(mid);
    }
    this.ChooseSkill(Math.min(this._chosenIndex, ids.length - 1));
  }

  ChooseSkill(index: number): void {
    if (index < 0) return;
    this._chosenIndex = index;
    const { icon } = this._Cells[index];
    const { imgSelect } = this;
    imgSelect.setPosition(icon.x + (icon.width - imgSelect.width) / 2, icon.y + (icon.height - imgSelect.height) / 2);
    this._ShowDetail(this._skillIds[index]);
  }

  private _ShowDetail(mid: number): void {
    const { level, row, levelRow, nextRow } = SkillDetailsOf(mid);
    this.imgIcon.SetImage(ResUrl.GetSkillIconKey(mid) ?? '');
    this.imgIcon.gray = !level;
    this.labSkillName.SetText(levelRow.q_skillName ?? '');
    this.labType1.SetText(row.q_tips ?? '');
    this.labLevel1.SetText(`${level}/${levelRow.q_max_level}`);
    this.labIsActive.visible = !level;
    this.labXiaoguo.SetHtmlText(level ? SkillEffectText(row, levelRow) : '');
    this._ShowPower(this.labZhanli, this.labZhanli1, level ? SkillPower(levelRow.q_skillID, level) : 0);
    this.labXiaoguo1.SetHtmlText(nextRow ? SkillEffectText(row, nextRow) : '');
    this._ShowPower(this.labZhanli2, this.labZhanli21, nextRow ? SkillPower(nextRow.q_skillID, nextRow.q_grade) : 0);
    this.labMaxLevel.visible = !nextRow;
    this.btnLearn.visible = this.labCailiao.visible = this.labCailiao1.visible = nextRow !== null;
    this._refusalNotice = '';
    this._missingBooks = null;
    const isLevelTooLow = Mgr.player.mainPlayer.attributeData.level < levelRow.q_level_up;
    this.btnLearn.SetTitleText(isLevelTooLow ? `${levelRow.q_level_up}级可修` : level ? '升 级' : '激 活');
    if (!nextRow) return;
    const isMissingBooks = Mgr.backpack.GetItemNumber(nextRow.q_upgrade_item, true) < nextRow.q_upgrade_item_num;
    const ownedCount = Mgr.backpack.GetItemNumber(nextRow.q_upgrade_item, true);
    this.labCailiao1.SetText(
      `${Q_item.Get(nextRow.q_upgrade_item)?.q_name ?? ''} ${ownedCount}/${nextRow.q_upgrade_item_num}`,
    );
    this.labCailiao1.SetColor(isMissingBooks ? costColors.missing : costColors.enough);
    this._missingBooks = isMissingBooks ? [nextRow.q_upgrade_item, nextRow.q_upgrade_item_num - ownedCount] : null;
    if (isLevelTooLow) this._refusalNotice = '请先提升角色等级';
  }

  private _ShowPower(caption: MUILabel, number: MUILabel, power: number): void {
    caption.visible = number.visible = power > 0;
    number.SetText(`+${power}`);
  }

  private _LearnSkill(): void {
    if (this._refusalNotice) Mgr.tips.ShowNotice(this._refusalNotice);
    else if (this._missingBooks) Mgr.shop.OnItemMissing(...this._missingBooks, '升级材料不足');
    else Mgr.skill.SendReqLevelUpSkillMessage(this._skillIds[this._chosenIndex]);
  }

  /** Chooses a skill that can be levelled up now, if the chosen one can't. */
  override OnShow(): void {
    super.OnShow();
    const readyIndex = this._skillIds.findIndex((mid) => Mgr.skill.CanLevelUp(mid));
    if (readyIndex >= 0 && !Mgr.skill.CanLevelUp(this._skillIds[this._chosenIndex])) this.ChooseSkill(readyIndex);
    this._model.Show(this.imgModel, this.imgAura);
    MainButtonLight.ShowLight(this.btnLearn);
  }

  override OnHide(): void {
    super.OnHide();
    this._model.Hide();
    MainButtonLight.HideLight(this.btnLearn);
  }
}
