/*
 * Splits a player's combat power into main parts and subparts, computes each from possessions and
 * table rows, and compares two players part by part. A main part leads to a group of functions
 * keyed by subpart; all growth lines share one group, which finds the line's type from the main
 * part. Both players' data are first brought into the same form, so the same functions serve both.
 * Missing lines and unknown parts count as 0. The same part numbers decide whether a feature is
 * open and which page raises it.
 */
import { Q_disguise, Q_disguise_advance, Q_disguise_upgrade } from '#game/data/bean/disguise';
import { Q_resline_addition } from '#game/data/bean/growthLines';
import { Q_item_simpact } from '#game/data/bean/items';
import { Q_skill_public } from '#game/data/bean/skills';
import { EnumResline } from '#game/data/enumResline';
import { Mgr } from '#game/main/mgr';
import type { DisguiseInfo } from '#game/module/disguise/disguiseMessages';
import type { PlayerBriefInfo } from '#game/module/player/playerRecords';
import { LinePillsOf, LineStepKey, LineStepRow } from '#game/module/resline/lineSteps';
import type { ReslineDataInfo } from '#game/module/resline/reslineMessages';
import type { SkillInfo } from '#game/module/skill/skillMessages';
import { ElseStrongEnum as ways } from '#game/module/strong/elseStrongEnum';
import { IsImprovementOpen as IsWayOpen, OpenImprovement as OpenWay } from '#game/module/strong/improvementPages';
import { StrengtheningRowOf } from '#game/utils/forgeRules';
import { AddSuitBonus } from '#game/utils/gearPower';
import { ParseUtil } from '#game/utils/parseUtil';
import { type Attributes, PowerOf as PowerIn, SkillPower } from '#game/utils/power';
import { BtnGroupUtil as functions } from '#game/ways/btnGroupUtil';
import { lineLinkIds } from '#game/ways/lineFunctions';
import { OpenFuncUtil } from '#game/ways/openFuncUtil';
import { EnumZhanliType as kinds } from './enumZhanliType';
import { gearTypes, OwnPossessions, type Possessions, PossessionsOf } from './possessions';

export interface SubPower {
  main: number;
  sub: number;
  name: string;
  powerSelf: number;
  powerOther: number;
}

/**
 * Its two powers are the sums over its subparts, so they can't disagree with the rows in sub.
 */
export interface MainPower {
  name: string;
  main: number;
  sub: SubPower[];
  powerSelf: number;
  powerOther: number;
}

/**
 * The main part is passed along because growth lines share their functions and need it to find
 * their line. The other groups ignore it.
 */
type PowerFunction = (of: Possessions, main: number) => number;

/** Some main parts that have the same subparts: their names, and how each is computed. */
interface PartGroup {
  names: Readonly<Record<number, string>>;
  /**
   * The keys also serve as the list of subparts: one without a function here is left out of the
   * comparison, even if it has a name.
   */
  values: Readonly<Record<number, PowerFunction>>;
}

const starsPerRank = 10;
/** A transformation pill adds this share of the combat power that the line's rank gives. */
const transformationPillShare = 0.01;

/**
 * Null or empty text gives 0, so callers can pass a field of a row that may be missing.
 */
const TextPower = (text: string | null | undefined): number => Mgr.fightpower.GetFightPower(text);
const ItemPower = (model: number): number => TextPower(Q_item_simpact.Get(model)?.q_attribute);

function SumOf<T>(list: Iterable<T>, ValueOf: (one: T) => number): number {
  let sum = 0;
  for (const one of list) sum += ValueOf(one);
  return sum;
}

/**
 * Takes only the two fields it needs, so that DisguisePower can pass a pair it has put together
 * itself.
 */
const LearnedSkillPower = ({ skillModelId, skillLevel }: Pick<SkillInfo, 'skillModelId' | 'skillLevel'>): number =>
  SkillPower(skillModelId, skillLevel);

// Growth lines

const growthLineByPart: Readonly<Record<number, number>> = {
  [kinds.ZUOQI]: EnumResline.HORSE,
  [kinds.GUANGWU]: EnumResline.GUANGWU,
  [kinds.SHUTONG]: EnumResline.SHUTONG,
  [kinds.BAIQI]: EnumResline.BAOQI,
  [kinds.FAQI]: EnumResline.DRAGON,
  [kinds.WUXUE]: EnumResline.WUXUE,
  [kinds.JIANQIAO]: EnumResline.SCABBARD,
  [kinds.JIAOYIN]: EnumResline.STEP,
  [kinds.JIANZHAO]: EnumResline.ZHAOSHI,
};

const StepOf = ({ reslineModelId, reslineStar }: ReslineDataInfo) => ({ layer: reslineModelId, star: reslineStar });

const RankPower = (line: ReslineDataInfo, type: number): number =>
  TextPower(Q_resline_addition.Get(LineStepKey(type, StepOf(line)))?.q_attribute);

/**
 * attList holds the number of pills used, in the order of the pill table. Its entry 1 counts
 * transformation pills, which also add a share of the rank's power: with a rank power of 5000 and
 * 3 pills, 5000 * 0.01 * 3 = 150 comes on top.
 */
function PillPower(line: ReslineDataInfo, type: number): number {
  const pillTable = LinePillsOf(LineStepRow(type, StepOf(line)));
  const usedPillPower = pillTable.reduce((sum, [pill], i) => sum + ItemPower(pill) * (line.attList[i] ?? 0), 0);
  return usedPillPower + RankPower(line, type) * transformationPillShare * (line.attList[1] ?? 0);
}

/**
 * Turns a function of a line into one of possessions and main part. A player who doesn't have the
 * line gets 0, so the wrapped functions can rely on it.
 */
const LinePower =
  (ValueOf: (line: ReslineDataInfo, type: number) => number): PowerFunction =>
  (of, main) => {
    const line = of.getLine(growthLineByPart[main]);
    return line ? ValueOf(line, growthLineByPart[main]) : 0;
  };

const lineParts: PartGroup = {
  names: kinds.RESLINE_NAME_CONFIG,
  values: {
    [kinds.RESLINE_DENGJIE]: LinePower(RankPower),
    [kinds.RESLINE_EQUIP]: LinePower(({ equips }) => SumOf(equips, ({ itemModelId }) => ItemPower(itemModelId))),
    [kinds.RESLINE_SKILL]: LinePower(({ euipSkillInfo }) => SumOf(euipSkillInfo, LearnedSkillPower)),
    [kinds.RESLINE_SHUXINGDAN]: LinePower(PillPower),
    // Tempering adds no power.
    [kinds.RESLINE_CUILIAN]: () => 0,
  },
};

// Gear, its slots and gems

function StonePower(stonePairs: readonly number[]): number {
  let sum = 0;
  // The list is flat, with each model followed by its count: [a, 2, b, 3] gives twice the power of
  // a plus three times that of b. A last model without a count is ignored.
  for (let i = 0; i + 1 < stonePairs.length; i += 2) sum += ItemPower(stonePairs[i]) * stonePairs[i + 1];
  return sum;
}

/** Returns the combat power of gems. Their ratios raise the attributes of all of them. */
function GemPower(gemIds: readonly number[]): number {
  const rows = gemIds.map((gem) => Q_item_simpact.Get(gem));
  // Ratios must be summed over all gems before any gem is valued, as each one also raises the
  // others. Ratios of 500 and 300 for one attribute make 800 ten-thousandths, so every gem's value
  // of it counts 1.08 times.
  const ratios: Record<number, number> = {};
  for (const { type, value } of rows.flatMap((row) => ParseUtil.DecodAttribute(row?.q_attributeRatios)))
    ratios[type] = (ratios[type] ?? 0) + (Number.parseInt(value, 10) || 0);
  return SumOf(rows, (row) => Mgr.fightpower.GetFightPowerExt(row?.q_attribute, ratios));
}

/**
 * getWardrobe is taken out of its object here, so an implementation must not rely on "this".
 */
const SuitPower = ({ getWardrobe }: Possessions): number =>
  SumOf(gearTypes, (type) => {
    const { pieces, forged } = getWardrobe(type);
    // Each gear type starts with an empty map, which AddSuitBonus fills, so bonuses of one type
    // don't carry over to the next.
    const sum: Attributes = new Map();
    AddSuitBonus(sum, type, pieces, forged.starOfSlot);
    return PowerIn(sum);
  });

const gearParts: PartGroup = {
  names: kinds.EQUIP_NAME_CONFIG,
  values: {
    [kinds.EQIUP_BASE]: ({ equips }) =>
      SumOf(equips, ({ itemModelId, extraNum }) => {
        const row = Q_item_simpact.Get(itemModelId);
        // The extra attributes count once per extraNum: a base of 300 and extras of 20 with
        // extraNum 4 give 380.
        return TextPower(row?.q_attribute) + extraNum * TextPower(row?.q_extraAttributes);
      }),
    [kinds.EQIUP_QIANGHUA]: ({ equips }) =>
      SumOf(equips, ({ itemModelId, strenthenLv }) =>
        TextPower(StrengtheningRowOf(itemModelId, strenthenLv)?.q_attribute),
      ),
    [kinds.EQIUP_JINGLIAN]: ({ refinedSlots }) => SumOf(refinedSlots, ({ refinelList }) => StonePower(refinelList)),
    [kinds.EQIUP_BAOSHI]: ({ gemIds }) => GemPower(gemIds),
    [kinds.EQIUP_TAOZHUANG]: SuitPower,
  },
};

// Skills

const SkillPowerAt =
  (index: number): PowerFunction =>
  ({ skills }) =>
    SumOf(skills, (skill) =>
      Q_skill_public.Get(skill.skillModelId)?.q_index === index ? LearnedSkillPower(skill) : 0,
    );

/**
 * The number is the q_index that a skill's row must have. A skill with another index, or without a
 * row, counts in none of these subparts.
 */
const skillParts: PartGroup = {
  names: kinds.SKILL_NAME_CONFIG,
  values: {
    [kinds.SKILL_ZHUDONG]: SkillPowerAt(1),
    [kinds.SKILL_BEIDONG]: SkillPowerAt(2),
    [kinds.SKILL_YIRONG]: SkillPowerAt(4),
  },
};

// Disguises

function StarPower({ disguiseId, disguiseUp, disguiseStar }: DisguiseInfo): number {
  // Stars add up instead of replacing each other. Finished stages count stars 0 to 10, the current
  // one 0 to disguiseStar: stage 2 with 3 stars sums 11 + 4 = 15 rows. Stage 0 gives 0.
  let sum = 0;
  for (let stage = 1; stage <= disguiseUp; stage++)
    for (let star = 0; star <= (stage < disguiseUp ? starsPerRank : disguiseStar); star++)
      sum += TextPower(Q_disguise_upgrade.Get(`${disguiseId}_${stage}_${star}`)?.q_attribute);
  return sum;
}

function DisguisePower(info: DisguiseInfo): number {
  const { disguiseId, disguiseAdvanceUp: rank } = info;
  const base = Q_disguise.Get(disguiseId);
  // Before the first advancement the rank is 0, but the skill's level is then read from the row of
  // rank 1. The advancement's attributes below use the real rank.
  const skillLevel = Q_disguise_advance.Get(`${disguiseId}_${rank || 1}`)?.q_skill;
  const skillPower = base && skillLevel ? LearnedSkillPower({ skillModelId: base.q_skill, skillLevel }) : 0;
  const advancementPower = TextPower(Q_disguise_advance.Get(`${disguiseId}_${rank}`)?.q_attribute);
  return TextPower(base?.q_attribute) + StarPower(info) + advancementPower + skillPower;
}

const disguiseParts: PartGroup = {
  names: kinds.YIRONG_NAME_CONFIG,
  values: {
    // Rounded once, after summing: two disguises of 10.6 give 21, where rounding each would give
    // 20.
    [kinds.YIRONG_DENGJIE]: ({ disguises }) => Math.floor(SumOf(disguises, DisguisePower)),
    [kinds.YIRONG_EQUIP]: ({ disguises }) =>
      Math.floor(SumOf(disguises, ({ equips }) => SumOf(equips, ({ itemModelId }) => ItemPower(itemModelId)))),
  },
};

/**
 * Growth lines are tested first, as their main parts have no entries in the table below. An
 * unknown main part gives undefined, which the callers turn into 0, an empty name or an empty
 * list.
 */
function PartGroupOf(main: number): PartGroup | undefined {
  if (growthLineByPart[main]) return lineParts;
  return { [kinds.EQUIP]: gearParts, [kinds.SKILL]: skillParts, [kinds.YIRONG]: disguiseParts }[main];
}

const PowerOf = (possessions: Possessions, main: number, sub: number): number =>
  PartGroupOf(main)?.values[sub]?.(possessions, main) ?? 0;

function ComparePower(main: number, ownPossessions: Possessions, otherPossessions: Possessions): MainPower {
  // Names and order come from the group, so both players' values stand in the same row even if one
  // of them has nothing there.
  const sub = FightPowerUtils.GetSubCategory(main).map((sub) => ({
    main,
    sub,
    name: FightPowerUtils.GetSubCategoryName(main, sub),
    powerSelf: PowerOf(ownPossessions, main, sub),
    powerOther: PowerOf(otherPossessions, main, sub),
  }));
  return {
    name: FightPowerUtils.GetMainCategoryName(main),
    main,
    sub,
    powerSelf: SumOf(sub, ({ powerSelf }) => powerSelf),
    powerOther: SumOf(sub, ({ powerOther }) => powerOther),
  };
}

/** Ways to raise the parts of gear, except wearing a better piece, which the role window does. */
const gearWays: Readonly<Record<number, number>> = {
  [kinds.EQIUP_QIANGHUA]: ways.ELSE_UP,
  [kinds.EQIUP_JINGLIAN]: ways.ELSE_REFINE,
  [kinds.EQIUP_BAOSHI]: ways.ELSE_INLAY,
  [kinds.EQIUP_TAOZHUANG]: ways.ELSE_SUIT,
};
/**
 * The second argument may also be missing, or a whole list of subparts when a main part is meant.
 * Then, and for the base subpart, there is no special way and the callers go on to their general
 * cases.
 */
const GearWayOf = (main: number, sub: unknown): number | undefined =>
  main === kinds.EQUIP && typeof sub === 'number' ? gearWays[sub] : undefined;

/** Computes the parts of a player's combat power from the tables. Their sum may differ from the server's total. */
export const FightPowerUtils = {
  GetSubCategory: (main: number): number[] => Object.keys(PartGroupOf(main)?.values ?? {}).map(Number),
  GetMainCategoryName: (main: number): string => kinds.MAIN_NAME[main] ?? '',
  GetSubCategoryName: (main: number, sub: number): string => PartGroupOf(main)?.names[sub] ?? '',
  // Collects the possessions anew on each call. To compare many parts, GetMainData collects them
  // just once.
  GetMySubFightPower: (main: number, sub: number): number => PowerOf(OwnPossessions(), main, sub),
  GetSubFightPower: (main: number, sub: number, other: PlayerBriefInfo): number =>
    PowerOf(PossessionsOf(other), main, sub),
  convertReslineType: (main: number): number | undefined => growthLineByPart[main],

  /** Compares all parts of the player's combat power with another player's. */
  GetMainData(other: PlayerBriefInfo): MainPower[] {
    // Both are collected before the loop, so that all main parts are computed from the same two
    // objects.
    const [ownPossessions, otherPossessions] = [OwnPossessions(), PossessionsOf(other)];
    return Object.keys(kinds.MAIN_NAME).map((main) => ComparePower(Number(main), ownPossessions, otherPossessions));
  },

  /** Returns true if the feature that raises this part is open. Gear and skills are open from the start. */
  IsOpen(main: number, sub?: number): boolean {
    // Gear ways come first because they depend on the subpart; the tests after this look at the
    // main part alone.
    const gearWay = GearWayOf(main, sub);
    if (gearWay) return IsWayOpen(gearWay);
    if (growthLineByPart[main]) return functions.openMap.ContainsKey(lineLinkIds[growthLineByPart[main]]);
    return main !== kinds.YIRONG || functions.IsFunctionOpen(functions.M_SHORTCUT, functions.SHORT_DISGUISE);
  },

  /** Opens the page where this part is raised. */
  OpenPanel(main: number, sub: number | readonly SubPower[]): number {
    const { uiMgr } = Mgr;
    const gearWay = GearWayOf(main, sub);
    if (gearWay) OpenWay(gearWay);
    else if (growthLineByPart[main]) OpenFuncUtil.OpenResline(growthLineByPart[main]);
    else if (main === kinds.SKILL) uiMgr.ShowHidePanelByType('SkillPanelExt');
    else if (main === kinds.YIRONG) uiMgr.ShowPanelByType('YiRongPanelExt');
    else uiMgr.ShowPanelByType('PlayerPanelExt');
    return 0;
  },
};
