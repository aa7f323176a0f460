import { Fq } from '#engine/tool/fq';
import { ErrorText } from '#engine/tool/toolBase';
import { EnumResline } from '#game/data/enumResline';
import { Mgr } from '#game/main/mgr';
import { IsItemComposableWithinType } from '#game/module/refining/composeChecks';
import { EnumItemForgeType } from '#game/module/refining/composeRules';
import { DuanzaoTypeEnum as pages } from '#game/module/refining/forgePages';
import { ElseStrongEnum as types } from './elseStrongEnum';
import { IsOpen } from './strongWays';

/** Something that can be done, as its cue tells it: 可进阶, 坐骑进阶, 前往进阶. */
export interface Check {
  type: number;
  what: string;
  deed: string;
  /** Where the title speaks of another deed than the button. */
  title?: string;
  IsReady(): unknown;
}

const { HORSE, DRAGON, GUANGWU, WUXUE, STEP, SHUTONG, BAOQI, JIANLING, ZHAOSHI } = EnumResline;

/** A line can be fed, its skills read up, its pills taken. */
function OfLine(type: number, line: number, name: string): Check[] {
  const Line = () => Mgr.resline.GetMgrByType(line);
  return [
    { type, what: `${name}进阶`, deed: '进阶', IsReady: () => Line().IsEnableUpgrade() },
    { type, what: `${name}技能升级`, deed: '升级', IsReady: () => Line().IsResSkillEnableUp() },
    {
      type,
      what: `${name}潜能丹`,
      deed: '使用',
      title: line === HORSE ? '使用' : '进阶',
      IsReady: () => Line().IsDanUsable(),
    },
  ];
}

const OfForge = (type: number, page: number, what: string, deed: string): Check => ({
  type,
  what,
  deed,
  IsReady: () => Mgr.refining.pageMarks.get(page)?.count,
});
const OfRecipes = (kind: number, what: string): Check => ({
  type: types.ELSE_COMPOSE,
  what,
  deed: '合成',
  IsReady: () => IsItemComposableWithinType(kind),
});

/** Of each type the first that is ready speaks for it. */
const checks: readonly Check[] = [
  { type: types.ELSE_CHENGHAO, what: '角色称号', deed: '激活', IsReady: () => Mgr.title.titles.count },
  { type: types.ELSE_TOUXIAN, what: '角色头衔', deed: '晋升', IsReady: () => Mgr.title.rank.count },
  { type: types.ELSE_ZHANJIA, what: '光羽', deed: '淬炼', IsReady: () => Mgr.armor.mark.count },
  ...OfLine(types.ELSE_RIDE, HORSE, '坐骑'),
  ...OfLine(types.ELSE_DRAGON, DRAGON, '法器'),
  ...OfLine(types.ELSE_GUANGWU, GUANGWU, '光武'),
  ...OfLine(types.ELSE_WUXUE, WUXUE, '武学'),
  ...OfLine(types.ELSE_STEP, STEP, '脚印'),
  ...OfLine(types.ELSE_SHUTONG, SHUTONG, '书童'),
  ...OfLine(types.ELSE_BAOQI, BAOQI, '宝骑'),
  ...OfLine(types.ELSE_JIANLING, JIANLING, '剑灵'),
  ...OfLine(types.ELSE_JIANZAHO, ZHAOSHI, '招式'),
  { type: types.ELSE_SKILL, what: '技能', deed: '升级', IsReady: () => Mgr.skill.mark.count },
  OfForge(types.ELSE_UP, pages.EQUIP_UP, '装备强化', '强化'),
  OfForge(types.ELSE_INLAY, pages.EQUIP_INLAY, '宝石镶嵌', '镶嵌'),
  OfRecipes(EnumItemForgeType.STONE, '宝石合成'),
  OfRecipes(EnumItemForgeType.PLAYER_EQUIP, '装备合成'),
  OfForge(types.ELSE_MELTING, pages.EQUIP_MELTING, '装备熔炼', '熔炼'),
  OfForge(types.ELSE_REFINE, pages.EQUIP_REFINE, '装备精炼', '精炼'),
  OfForge(types.ELSE_SUIT, pages.EQUIP_SUIT, '套装打造', '打造'),
  {
    type: types.ELSE_GUILDSKILL,
    what: '帮会技能',
    deed: '升级',
    IsReady: () => Mgr.guild.skillMark.count > 0,
  },
  {
    type: types.ELSE_YIRONG,
    what: '角色易容',
    deed: '激活',
    IsReady: () => Mgr.disguise.mark.count && Mgr.disguise.CanActivateAny(),
  },
  { type: types.ELSE_YIRONG, what: '易容进阶', deed: '进阶', IsReady: () => Mgr.disguise.mark.count },
  { type: types.ELSE_TUJIAN, what: '图鉴', deed: '激活', IsReady: () => Mgr.tujian.mark.count },
  { type: types.ELSE_SHIZHUANG, what: '时装', deed: '激活', IsReady: () => Mgr.fasion.mark.count },
  {
    type: types.ELSE_MORVEL,
    what: '墨澜阵',
    deed: '升级',
    IsReady: () => Mgr.gossip.canUpRazez,
  },
  { type: types.ELSE_SHENBING, what: '神兵锤炼', deed: '锤炼', IsReady: () => Mgr.godarm.mark.count },
];

const faulty = new Set<Check>();

/** One that fails is no reason to do without the others. */
function IsReady(check: Check): boolean {
  try {
    return !!check.IsReady();
  } catch (error) {
    if (!faulty.has(check)) Fq.Error(ErrorText(`StrongModMgr ${check.what}`, error));
    faulty.add(check);
    return false;
  }
}

/** What the player can do now, one for each type. */
export function ReadyNow(): Map<number, Check> {
  const ready = new Map<number, Check>();
  for (const check of checks)
    if (!ready.has(check.type) && IsOpen(check.type) && IsReady(check)) ready.set(check.type, check);
  return ready;
}
