import { AttributeData } from '#game/data/attributeData';
import { EnumAttribute, EnumMoney } from '#game/data/attributeIds';
import { Q_character } from '#game/data/bean/characters';
import { Q_guild_skill } from '#game/data/bean/guilds';
import { EnumEventType } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import { GuildSkillPanel } from '#game/ui/guild';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import { ParseUtil } from '#game/utils/parseUtil';
import { ShowRows } from '#game/utils/parts';
import { GuildSkillItemExt } from './guildSkillItemExt';

const { ATTACK, DEFEND, MAX_BASEHP } = EnumAttribute;
const attributeNames: Readonly<Record<number, string>> = { [ATTACK]: '攻击', [DEFEND]: '防御', [MAX_BASEHP]: '生命' };
const unitsPerPercent = 100;
const rateDenominator = 10_000;
const affordableColor = 0xa9dd8d;
const unaffordableColor = 0xff8a74;

/** The basic value of an attribute at the player's level. */
function BasicValueOf(attribute: number): number {
  const row = Q_character.Get(Mgr.player.mainPlayer.attributeData.level);
  return ParseUtil.ReadAttributes(row?.q_attribute).find(({ type }) => type === attribute)?.value ?? 0;
}

/** Guild page (帮派技能): the list of skills at the left, the chosen one in the middle. */
export class GuildSkillPanelExt extends GuildSkillPanel {
  private _chosenSkillId = 0;

  override Init(): void {
    super.Init();
    this.labNextRateMax.visible = false;
    this.btnSkillUp.OnClick(() => this._LevelUpSkill());
    this.UpdateOn(EnumEventType.GAME_GOODS_CHANGED);
  }

  override OnShow(): void {
    super.OnShow();
    MainButtonLight.ShowLight(this.btnSkillUp);
    this.RequestData();
    this.Update();
  }

  RequestData(): void {
    Mgr.guild.SendReqGuildSkillInfoMessage();
  }

  override OnHide(): void {
    super.OnHide();
    MainButtonLight.HideLight(this.btnSkillUp);
  }

  override Update(): void {
    const skills = Mgr.guild.guildSkillMap.Values();
    if (!skills.some(({ mid }) => mid === this._chosenSkillId)) this._chosenSkillId = skills[0]?.mid ?? 0;
    ShowRows(this.imgLeft, GuildSkillItemExt, skills, (row, skill) => {
      row.SetData(skill, skill.mid === this._chosenSkillId, Mgr.guild.CanLevelUpSkill(skill));
      row.SetTouchEnabled(true);
      row.OnClick(() => {
        this._chosenSkillId = skill.mid;
        this.Update();
      });
    });
    this._ShowChosenSkill();
  }

  private get _row(): Q_guild_skill | undefined {
    const level = Mgr.guild.guildSkillMap.Get(this._chosenSkillId)?.level ?? 0;
    return Q_guild_skill.Get(`${this._chosenSkillId}_${level}`);
  }

  private get _contribution(): number {
    return Mgr.player.mainPlayer.attributeData.GetAttribute(EnumMoney.GUILDDEVOTE, AttributeData.Money);
  }

  private _ShowChosenSkill(): void {
    const { _row: row } = this;
    if (!row) return;
    const next = Q_guild_skill.Get(`${row.q_skill_id}_${row.q_level + 1}`);
    const name = attributeNames[row.q_attribute] ?? '';
    const base = BasicValueOf(row.q_attribute);
    this.labLevel.FormatHtmlText(`${row.q_name ?? ''}${row.q_level}级`);
    this.imgSkill.SetImage(`other/banghui/skill/image/ico1/${row.q_skill_id}.png`);
    for (const label of [this.labCurRate, this.labNextRate, this.labCurAttr]) label.FormatHtmlText(name);
    this.labCurRateValue.FormatHtmlText(row.q_attribute_rate / unitsPerPercent);
    this.labNextRateValue.FormatHtmlText((next?.q_attribute_rate ?? 0) / unitsPerPercent);
    this.labCurAttrValue.FormatHtmlText(base + Math.trunc((base * row.q_attribute_rate) / rateDenominator));
    this.lab1.visible = this.labNextRate.visible = this.labNextRateValue.visible = !!next;
    this.labNextRateMax.visible = !next;
    this.labNum.SetColor(this._contribution >= row.q_levelup ? affordableColor : unaffordableColor);
    this.labNum.FormatHtmlText(this._contribution, row.q_levelup);
  }

  private _LevelUpSkill(): void {
    const { _row: row } = this;
    if (!row) return;
    if (Mgr.guild.IsFullGuildSkill(row.q_skill_id, row.q_level)) Mgr.tips.ShowNotice('已满级');
    else if (this._contribution < row.q_levelup) Mgr.tips.ShowNotice('帮贡度不足');
    else Mgr.guild.SendReqGuildSkillLevelUpMessage(row.q_skill_id);
  }
}
