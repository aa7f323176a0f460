import { Q_global } from '#game/data/bean/global';
import { Q_investment } from '#game/data/bean/welfare';
import { ParseUtil } from '#game/utils/parseUtil';
import type { ResBankLevelInfoToClientMessage, ResBankMonthInfoToClientMessage } from './bankMessages';

export const InvestEnum = { LEVEL_INVEST: 1, MONTHCARD_INVEST: 2, ADVANCE_INVEST: 3, WEEK_INVEST: 4 } as const;

/** The state of a row. Lists are sorted by it. */
export const InvestTypeEnum = {
  INVEST_STATUS_ENGET: 4,
  INVEST_STATUS_UNREACH: 5,
  INVEST_STATUS_GETED: 6,
  INVEST_STATUS_LOSE: 7,
} as const;

const { INVEST_STATUS_ENGET, INVEST_STATUS_UNREACH, INVEST_STATUS_GETED } = InvestTypeEnum;
const levelInvestmentRowId = 1015;
const monthInvestmentRowId = 1141;
const dayMs = 86_400_000;

const ReadGlobalNumbers = (row: number): number[] => ParseUtil.ReadList(Q_global.Get(row)?.q_string_value);

/** Returns the price of the investment by level. */
export const LevelInvestmentPrice = (): number => ReadGlobalNumbers(levelInvestmentRowId)[0];

/** Returns the price of the investment by month, and its last day. */
export const MonthPriceAndDays = () => ReadGlobalNumbers(monthInvestmentRowId) as [price: number, days: number];

export interface LevelRow {
  info: Q_investment;
  /** Gold that the player has claimed for this level. */
  realGet: number;
  /** Gold that this level pays in all. */
  testGet: number;
  status: number;
}

export function LevelRowOf(
  info: Q_investment,
  level: number,
  { buyLevelGold, levels, getLevelGold }: ResBankLevelInfoToClientMessage,
): LevelRow {
  const index = levels.indexOf(info.q_level);
  const realGet = index < 0 ? 0 : getLevelGold[index];
  const [testGet = 0] = ParseUtil.ReadList<number>(info.q_reward);
  const isReached = buyLevelGold > 0 && level >= info.q_level;
  const status = !isReached ? INVEST_STATUS_UNREACH : realGet === testGet ? INVEST_STATUS_GETED : INVEST_STATUS_ENGET;
  return { info, realGet, testGet, status };
}

export const LevelRows = (level: number, levelInfo: ResBankLevelInfoToClientMessage): LevelRow[] =>
  [...Q_investment.GetList()].sort((a, b) => a.q_level - b.q_level).map((info) => LevelRowOf(info, level, levelInfo));

export interface MonthRow {
  day: number;
  status: number;
}

/**
 * Returns the last day whose reward can be claimed. Two days are due on the day of the purchase, then one more each
 * day.
 */
export const LastDueDay = (purchaseDay: number, timeMs: number): number =>
  Math.max(0, timeMs / dayMs - purchaseDay) + 1;

export function MonthRows(
  timeMs: number,
  { buyMonthTime, flage }: Pick<ResBankMonthInfoToClientMessage, 'buyMonthTime' | 'flage'>,
): MonthRow[] {
  const lastDueDay = LastDueDay(buyMonthTime, timeMs);
  return Array.from({ length: MonthPriceAndDays()[1] + 1 }, (_, day) => {
    if (!buyMonthTime) return { day, status: INVEST_STATUS_UNREACH };
    if (flage & (1 << day)) return { day, status: INVEST_STATUS_GETED };
    return { day, status: day <= lastDueDay ? INVEST_STATUS_ENGET : INVEST_STATUS_UNREACH };
  });
}

/** Sorts rows: claimable ones first, then those that aren't due, then the claimed ones. */
export const SortedByStatus = <Row extends { status: number }>(rows: readonly Row[]): Row[] =>
  [...rows].sort((a, b) => a.status - b.status);

export const CountClaimable = (rows: readonly { status: number }[]): number =>
  rows.filter(({ status }) => status === INVEST_STATUS_ENGET).length;
