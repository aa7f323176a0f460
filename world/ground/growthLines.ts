import { Long } from '../../src/engine/net/long.ts';
import { Q_resline } from '../../src/game/data/bean/growthLines.ts';
import { Q_item } from '../../src/game/data/bean/items.ts';
import { lineNames } from '../../src/game/data/lineNames.ts';
import { ItemInfo } from '../../src/game/module/backpack/backpackMessages.ts';
import { LinePillsOf, type LineStep, LineStepRow } from '../../src/game/module/resline/lineSteps.ts';
import { ReslineDataInfo, ResSendReslineInfoToClientMessage } from '../../src/game/module/resline/reslineMessages.ts';
import { SkillInfo } from '../../src/game/module/skill/skillMessages.ts';
import { updateAttributes } from './attributes.ts';
import { itemInfo, wornOf } from './goods.ts';
import { kept, roleOf, type Who } from './kept.ts';
import type { Player } from './player.ts';
import { refuse } from './refusal.ts';

export interface Growth extends LineStep {
  blessing: number;
  /** Tries since the last success, and when the first of them was, in seconds since 1970. */
  tries: number;
  since: number;
  /** The rank whose look is worn; below 0 while it is taken off. */
  worn: number;
}

const hourSeconds = 3600;
const slotIds = [0, 1, 2, 3];

export const growths = kept('lines', (): Record<number, Growth> => ({}));
/** Levels of the lines' skills, and the pills used for them, by their models. */
export const lineSkillsAndPills = kept('lineArts', () => ({
  skills: {} as Record<number, number>,
  pills: {} as Record<number, number>,
}));

export const emptySlotInfo = (): ItemInfo => new ItemInfo({ itemId: new Long(0) });

export const growthEntriesOf = (who: Who) =>
  Object.entries(growths(who)).map(([type, growth]) => [Number(type), growth] as const);
export const noTries = { blessing: 0, tries: 0, since: 0 };
export const currentSeconds = (who: Who): number => Math.floor(roleOf(who).world.date / 1000);

/**
 * When blessing and tries are reset, in milliseconds since 1970: on ranks with a `q_reset_time`, that many hours after
 * the first try. 0 if they aren't reset.
 */
export function tryResetDateOf(type: number, growth: Growth): number {
  const resetAfterSeconds = LineStepRow(type, growth)!.q_reset_time * hourSeconds;
  return resetAfterSeconds && growth.since ? (growth.since + resetAfterSeconds) * 1000 : 0;
}

/** True if the time of blessing and tries is over, also while they are still saved. */
export function areTriesOver(who: Who, type: number, growth: Growth): boolean {
  const resetDate = tryResetDateOf(type, growth);
  return resetDate > 0 && resetDate <= roleOf(who).world.date;
}

/** Returns the state of a growth line, after resetting blessing and tries if their time is over. */
export function refreshedGrowthOf(who: Who, type: number): Growth {
  const growth = growths(who)[type] ?? refuse('尚未开放');
  if (areTriesOver(who, type, growth)) {
    Object.assign(growth, noTries);
    // The attributes that the tries have lent are gone, too.
    updateAttributes(who);
  }
  return growth;
}

/** The rank whose look everybody sees. */
export const wornRankOf = (who: Who, type: number): number => Math.max(0, growths(who)[type]?.worn ?? 0);

/** All skills that the line's ranks have brought, with their levels. */
export function lineSkillsOf(who: Who, type: number): [skill: number, level: number][] {
  const { layer } = growths(who)[type];
  return Array.from({ length: layer }, (_, i) => Q_resline.Get(`${type}_${i + 1}`)!.q_skill)
    .filter(Boolean)
    .map((skill) => [skill, lineSkillsAndPills(who).skills[skill] ?? 1]);
}

export const linePillCounts = (who: Who, type: number): number[] =>
  LinePillsOf(LineStepRow(type, growths(who)[type])).map(([pill]) => lineSkillsAndPills(who).pills[pill] ?? 0);

export const skillInfos = (who: Who, type: number): SkillInfo[] =>
  lineSkillsOf(who, type).map(
    ([skillModelId, skillLevel]) => new SkillInfo({ skillId: new Long(skillModelId), skillModelId, skillLevel }),
  );

export function growthInfoOf(who: Who, type: number): ReslineDataInfo {
  const growth = refreshedGrowthOf(who, type);
  const worn = wornOf(who, lineNames[type].gearItemType);
  const wornPieceIn = (slot: number) => worn.find((piece) => Q_item.Get(piece.model)!.q_kind === slot);
  const euipSkillInfo = skillInfos(who, type);
  return new ReslineDataInfo({
    reslineType: type,
    reslineModelId: growth.layer,
    reslineStar: growth.star,
    rideReslineModelId: growth.worn,
    exp: growth.blessing,
    advanceTime: growth.since,
    advanceNum: growth.tries,
    attList: linePillCounts(who, type),
    skillBoxNum: euipSkillInfo.length,
    euipSkillInfo,
    equips: slotIds.map((slot) => {
      const piece = wornPieceIn(slot);
      return piece ? itemInfo(piece) : emptySlotInfo();
    }),
  });
}

export const sendGrowthInfo = (player: Player, reslineType: number): void =>
  player.send(
    new ResSendReslineInfoToClientMessage({ reslineType, reslineDataInfo: growthInfoOf(player, reslineType) }),
  );
