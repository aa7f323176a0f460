import { Fq } from '#engine/tool/fq';
import { ErrorText } from '#engine/tool/toolBase';
import { EnumResline } from '#game/data/enumResline';
import { Mgr } from '#game/main/mgr';
import { IsItemComposableWithinType } from '#game/module/refining/composeChecks';
import { EnumItemForgeType } from '#game/module/refining/composeRules';
import { DuanzaoTypeEnum as pages } from '#game/module/refining/forgePages';
import { ElseStrongEnum as types } from './elseStrongEnum';
import { IsImprovementOpen } from './improvementPages';

/** An improvement that may be available. The cue's texts are made of its Chinese words, such as 可进阶, 坐骑进阶, 前往进阶. */
export interface Improvement {
  type: number;
  subject: string;
  action: string;
  /** Used in the title in place of `action`. */
  title?: string;
  isAvailable(): unknown;
  /** True if it is listed, but has no cue. */
  isQuiet?(): boolean;
}

const { HORSE, DRAGON, GUANGWU, WUXUE, STEP, BAOQI, JIANLING } = EnumResline;

/** Returns the improvements of a growth line: advancement, skills and pills. */
function ImprovementsOfLine(type: number, line: number, name: string): Improvement[] {
  const getLine = () => Mgr.resline.GetMgrByType(line);
  // The blessing of these lines expires, so the player decides when to begin.
  const isQuiet = () => line !== JIANLING && (getLine().row?.q_reset_time ?? 0) > 0;
  return [
    { type, subject: `${name}进阶`, action: '进阶', isAvailable: () => getLine().IsEnableUpgrade(), isQuiet },
    { type, subject: `${name}技能升级`, action: '升级', isAvailable: () => getLine().IsResSkillEnableUp(), isQuiet },
    {
      type,
      isQuiet,
      subject: `${name}潜能丹`,
      action: '使用',
      title: line === HORSE ? '使用' : '进阶',
      isAvailable: () => getLine().IsDanUsable(),
    },
  ];
}

const ForgeImprovement = (type: number, page: number, subject: string, action: string): Improvement => ({
  type,
  subject,
  action,
  isAvailable: () => Mgr.refining.pageMarks.get(page)?.count,
});
const CombiningImprovement = (recipeType: number, subject: string): Improvement => ({
  type: types.ELSE_COMPOSE,
  subject,
  action: '合成',
  isAvailable: () => IsItemComposableWithinType(recipeType),
});

/** All improvements, except for the book boy's own rank and moves. Of each type the first available one is shown. */
const improvements: readonly Improvement[] = [
  { type: types.ELSE_CHENGHAO, subject: '角色称号', action: '激活', isAvailable: () => Mgr.title.titlesMark.count },
  { type: types.ELSE_TOUXIAN, subject: '角色头衔', action: '晋升', isAvailable: () => Mgr.title.headTitleMark.count },
  { type: types.ELSE_ZHANJIA, subject: '光羽', action: '淬炼', isAvailable: () => Mgr.armor.mark.count },
  ...ImprovementsOfLine(types.ELSE_RIDE, HORSE, '坐骑'),
  ...ImprovementsOfLine(types.ELSE_DRAGON, DRAGON, '法器'),
  ...ImprovementsOfLine(types.ELSE_GUANGWU, GUANGWU, '光武'),
  ...ImprovementsOfLine(types.ELSE_WUXUE, WUXUE, '武学'),
  ...ImprovementsOfLine(types.ELSE_STEP, STEP, '脚印'),
  ...ImprovementsOfLine(types.ELSE_BAOQI, BAOQI, '宝骑'),
  ...ImprovementsOfLine(types.ELSE_JIANLING, JIANLING, '剑灵'),
  { type: types.ELSE_SKILL, subject: '技能', action: '升级', isAvailable: () => Mgr.skill.mark.count },
  ForgeImprovement(types.ELSE_UP, pages.EQUIP_UP, '装备强化', '强化'),
  ForgeImprovement(types.ELSE_INLAY, pages.EQUIP_INLAY, '宝石镶嵌', '镶嵌'),
  CombiningImprovement(EnumItemForgeType.STONE, '宝石合成'),
  CombiningImprovement(EnumItemForgeType.PLAYER_EQUIP, '装备合成'),
  ForgeImprovement(types.ELSE_MELTING, pages.EQUIP_MELTING, '装备熔炼', '熔炼'),
  ForgeImprovement(types.ELSE_REFINE, pages.EQUIP_REFINE, '装备精炼', '精炼'),
  ForgeImprovement(types.ELSE_SUIT, pages.EQUIP_SUIT, '套装打造', '打造'),
  {
    type: types.ELSE_GUILDSKILL,
    subject: '帮会技能',
    action: '升级',
    isAvailable: () => Mgr.guild.skillMark.count > 0,
  },
  {
    type: types.ELSE_YIRONG,
    subject: '角色易容',
    action: '激活',
    isAvailable: () => Mgr.disguise.mark.count && Mgr.disguise.CanActivateAny(),
  },
  { type: types.ELSE_YIRONG, subject: '易容进阶', action: '进阶', isAvailable: () => Mgr.disguise.mark.count },
  { type: types.ELSE_TUJIAN, subject: '图鉴', action: '激活', isAvailable: () => Mgr.tujian.mark.count },
  { type: types.ELSE_SHIZHUANG, subject: '时装', action: '激活', isAvailable: () => Mgr.fasion.mark.count },
  {
    type: types.ELSE_MORVEL,
    subject: '太玄阵',
    action: '升级',
    isAvailable: () => Mgr.gossip.canUpRazez,
  },
  { type: types.ELSE_SHENBING, subject: '神兵锤炼', action: '锤炼', isAvailable: () => Mgr.godarm.mark.count },
];

/** Improvements whose check has thrown an error, which is logged only once. */
const failedImprovements = new Set<Improvement>();

/** An error in one check must not stop the others. */
function IsAvailable(improvement: Improvement): boolean {
  try {
    return !!improvement.isAvailable();
  } catch (error) {
    if (!failedImprovements.has(improvement)) Fq.Error(ErrorText(`StrongModMgr ${improvement.subject}`, error));
    failedImprovements.add(improvement);
    return false;
  }
}

/** Returns the improvements that are available now, one for each type. */
export function AvailableImprovements(): Map<number, Improvement> {
  const improvementByType = new Map<number, Improvement>();
  for (const improvement of improvements)
    if (!improvementByType.has(improvement.type) && IsImprovementOpen(improvement.type) && IsAvailable(improvement))
      improvementByType.set(improvement.type, improvement);
  return improvementByType;
}
