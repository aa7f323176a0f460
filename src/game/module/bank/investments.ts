import { Q_global } from '#game/data/bean/global';
import { Q_investment } from '#game/data/bean/welfare';
import type { ResBankLevelInfoToClientMessage, ResBankMonthInfoToClientMessage } from './bankMessages';

export const InvestEnum = { LEVEL_INVEST: 1, MONTHCARD_INVEST: 2, ADVANCE_INVEST: 3, WEEK_INVEST: 4 } as const;

/** What becomes of a row; lists are sorted by it. */
export const InvestTypeEnum = {
  INVEST_STATUS_ENGET: 4,
  INVEST_STATUS_UNREACH: 5,
  INVEST_STATUS_GETED: 6,
  INVEST_STATUS_LOSE: 7,
} as const;

const { INVEST_STATUS_ENGET, INVEST_STATUS_UNREACH, INVEST_STATUS_GETED } = InvestTypeEnum;
const [levelPriceRow, monthRow] = [1015, 1141];
const dayLength = 86_400_000;

const Numbers = (row: number): number[] => JSON.parse(Q_global.Get(row)?.q_string_value ?? '[]');

/** What the investment by level costs. */
export const LevelPrice = (): number => Numbers(levelPriceRow)[0];

/** What a month costs, and its last day. */
export const MonthTerms = () => Numbers(monthRow) as [price: number, days: number];

export interface LevelRow {
  info: Q_investment;
  realGet: number;
  /** What the level brings in all. */
  testGet: number;
  status: number;
}

export function LevelRowOf(
  info: Q_investment,
  level: number,
  { buyLevelGold, levels, getLevelGold }: ResBankLevelInfoToClientMessage,
): LevelRow {
  const place = levels.indexOf(info.q_level);
  const realGet = place < 0 ? 0 : getLevelGold[place];
  const [testGet] = JSON.parse(info.q_reward ?? '[0]') as number[];
  const isReached = buyLevelGold > 0 && level >= info.q_level;
  const status = !isReached ? INVEST_STATUS_UNREACH : realGet === testGet ? INVEST_STATUS_GETED : INVEST_STATUS_ENGET;
  return { info, realGet, testGet, status };
}

export const LevelRows = (level: number, bought: ResBankLevelInfoToClientMessage): LevelRow[] =>
  Q_investment.GetList().map((info) => LevelRowOf(info, level, bought));

export interface MonthRow {
  day: number;
  status: number;
}

/** The last day that can be had: the first two on the day of the purchase, then one more each day. */
export const ReachOf = (bought: number, time: number): number => Math.max(0, time / dayLength - bought) + 1;

export function MonthRows(
  time: number,
  { buyMonthTime, flage }: Pick<ResBankMonthInfoToClientMessage, 'buyMonthTime' | 'flage'>,
): MonthRow[] {
  const reach = ReachOf(buyMonthTime, time);
  return Array.from({ length: MonthTerms()[1] + 1 }, (_, day) => {
    if (!buyMonthTime) return { day, status: INVEST_STATUS_UNREACH };
    if (flage & (1 << day)) return { day, status: INVEST_STATUS_GETED };
    return { day, status: day <= reach ? INVEST_STATUS_ENGET : INVEST_STATUS_UNREACH };
  });
}

/** What waits comes first, then what is to come. */
export const InOrder = <Row extends { status: number }>(rows: readonly Row[]): Row[] =>
  [...rows].sort((a, b) => a.status - b.status);

export const Waiting = (rows: readonly { status: number }[]): number =>
  rows.filter(({ status }) => status === INVEST_STATUS_ENGET).length;
