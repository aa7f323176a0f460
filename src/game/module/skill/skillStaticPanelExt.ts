import type { MUILabel } from '#engine/ui/base/label';
import { ScrollView } from '#engine/ui/base/scrollView';
import { Q_item } from '#game/data/bean/items';
import { Mgr } from '#game/main/mgr';
import { ResUrl } from '#game/resources/resUrl';
import { SkillStaticPanel } from '#game/ui/skill';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import { ShowRows } from '#game/utils/parts';
import { SkillPower } from '#game/utils/power';
import { SkillModel } from './skillModel';
import { SkillStaticFrameExt } from './skillStaticFrameExt';
import { SkillDetailsOf, SkillEffectText } from './skillTexts';

const columnCount = 2;
const costColors = { enough: 0x8fd67c, missing: 0xff7a5c };

/** Skill page (被动技能): passive skills, which are learned from books. */
export class SkillStaticPanelExt extends SkillStaticPanel {
  private _list!: ScrollView;
  private _frames: readonly SkillStaticFrameExt[] = [];
  private _skillIds: readonly number[] = [];
  private _chosenIndex = 0;
  private readonly _model = new SkillModel();
  /** Notice why the chosen skill can't be levelled up now; empty if it can. */
  private _refusalNotice = '';
  /** The missing books for the chosen skill. */
  private _missingBooks: readonly [model: number, num: number] | null = null;

  override Init(): void {
    super.Init();
    this._list = new ScrollView(this.imgSkills.width, this.imgSkills.height);
    this.imgSkills.addChild(this._list);
    this.btnLearn.OnClick(() => this._LearnSkill());
  }

  SetData(ids: readonly number[]): void {
    this._skillIds = ids;
    this._frames = ShowRows(
      this._list,
      SkillStaticFrameExt,
      ids,
      (frame, mid, i) => frame.SetData(mid, () => this.ChooseSkill(i)),
      columnCount,
    );
    this.ChooseSkill(Math.min(this._chosenIndex, ids.length - 1));
  }

  ChooseSkill(index: number): void {
    if (index < 0) return;
    this._chosenIndex = index;
    for (const [i, frame] of this._frames.entries()) frame.imgSelect.visible = i === index;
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
    this._ScrollToChosen();
    this._model.Show(this.imgModel, this.imgAura);
    MainButtonLight.ShowLight(this.btnLearn);
  }

  private _ScrollToChosen(): void {
    const frame = this._frames[this._chosenIndex];
    if (frame) this._list.ScrollTo(0, this._list.GetInnerSize().height - frame.y - this._list.height);
  }

  override OnHide(): void {
    super.OnHide();
    this._model.Hide();
    MainButtonLight.HideLight(this.btnLearn);
  }
}
