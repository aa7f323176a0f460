import { item } from '../../world/tables/items.ts';
import { type Account, type Diary, experienceKey, goodsKey, nameOf, type Page, sumAccounts } from './diary.ts';

type Range = readonly [least: number, most: number];

/** The allowed progress of a player with this many minutes a day. */
interface Plan {
  minutes: number;
  /** The allowed levels, by the number of days. */
  levels: Readonly<Record<number, Range>>;
  /** The allowed income of free gold on an ordinary day. */
  income: Range;
}

const plans: readonly Plan[] = [
  { minutes: 30, levels: { 1: [16, 21], 7: [40, 46], 30: [56, 62] }, income: [180, 280] },
  { minutes: 120, levels: { 1: [27, 35], 7: [46, 52], 30: [62, 68] }, income: [280, 400] },
];

/** Number of days at the start that aren't ordinary, since they have rewards that never come again. */
const extraordinaryDayCount = 10;
/**
 * The greatest share that a single habit may have in the income of a currency, in percent: `gold` for free gold, `all`
 * for the others.
 */
const maxSourcePercent = { all: 100 / 3, gold: 20 };
/**
 * How far a paying player may be ahead: `levels` in levels, `early` and `late` as factors of combat power, on day 7 and
 * on day 30.
 */
const maxPaidLead = { levels: 4, early: 1.4, late: 1.15 };
/** Maximum minutes a day with nothing to do but hunting, or without even that. */
const maxIdleMinutes = 15;
/** Maximum minutes until the next quest is done, for a player who only does quests. */
const maxPauseMinutes = 5;
/** Maximum experience that all features together may give in a day, in millions. */
const maxDailyExperience = 190;
/** Maximum amount of a currency that a player may have left, in days of income. */
const maxSavedDays = 10;
/** Habits whose income isn't ordinary: first clears, achievements, mail, and what residents pay for drops. */
const extraordinaryHabits = [
  ...[
    'main quest',
    'story dungeons',
    'advancement dungeons',
    'tower',
    'wave chests',
    'side quests',
    'interludes',
    'growth lines',
  ],
  ...['achievements', 'mail', 'level gift packs', 'seven-day rewards', 'vip', 'investment plans', 'market'],
];
/**
 * Habits that aren't features: hunting, lucky draws, and purchases. Rounds are hunts, too: their only experience is that
 * of the kills, and they are endless.
 */
const nonFeatureHabits = ['hunting', 'rounds', 'idle', 'offline', 'purchases', 'free draws', 'dice', 'treasure hunt'];
/** Currencies that are saved for divine gear, each piece of which costs what half a month brings. */
const savedCurrencies: readonly number[] = [item.exchangeToken];

/** One number of an ordinary day, and its allowed range. */
export interface Figure {
  what: string;
  value: number;
  range: Range;
}

/**
 * Returns true if the number is within its range. It is rounded, as it is printed: random numbers alone change a share
 * by some tenths.
 */
function isWithin({ value, range: [least, most] }: Figure): boolean {
  const rounded = Math.round(value);
  return rounded >= least && rounded <= most;
}

const planOf = ({ minutes }: Diary): Plan => plans.find((plan) => plan.minutes >= minutes) ?? plans.at(-1)!;

/** Returns the largest share that a habit has in the income of a currency, in percent. */
function largestSource(sums: ReadonlyMap<string, Account>, currency: number): Figure {
  const all = [...sums].map(([habit, { gained }]) => ({ habit, num: gained[currency] ?? 0 }));
  const { habit, num } = all.reduce((a, b) => (b.num > a.num ? b : a));
  const share = (100 * num) / (all.reduce((sum, one) => sum + one.num, 0) || 1);
  const most = currency === item.freeGold ? maxSourcePercent.gold : maxSourcePercent.all;
  return { what: `% of all ${nameOf(currency)} by ${habit}`, value: share, range: [0, most] };
}

/** Returns the numbers to check for a player who does a bit of everything, after the rewards of the first days. */
export function figures(diary: Diary): Figure[] {
  const pages = diary.pages.slice(extraordinaryDayCount);
  if (!pages.length || diary.manner === 'guided') return [];
  const sums = sumAccounts(pages);
  const sumOf = (currency: number, left: readonly string[]) =>
    [...sums].reduce((sum, [habit, { gained }]) => sum + (left.includes(habit) ? 0 : (gained[currency] ?? 0)), 0);
  const idle = ['hunting', 'idle'].reduce((sum, habit) => sum + (sums.get(habit)?.minutes ?? 0), 0);
  const income = {
    what: `${nameOf(item.freeGold)} a day`,
    value: sumOf(item.freeGold, extraordinaryHabits) / pages.length,
  };
  return [
    ...(diary.manner === 'thrifty' ? [{ ...income, range: planOf(diary).income }] : []),
    {
      what: 'M a day from features',
      value: sumOf(experienceKey, nonFeatureHabits) / pages.length,
      range: [0, maxDailyExperience],
    },
    ...[experienceKey, goodsKey, item.freeGold].map((currency) => largestSource(sums, currency)),
    { what: 'minutes a day of mere hunting', value: idle / pages.length, range: [0, maxIdleMinutes] },
  ];
}

function* faultsOf(diary: Diary): Generator<string> {
  const { name, pages, purchases, refusals, manner } = diary;
  for (const [day, [least, most]] of Object.entries(planOf(diary).levels)) {
    const level = pages[Number(day) - 1]?.level;
    if (level && manner === 'thrifty' && (level < least || level > most))
      yield `${name}: level ${level} after day ${day}, not ${least} to ${most}`;
  }
  for (const refusal of refusals.keys()) yield `${name} is refused: ${refusal}`;
  // Players who only follow the quest tracker aren't checked for new things and for their sources of income.
  if (manner === 'guided') {
    for (const [i, { pauseMinutes }] of pages.entries())
      if (Math.round(pauseMinutes) > maxPauseMinutes)
        yield `${name}: ${Math.round(pauseMinutes)} minutes without a step on day ${i + 1}`;
    return;
  }
  for (const [i, { newCount }] of pages.entries()) if (!newCount) yield `${name}: nothing new on day ${i + 1}`;
  for (const figure of figures(diary)) {
    const { what, value, range } = figure;
    if (!isWithin(figure)) yield `${name}: ${Math.round(value)} ${what}, not ${range.map(Math.round).join(' to ')}`;
  }
  if (pages.length > extraordinaryDayCount)
    for (const { currency, spent } of purchases)
      if (!spent) yield `${name}: five days of ${nameOf(currency)} buy nothing that he can use`;
  if (pages.length > extraordinaryDayCount) yield* wasteOf(name, pages.slice(extraordinaryDayCount));
}

/** Reports habits that bring nothing, and currencies that pile up. */
function* wasteOf(name: string, pages: readonly Page[]): Generator<string> {
  const sums = sumAccounts(pages);
  const days = pages.length;
  for (const [habit, { minutes, gained, spent, power }] of sums) {
    const isIdle = !Object.keys(gained).length && !Object.keys(spent).length && power <= 0;
    if (minutes / days > 1 && isIdle && !nonFeatureHabits.includes(habit)) yield `${name}: ${habit} gives nothing`;
  }
  for (const [currency, num] of pages.at(-1)!.purse) {
    const each = [...sums.values()].reduce((sum, { gained }) => sum + (gained[currency] ?? 0), 0) / days;
    if (num > maxSavedDays * Math.max(each, 1) && !savedCurrencies.includes(currency))
      yield `${name}: ${num} ${nameOf(currency)} lie about, ${Math.round(num / each)} days' worth`;
  }
}

/** Returns everything that is out of bounds. */
export function findFaults(diaries: readonly Diary[]): string[] {
  const faults = diaries.flatMap((diary) => [...faultsOf(diary)]);
  const spender = diaries.find(({ manner }) => manner === 'paying');
  const saver = diaries.find(({ manner, minutes }) => manner === 'thrifty' && minutes === spender?.minutes);
  for (const [i, { level, power }] of (saver && spender?.pages)?.entries() ?? []) {
    const own = saver!.pages[i];
    const most = i < 7 ? maxPaidLead.early : maxPaidLead.late;
    if (level > own.level + maxPaidLead.levels) faults.push(`credit buys ${level - own.level} levels by day ${i + 1}`);
    if ((i === 6 || i === 29) && power > most * own.power)
      faults.push(`credit buys ${Math.round((100 * power) / own.power - 100)}% more power by day ${i + 1}`);
  }
  return faults;
}
