import { expect, test, vi } from 'vitest';
import { days } from '../tools/month/days.ts';
import { Diary, experienceKey, sumAccounts } from '../tools/month/diary.ts';

/** The first evening of the weeks that `npm run month` plays. */
test('a newcomer who plays for half an hour is refused nothing, and gains experience from the main quest', () => {
  vi.useFakeTimers({ now: new Date(2026, 0, 5), toFake: ['Date', 'performance'] });
  const diary = new Diary('半个时辰', 30);
  days([{ diary, job: 1, loginMinute: 20 * 60 }]).next();
  vi.useRealTimers();
  expect([...diary.refusals.keys()]).toEqual([]);
  expect(diary.pages[0].level).toBeGreaterThan(12);
  expect(sumAccounts(diary.pages).get('main quest')!.gained[experienceKey]).toBeGreaterThan(20);
});
