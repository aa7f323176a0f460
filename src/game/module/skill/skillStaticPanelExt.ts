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
import { Master } from './master';
import { EffectOf, SightOf } from './skillTexts';

const costColours = { enough: 0x8fd67c, short: 0xff7a5c };

const NameOf = (mid: number) => Q_skill_model.Get(`${mid}_1`)?.q_skillName ?? '';

interface Cell {
  grid: MUIGrid;
  icon: MUIImage;
  label: MUILabel;
  mark: MUILabel;
}

/** What makes one stronger without a blow: it is learned from books. */
export class SkillStaticPanelExt extends SkillStaticPanel {
  private _ids: readonly number[] = [];
  private _chosen = 0;
  private readonly _master = new Master();
  /** Why the chosen one can't be raised. */
  private _refusal = '';
  private _missing: readonly [model: number, num: number] | null = null;

  private get _Cells(): readonly Cell[] {
    const Of = (grid: MUIGrid, icon: MUIImage, label: MUILabel, mark: MUILabel) => ({ grid, icon, label, mark });
    return [
      Of(this.gridSkillIcon, this.imgSkillIcon, this.labSkill1, this.labkUp),
      Of(this.gridSkillIcon1, this.imgSkillIcon1, this.labSkill2, this.labkUp1),
      Of(this.gridSkillIcon2, this.imgSkillIcon2, this.labSkill3, this.labkUp2),
      Of(this.gridSkillIcon3, this.imgSkillIcon3, this.labSkill4, this.labkUp3),
      Of(this.gridSkillIcon4, this.imgSkillIcon4, this.labSkill5, this.labkUp4),
      Of(this.gridSkillIcon5, this.imgSkillIcon5, this.labSkill6, this.labkUp5),
      Of(this.gridSkillIcon6, this.imgSkillIcon6, this.labSkill7, this.labkUp6),
      Of(this.gridSkillIcon7, this.imgSkillIcon7, this.labSkill8, this.labkUp7),
    ];
  }

  override Init(): void {
    super.Init();
    for (const [i, { icon }] of this._Cells.entries()) {
      icon.SetTouchEnabled(true);
      icon.OnClick(() => this.Choose(i));
    }
    this.btnLearn.OnClick(() => this._Learn());
  }

  SetData(ids: readonly number[]): void {
    this._ids = ids;
    for (const [i, { grid, icon, label, mark }] of this._Cells.entries()) {
      const mid = ids[i];
      for (const part of [grid, icon, label, mark]) part.visible = mid !== undefined;
      if (mid === undefined) continue;
      const level = Mgr.skill.skillInfos.Get(mid)?.FullLevel() ?? 0;
      icon.SetImage(ResUrl.GetSkillIconKey(mid) ?? '');
      icon.gray = !level;
      const opens = SightOf(mid).now.q_level_up;
      const isAhead = !level && Mgr.player.mainPlayer.attributeData.level < opens;
      label.SetText(`${NameOf(mid)} ${isAhead ? `${opens}级开` : level ? `${level}级` : '未学'}`);
      mark.SetText(level ? '可升级' : '可激活');
      mark.visible = Mgr.skill.IsReady(mid);
    }
    this.Choose(Math.min(this._chosen, ids.length - 1));
  }

  Choose(at: number): void {
    if (at < 0) return;
    this._chosen = at;
    const { icon } = this._Cells[at];
    const { imgSelect } = this;
    imgSelect.setPosition(icon.x + (icon.width - imgSelect.width) / 2, icon.y + (icon.height - imgSelect.height) / 2);
    this._ShowDetail(this._ids[at]);
  }

  private _ShowDetail(mid: number): void {
    const { level, row, now, next } = SightOf(mid);
    this.imgIcon.SetImage(ResUrl.GetSkillIconKey(mid) ?? '');
    this.imgIcon.gray = !level;
    this.labSkillName.SetText(now.q_skillName ?? '');
    this.labType1.SetText(row.q_tips ?? '');
    this.labLevel1.SetText(`${level}/${now.q_max_level}`);
    this.labIsActive.visible = !level;
    this.labXiaoguo.SetHtmlText(level ? EffectOf(row, now) : '');
    this._ShowPower(this.labZhanli, this.labZhanli1, level ? SkillPower(now.q_skillID, level) : 0);
    this.labXiaoguo1.SetHtmlText(next ? EffectOf(row, next) : '');
    this._ShowPower(this.labZhanli2, this.labZhanli21, next ? SkillPower(next.q_skillID, next.q_grade) : 0);
    this.labMaxLevel.visible = !next;
    this.btnLearn.visible = this.labCailiao.visible = this.labCailiao1.visible = next !== null;
    this._refusal = '';
    this._missing = null;
    const isEarly = Mgr.player.mainPlayer.attributeData.level < now.q_level_up;
    this.btnLearn.SetTitleText(isEarly ? `${now.q_level_up}级可修` : level ? '升 级' : '激 活');
    if (!next) return;
    const isShort = Mgr.backpack.GetItemNumber(next.q_upgrade_item, true) < next.q_upgrade_item_num;
    const have = Mgr.backpack.GetItemNumber(next.q_upgrade_item, true);
    this.labCailiao1.SetText(`${Q_item.Get(next.q_upgrade_item)?.q_name ?? ''} ${have}/${next.q_upgrade_item_num}`);
    this.labCailiao1.SetColor(isShort ? costColours.short : costColours.enough);
    this._missing = isShort ? [next.q_upgrade_item, next.q_upgrade_item_num - have] : null;
    if (isEarly) this._refusal = '请先提升角色等级';
  }

  private _ShowPower(words: MUILabel, number: MUILabel, power: number): void {
    words.visible = number.visible = power > 0;
    number.SetText(`+${power}`);
  }

  private _Learn(): void {
    if (this._refusal) Mgr.tips.ShowNotice(this._refusal);
    else if (this._missing) Mgr.shop.Lack(...this._missing, '升级材料不足');
    else Mgr.skill.SendReqLevelUpSkillMessage(this._ids[this._chosen]);
  }

  /** It opens on one that can be raised now. */
  override OnShow(): void {
    super.OnShow();
    const ready = this._ids.findIndex((mid) => Mgr.skill.IsReady(mid));
    if (ready >= 0 && !Mgr.skill.IsReady(this._ids[this._chosen])) this.Choose(ready);
    this._master.Enter(this.imgModel, this.imgAura);
    MainButtonLight.ShowLight(this.btnLearn);
  }

  override OnHide(): void {
    super.OnHide();
    this._master.Leave();
    MainButtonLight.HideLight(this.btnLearn);
  }
}
