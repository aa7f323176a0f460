import { item } from '../../world/tables/items.ts';
import { type Account, type Diary, experience, nameOf, type Page, total, wares } from './diary.ts';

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
/** In hundredths, that one source may give. */
const mostOf = { all: 100 / 3, gold: 20 };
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
  ...['story', 'stories', 'training', 'tower', 'wave chests', 'favours', 'interludes', 'lines'],
  ...['achievements', 'letters', 'parcels', 'first days', 'vip', 'savings', 'market'],
];
/** What isn't a feature: hunts, draws, and what is bought. */
const plain = ['hunting', 'nothing', 'away', 'luxury', 'luck', 'dice', 'treasure hunt'];
/** Saved for the red pieces, of which each costs what half a month brings. */
const saved: readonly number[] = [item.exchangeToken];

/** One figure of an ordinary day, and where it has to lie. */
export interface Figure {
  what: string;
  value: number;
  range: Range;
}

/** Judged as it is told, in whole numbers: chance alone moves a share by some tenths from one month to the next. */
function isWithin({ value, range: [least, most] }: Figure): boolean {
  const told = Math.round(value);
  return told >= least && told <= most;
}

const planOf = ({ minutes }: Diary): Plan => plans.find((plan) => plan.minutes >= minutes) ?? plans.at(-1)!;

/** What most of a currency comes from, in hundredths. */
function greatest(sums: ReadonlyMap<string, Account>, currency: number): Figure {
  const all = [...sums].map(([habit, { gained }]) => ({ habit, num: gained[currency] ?? 0 }));
  const { habit, num } = all.reduce((a, b) => (b.num > a.num ? b : a));
  const share = (100 * num) / (all.reduce((sum, one) => sum + one.num, 0) || 1);
  const most = currency === item.freeGold ? mostOf.gold : mostOf.all;
  return { what: `% of all ${nameOf(currency)} by ${habit}`, value: share, range: [0, most] };
}

/** What is judged of the days on which somebody does a bit of everything, once the first presents are past. */
export function figures(diary: Diary): Figure[] {
  const pages = diary.pages.slice(ordinary);
  if (!pages.length || diary.manner === 'led') return [];
  const sums = total(pages);
  const sumOf = (currency: number, left: readonly string[]) =>
    [...sums].reduce((sum, [habit, { gained }]) => sum + (left.includes(habit) ? 0 : (gained[currency] ?? 0)), 0);
  const idle = ['hunting', 'nothing'].reduce((sum, habit) => sum + (sums.get(habit)?.minutes ?? 0), 0);
  const income = { what: `${nameOf(item.freeGold)} a day`, value: sumOf(item.freeGold, once) / pages.length };
  return [
    ...(diary.manner === 'thrifty' ? [{ ...income, range: planOf(diary).income }] : []),
    { what: 'M a day from features', value: sumOf(experience, plain) / pages.length, range: [0, mostTaught] },
    ...[experience, wares, item.freeGold].map((currency) => greatest(sums, currency)),
    { what: 'minutes a day of mere hunting', value: idle / pages.length, range: [0, mostIdle] },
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
  // What is new, and where it all comes from, is judged by those who do a bit of everything.
  if (manner === 'led') {
    for (const [i, { pause }] of pages.entries())
      if (Math.round(pause) > mostPause) yield `${name}: ${Math.round(pause)} minutes without a step on day ${i + 1}`;
    return;
  }
  for (const [i, { news }] of pages.entries()) if (!news) yield `${name}: nothing new on day ${i + 1}`;
  for (const figure of figures(diary)) {
    const { what, value, range } = figure;
    if (!isWithin(figure)) yield `${name}: ${Math.round(value)} ${what}, not ${range.map(Math.round).join(' to ')}`;
  }
  if (pages.length > ordinary)
    for (const { currency, spent } of purchases)
      if (!spent) yield `${name}: five days of ${nameOf(currency)} buy nothing that he can use`;
  if (pages.length > ordinary) yield* remains(name, pages.slice(ordinary));
}

/** What brings nothing, and what lies about. */
function* remains(name: string, pages: readonly Page[]): Generator<string> {
  const sums = total(pages);
  const days = pages.length;
  for (const [habit, { minutes, gained, spent, power }] of sums) {
    const isIdle = !Object.keys(gained).length && !Object.keys(spent).length && power <= 0;
    if (minutes / days > 1 && isIdle && !plain.includes(habit)) yield `${name}: ${habit} gives nothing`;
  }
  for (const [currency, num] of pages.at(-1)!.purse) {
    const each = [...sums.values()].reduce((sum, { gained }) => sum + (gained[currency] ?? 0), 0) / days;
    if (num > mostSaved * Math.max(each, 1) && !saved.includes(currency))
      yield `${name}: ${num} ${nameOf(currency)} lie about, ${Math.round(num / each)} days' worth`;
  }
}

/** What is wrong with the month. */
export function judge(diaries: readonly Diary[]): string[] {
  const faults = diaries.flatMap((diary) => [...faultsOf(diary)]);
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
