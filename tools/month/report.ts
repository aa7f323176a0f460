import { Q_item } from '../../src/game/data/bean/items.ts';
import { type Account, type Diary, experience } from './diary.ts';

const shown = [1, 2, 3, 5, 7, 10, 14, 20, 25, 30];
const short = (num: number) => (num >= 10_000 ? `${(num / 1000).toFixed(0)}k` : `${Math.round(num)}`);
const nameOf = (currency: number) => Q_item.Get(currency)?.q_name ?? `${currency}`;

function table(head: readonly string[], rows: readonly (readonly (string | number)[])[]): void {
  const lines = [head, ...rows].map((row) => row.map((cell) => (typeof cell === 'number' ? short(cell) : cell)));
  // Chinese letters take two columns.
  const widthOf = (text: string) => [...text].reduce((sum, letter) => sum + (letter > '\u2e80' ? 2 : 1), 0);
  const widths = head.map((_, i) => Math.max(...lines.map((line) => widthOf(line[i] ?? ''))));
  for (const line of lines)
    console.log(
      line
        .map((cell, i) =>
          i ? ' '.repeat(widths[i] - widthOf(cell)) + cell : cell + ' '.repeat(widths[i] - widthOf(cell)),
        )
        .join('  '),
    );
  console.log();
}

function total({ pages }: Diary): Map<string, Account> {
  const sums = new Map<string, Account>();
  for (const { accounts } of pages)
    for (const [habit, { minutes, power, gained, spent }] of accounts) {
      const sum = sums.get(habit) ?? { minutes: 0, power: 0, gained: {}, spent: {} };
      sums.set(habit, sum);
      sum.minutes += minutes;
      sum.power += power;
      for (const [from, to] of [
        [gained, sum.gained],
        [spent, sum.spent],
      ])
        for (const [currency, num] of Object.entries(from)) to[Number(currency)] = (to[Number(currency)] ?? 0) + num;
    }
  return sums;
}

function tell(diary: Diary): void {
  const { name, pages, refusals } = diary;
  const sums = total(diary);
  const currencies = [...new Set([...sums.values()].flatMap(({ gained }) => Object.keys(gained).map(Number)))]
    .filter((one) => one !== experience)
    .sort((a, b) => b - a);
  const days = shown.filter((day) => day <= pages.length);
  console.log(`== ${name}\n`);
  table(
    ['day', 'level', 'power', ...currencies.map(nameOf)],
    days.map((day) => {
      const { level, power, purse } = pages[day - 1];
      return [`${day}`, level, power, ...currencies.map((one) => purse.get(one) ?? 0)];
    }),
  );
  const all = [...currencies, experience];
  const sumOf = (currency: number) => [...sums.values()].reduce((sum, { gained }) => sum + (gained[currency] ?? 0), 0);
  const part = (account: Account, currency: number) =>
    `${Math.round((100 * (account.gained[currency] ?? 0)) / (sumOf(currency) || 1))}%`.replace(/^0%$/, '');
  table(
    ['what', 'minutes', 'power', 'M', ...all.map((one) => (one === experience ? 'experience' : nameOf(one)))],
    [...sums]
      .sort((a, b) => (b[1].gained[experience] ?? 0) - (a[1].gained[experience] ?? 0))
      .map(([habit, one]) => [
        habit,
        one.minutes / pages.length,
        one.power,
        (one.gained[experience] ?? 0) / pages.length,
        ...all.map((currency) => part(one, currency)),
      ]),
  );
  for (const [refusal, times] of refusals) console.log(`refused ${times} times: ${refusal}`);
}

export const report = (diaries: readonly Diary[]): void => diaries.forEach(tell);
