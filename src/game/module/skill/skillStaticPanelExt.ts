import type { MUILabel } from '#engine/ui/base/label';
import { ScrollView } from '#engine/ui/base/scrollView';
import { Q_item } from '#game/data/bean/items';
import { Mgr } from '#game/main/mgr';
import { SkillStaticPanel } from '#game/ui/skill';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import { ShowRows } from '#game/utils/parts';
import { SkillModel } from './skillModel';
import { SkillStaticFrameExt } from './skillStaticFrameExt';
import { PassiveSkillIcon, SkillDetailsOf, SkillEffectText } from './skillTexts';

const columnCount = 2;
const costColors = { enough: 0x8fd67c, missing: 0xff7a5c };

/** Skill page (被动技能): passive skills, which are learned from books. */
export class SkillStaticPanelExt extends SkillStaticPanel {
  private _list!: ScrollView;
  private _frames: readonly SkillStaticFrameExt[] = [];
  private _skillIds: readonly number[] = [];
  private _chosenIndex = 0;
  private readonly _model = new SkillModel();
  /** The player's level is too low for the next level of the chosen skill. */
  private _isPlayerLevelTooLow = false;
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
    this.imgIcon.SetImage(PassiveSkillIcon(mid));
    this.imgIcon.gray = !level;
    this.labSkillName.SetText(levelRow.q_skillName ?? '');
    this.labType1.SetText(row.q_tips ?? '');
    this.labLevel1.SetText(`${level}/${levelRow.q_max_level}`);
    this.labIsActive.visible = !level;
    this.labXiaoguo.SetHtmlText(level ? SkillEffectText(row, levelRow) : '');
    this._ShowPower(this.labZhanli, this.labZhanli1, level ? levelRow.q_fight_bonus : 0);
    this.labXiaoguo1.SetHtmlText(nextRow ? SkillEffectText(row, nextRow) : '');
    this._ShowPower(this.labZhanli2, this.labZhanli21, nextRow?.q_fight_bonus ?? 0);
    this.labMaxLevel.visible = !nextRow;
    this.btnLearn.visible = this.labCailiao.visible = this.labCailiao1.visible = nextRow !== null;
    this._isPlayerLevelTooLow = Mgr.player.mainPlayer.attributeData.level < levelRow.q_level_up;
    this._missingBooks = null;
    this.btnLearn.SetTitleText(level ? '升级' : '激活');
    if (!nextRow) return;
    const ownedCount = Mgr.backpack.GetItemNumber(nextRow.q_upgrade_item, true);
    const isMissingBooks = ownedCount < nextRow.q_upgrade_item_num;
    this.labCailiao1.SetText(
      `${Q_item.Get(nextRow.q_upgrade_item)?.q_name ?? ''} ${ownedCount}/${nextRow.q_upgrade_item_num}`,
    );
    this.labCailiao1.SetColor(isMissingBooks ? costColors.missing : costColors.enough);
    this._missingBooks = isMissingBooks ? [nextRow.q_upgrade_item, nextRow.q_upgrade_item_num - ownedCount] : null;
  }

  private _ShowPower(caption: MUILabel, number: MUILabel, power: number): void {
    caption.visible = number.visible = power > 0;
    number.SetText(`+${power}`);
  }

  private _LearnSkill(): void {
    const [missingBooks, missingNotice] = [this._missingBooks, '升级材料不足'];
    // Books for sale would be of no use yet.
    if (missingBooks && this._isPlayerLevelTooLow) Mgr.tips.ShowNotice(missingNotice);
    else if (missingBooks) Mgr.shop.OnItemMissing(...missingBooks, missingNotice);
    else if (this._isPlayerLevelTooLow) Mgr.tips.ShowNotice('请先提升角色等级');
    else Mgr.skill.SendReqLevelUpSkillMessage(this._skillIds[this._chosenIndex]);
  }

  override OnShow(): void {
    super.OnShow();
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
