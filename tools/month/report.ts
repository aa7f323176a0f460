import { Q_item } from '../../src/game/data/bean/items.ts';
import { EnumItemType } from '../../src/game/data/enumItemType.ts';
import { disguisePillId } from '../../world/tables/disguises.ts';
import { item } from '../../world/tables/items.ts';
import { figures, findFaults } from './bounds.ts';
import { type Account, type Diary, experienceKey, goodsKey, nameOf, sumAccounts } from './diary.ts';

const printedDays = [1, 2, 3, 5, 7, 10, 14, 20, 25, 30];
const shortNumber = (num: number) => (Math.abs(num) >= 10_000 ? `${Math.round(num / 1000)}k` : `${Math.round(num)}`);

/** Returns the width of a text in columns. Chinese characters take two. */
const widthOf = (text: string) => [...text].reduce((sum, letter) => sum + (letter > '\u2e80' ? 2 : 1), 0);

function print(rows: readonly (readonly (string | number)[])[]): void {
  const lines = rows.map((row) => row.map((cell) => (typeof cell === 'number' ? shortNumber(cell) : cell)));
  const widths = lines[0].map((_, i) => Math.max(...lines.map((line) => widthOf(line[i]))));
  for (const line of lines) {
    const [first, ...others] = line.map((cell, i) => [cell, ' '.repeat(widths[i] - widthOf(cell))]);
    console.log([first.join(''), ...others.map(([cell, space]) => space + cell)].join('  '));
  }
  console.log();
}

/** Materials that all players need, and how much of each an item is worth. */
const supplies: Readonly<Record<string, (row: Q_item) => number>> = {
  进阶丹: ({ q_name }) => Number(q_name!.endsWith('进阶丹')),
  潜能丹: ({ q_name }) => Number(/(潜能|化形)丹$/.test(q_name!)),
  强化石: ({ q_id }) => Number(q_id === item.forgingStone),
  玄铁: ({ q_id }) => Number(q_id === item.fineForgingStone),
  精炼石: ({ q_type }) => Number(q_type === EnumItemType.RefineStone),
  宝石: ({ q_type, q_rank }) => (q_type === EnumItemType.GEM ? 3 ** (q_rank - 1) : 0),
  易容丹: ({ q_id }) => Number(q_id === disguisePillId),
  残页: ({ q_id }) => Number(q_id === item.skillBook),
  灵犀诀: ({ q_id }) => Number(q_id === item.lineSkillBook),
  红装券: ({ q_id }) => Number(q_id === item.exchangeToken),
  熔炼精华: ({ q_id }) => Number(q_id === item.meltingAsh),
  装备: ({ q_type }) => Number(q_type === EnumItemType.Equip),
};

function printSupplies({ pages }: Diary): void {
  const days = printedDays.filter((day) => day <= pages.length);
  const sums = days.map((day) => [...sumAccounts(pages.slice(0, day)).values()]);
  const sumOf = (accounts: readonly Account[], worth: (row: Q_item) => number) =>
    accounts
      .flatMap(({ gained }) => Object.entries(gained))
      .reduce((sum, [model, num]) => sum + (Number(model) > 0 ? num * worth(Q_item.Get(Number(model))!) : 0), 0);
  print([
    ['found until day', ...days.map(String)],
    ...Object.entries(supplies).map(([name, worth]) => [name, ...sums.map((accounts) => sumOf(accounts, worth))]),
  ]);
}

function printPower({ pages }: Diary): void {
  const days = printedDays.filter((day) => day <= pages.length);
  const last = pages.at(-1)!.parts;
  print([
    ['power on day', ...days.map(String)],
    ...[...last]
      .sort(([, a], [, b]) => b - a)
      .filter(([, power]) => power)
      .map(([name]) => [name, ...days.map((day) => pages[day - 1].parts.get(name) ?? 0)]),
  ]);
}

/** The levels whose minutes of play are printed. */
const landmarks = [10, 16, 20, 25, 30, 35, 40, 50, 60];

/**
 * Prints a player's days and the sources of everything: experience in minutes of hunting, currencies and goods per day,
 * and the share of each habit.
 */
function printDiary(diary: Diary): void {
  const { name, pages, purchases, refusals } = diary;
  const sums = [...sumAccounts(pages)];
  const all = [...new Set(sums.flatMap(([, { gained }]) => Object.keys(gained).map(Number)))]
    .filter((one) => one <= goodsKey)
    .sort((a, b) => b - a);
  const currencies = all.filter((one) => one !== experienceKey && one !== goodsKey);
  console.log(`== ${name}\n`);
  print([
    ['day', 'level', 'power', 'new', 'pause', ...currencies.map(nameOf)],
    ...printedDays
      .filter((day) => day <= pages.length)
      .map((day) => {
        const { level, power, newCount, pauseMinutes, purse } = pages[day - 1];
        return [`${day}`, level, power, newCount, pauseMinutes, ...currencies.map((one) => purse.get(one) ?? 0)];
      }),
  ]);
  const times = landmarks.flatMap((level) => {
    const minutes = diary.minutesToLevel.get(level);
    return minutes === undefined ? [] : `${level} after ${Math.round(minutes)}`;
  });
  console.log(`level ${times.join(', ')} minutes\n`);
  const sumOf = (one: number) => sums.reduce((sum, [, { gained }]) => sum + (gained[one] ?? 0), 0);
  const part = ({ gained }: Account, one: number) => {
    const share = Math.round((100 * (gained[one] ?? 0)) / (sumOf(one) || 1));
    return share ? `${share}%` : '';
  };
  const order = [experienceKey, ...all.filter((one) => one !== experienceKey)];
  const power = sums.reduce((sum, [, one]) => sum + one.power, 0);
  print([
    ['a day', 'minutes', 'power', ...order.map(nameOf)],
    ['', '', '', ...order.map((one) => sumOf(one) / pages.length)],
    ...sums
      .sort(([, a], [, b]) => (b.gained[experienceKey] ?? 0) - (a.gained[experienceKey] ?? 0) || b.power - a.power)
      .map(([habit, one]) => [
        habit,
        habit === 'offline' ? '' : (one.minutes / pages.length).toFixed(1),
        `${Math.round((100 * one.power) / power)}%`.replace(/^0%$/, ''),
        ...order.map((currency) => part(one, currency)),
      ]),
  ]);
  printPower(diary);
  printSupplies(diary);
  if (purchases.length)
    print([
      ['five days of', '', 'spent', 'make him stronger by'],
      ...purchases.map(({ currency, income, spent, power }) => [nameOf(currency), income, spent, power]),
    ]);
  const judged = figures(diary).map(({ what, value, range }) => [what, value, range.map(Math.round).join(' to ')]);
  if (judged.length) print([['on an ordinary day', '', 'shall be'], ...judged]);
  for (const [refusal, times] of refusals) console.log(`refused ${times} times: ${refusal}`);
}

/** Prints which habits have brought the items with this name. */
function printSources({ name, pages }: Diary, wanted: string): void {
  const days = printedDays.filter((day) => day <= pages.length);
  const found = (day: number) =>
    new Map(
      [...sumAccounts(pages.slice(0, day))].map(([habit, { gained }]) => [
        habit,
        Object.entries(gained).reduce(
          (sum, [model, num]) => sum + (Q_item.Get(Number(model))?.q_name?.includes(wanted) ? num : 0),
          0,
        ),
      ]),
    );
  const last = [...found(pages.length)].filter(([, num]) => num).sort(([, a], [, b]) => b - a);
  const sums = days.map(found);
  print([
    [`${name}: ${wanted}`, ...days.map(String)],
    ...last.map(([habit]) => [habit, ...sums.map((sum) => sum.get(habit) ?? 0)]),
  ]);
}

/** Prints everything, and returns true if the month was in bounds. */
export function report(diaries: readonly Diary[], wanted: readonly string[]): boolean {
  diaries.forEach(printDiary);
  for (const name of wanted) for (const diary of diaries) printSources(diary, name);
  const faults = findFaults(diaries);
  console.log(
    faults.length ? `\nOut of bounds:\n${faults.map((fault) => `- ${fault}`).join('\n')}` : '\nA good month.',
  );
  return !faults.length;
}
