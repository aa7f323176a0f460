import { practice } from '../tables/balance.ts';
import { type Amount, money } from './goods.ts';
import { daily } from './kept.ts';
import { post, reward } from './post.ts';
import type { Role } from './role.ts';

/** Minutes of practice for the day's first battle, and the part of it that all later ones bring. */
const [lesson, later] = [12, 1 / 3];

const today = daily('battles', () => ({ count: 0 }));

/** For who has had a part in one of the battles that have their hour; whoever is gone finds it in a letter. */
export function payBattle(role: Role, title: string, text: string, goods: readonly Amount[]): void {
  const share = today(role).count++ ? later : 1;
  const all = [
    { model: money.experience, num: Math.round(practice(role.level, lesson) * share) },
    ...goods.map(({ model, num }) => ({ model, num: Math.ceil(num * share) })),
  ];
  if (role.world.here(role)) reward(role, all, title);
  else post(role, { title, text, goods: all });
}
