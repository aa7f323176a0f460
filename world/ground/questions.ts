import { kept, roleOf, type Who } from './kept.ts';
import { refuse } from './refusal.ts';

export interface Question<About> {
  /** The role that asks. */
  from: number;
  /** In milliseconds since 1970; 0 is never. */
  ends: number;
  about: About;
}

interface QuestionOptions {
  /** How long it can be answered; forever if nothing is said. */
  seconds?: number;
  /** How many can wait for one player. One more pushes out the oldest of those from the lowest level. */
  maxOpen?: number;
}

/**
 * Questions between players: `const invitations = questions<{ team: number }>('team', { seconds: 30 })`. They also wait
 * for players who are away, and each can be answered once.
 */
export function questions<About = null>(name: string, { seconds = 0, maxOpen = 50 }: QuestionOptions = {}) {
  const questionsTo = kept(`questions/${name}`, () => ({ open: [] as Question<About>[] }));
  /** The open questions to a player, the oldest first. */
  const of = (who: Who): readonly Question<About>[] => {
    const own = questionsTo(who);
    const { date } = roleOf(who).world;
    if (own.open.some(({ ends }) => ends && ends <= date))
      own.open = own.open.filter(({ ends }) => !ends || ends > date);
    return own.open;
  };
  return {
    of,

    /** Asking again renews the question. */
    ask(from: Who, to: Who, about: About): void {
      const asker = roleOf(from);
      if (asker.world.relations.hasBlocked(roleOf(to), asker)) refuse('对方不愿理会你');
      const others = of(to).filter((one) => one.from !== asker.id);
      if (others.length >= maxOpen) {
        const { roles } = asker.world;
        const levels = others.map((one) => roles.byId(one.from)?.level ?? 0);
        others.splice(levels.indexOf(Math.min(...levels)), 1);
      }
      const ends = seconds && asker.world.date + seconds * 1000;
      questionsTo(to).open = [...others, { from: asker.id, ends, about }];
    },

    /** Removes a question and returns it: for its answer, or when it has become pointless. */
    closeQuestion(from: Who, to: Who): Question<About> | undefined {
      const { id } = roleOf(from);
      const found = of(to).find((one) => one.from === id);
      if (found) questionsTo(to).open = of(to).filter((one) => one !== found);
      return found;
    },
  };
}
