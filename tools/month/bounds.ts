import { item } from '../../world/tables/items.ts';
import { type Diary, experience, nameOf, type Page, total, wares } from './diary.ts';

type Range = readonly [least: number, most: number];

/** What a month has to be like for somebody who has so many minutes a day. */
interface Plan {
  minutes: number;
  /** After so many days. */
  levels: Readonly<Record<number, Range>>;
  /** Of free gold, on an ordinary day. */
  income: Range;
}

const plans: readonly Plan[] = [
  { minutes: 30, levels: { 1: [16, 20], 7: [40, 46], 30: [56, 62] }, income: [180, 280] },
  { minutes: 120, levels: { 1: [27, 32], 7: [46, 52], 30: [62, 68] }, income: [280, 400] },
];

/** The first days have presents that never come again. */
const ordinary = 10;
const mostOf = { all: 1 / 3, gold: 0.2 };
/** Levels, and parts of the power: in the first week, and at the end. */
const ahead = { levels: 4, early: 1.4, late: 1.15 };
/** Minutes a day of mere hunting, or without even that. */
const mostIdle = 15;
/** Minutes until the next task is done, for who does what the list asks. */
const mostPause = 5;
/** M that all features together may teach in a day. */
const mostTaught = 190;
/** Days of income that may lie in a purse. */
const mostSaved = 10;
/** First clears, deeds and letters are no ordinary day's income, and what the town pays for finds is on top of it. */
const once = [
  ...['story', 'stories', 'training', 'tower', 'wave chests', 'favours', 'lines'],
  ...['achievements', 'letters', 'parcels', 'first days', 'vip', 'savings', 'market'],
];
/** What isn't a feature: hunts, draws, and what is bought. */
const plain = ['hunting', 'nothing', 'away', 'luxury', 'luck', 'dice', 'treasure hunt'];
/** Saved for the red pieces, of which each costs what half a month brings. */
const saved: readonly number[] = [item.exchangeToken];

const within = (value: number, [least, most]: Range) => value >= least && value <= most;

function* faultsOf({ name, pages, refusals, manner }: Diary, { levels, income }: Plan): Generator<string> {
  for (const [day, range] of Object.entries(levels)) {
    const level = pages[Number(day) - 1]?.level;
    if (level && manner === 'thrifty' && !within(level, range))
      yield `${name}: level ${level} after day ${day}, not ${range.join(' to ')}`;
  }
  for (const refusal of refusals.keys()) yield `${name} is refused: ${refusal}`;
  // What is new, and where it all comes from, is judged by those who do a bit of everything.
  if (manner === 'led') {
    for (const [i, { pause }] of pages.entries())
      if (pause > mostPause) yield `${name}: ${Math.round(pause)} minutes without a step on day ${i + 1}`;
    return;
  }
  for (const [i, { news }] of pages.entries()) if (!news) yield `${name}: nothing new on day ${i + 1}`;
  const later = pages.slice(ordinary);
  if (later.length) yield* shares(name, later, manner === 'thrifty' ? income : undefined);
}

function* shares(name: string, pages: readonly Page[], income?: Range): Generator<string> {
  const sums = total(pages);
  const days = pages.length;
  const all = new Map<number, number>();
  for (const { gained } of sums.values())
    for (const [currency, num] of Object.entries(gained))
      all.set(Number(currency), (all.get(Number(currency)) ?? 0) + num);
  const daily = [...sums].filter(([habit]) => !once.includes(habit));
  const gold = daily.reduce((sum, [, { gained }]) => sum + (gained[item.freeGold] ?? 0), 0) / days;
  if (income && !within(gold, income))
    yield `${name}: ${Math.round(gold)} ${nameOf(item.freeGold)} a day, not ${income.join(' to ')}`;
  const taught =
    [...sums].reduce((sum, [habit, { gained }]) => sum + (plain.includes(habit) ? 0 : (gained[experience] ?? 0)), 0) /
    days;
  if (taught > mostTaught) yield `${name}: features teach ${Math.round(taught)} M a day, more than ${mostTaught}`;
  for (const [habit, { minutes, gained, spent, power }] of sums) {
    for (const currency of [experience, wares, item.freeGold]) {
      const share = (gained[currency] ?? 0) / (all.get(currency) || 1);
      const most = currency === item.freeGold ? mostOf.gold : mostOf.all;
      if (share > most) yield `${name}: ${habit} gives ${Math.round(100 * share)}% of all ${nameOf(currency)}`;
    }
    if (
      minutes / days > 1 &&
      !Object.keys(gained).length &&
      !Object.keys(spent).length &&
      power <= 0 &&
      !plain.includes(habit)
    )
      yield `${name}: ${habit} gives nothing`;
  }
  const idle = ['hunting', 'nothing'].reduce((sum, habit) => sum + (sums.get(habit)?.minutes ?? 0), 0) / days;
  if (idle > mostIdle) yield `${name}: ${Math.round(idle)} minutes a day are mere hunting`;
  const { purse } = pages.at(-1)!;
  for (const [currency, num] of purse) {
    const each = (all.get(currency) ?? 0) / days;
    if (num > mostSaved * Math.max(each, 1) && !saved.includes(currency))
      yield `${name}: ${num} ${nameOf(currency)} lie about, ${Math.round(num / each)} days' worth`;
  }
}

/** What is wrong with the month. */
export function judge(diaries: readonly Diary[]): string[] {
  const faults = diaries.flatMap((diary) => {
    const plan = plans.find(({ minutes }) => minutes >= diary.minutes) ?? plans.at(-1)!;
    return [...faultsOf(diary, plan)];
  });
  const spender = diaries.find(({ manner }) => manner === 'spends');
  const saver = diaries.find(({ manner, minutes }) => manner === 'thrifty' && minutes === spender?.minutes);
  for (const [i, { level, power }] of (saver && spender?.pages)?.entries() ?? []) {
    const own = saver!.pages[i];
    const most = i < 7 ? ahead.early : ahead.late;
    if (level > own.level + ahead.levels) faults.push(`credit buys ${level - own.level} levels by day ${i + 1}`);
    if ((i === 6 || i === 29) && power > most * own.power)
      faults.push(`credit buys ${Math.round((100 * power) / own.power - 100)}% more power by day ${i + 1}`);
  }
  return faults;
}
