import { mostRelations, EnumRelationType as relations } from '../../src/game/module/friend/relations.ts';
import { circleOf, tellRelation } from './circle.ts';
import type { Role } from './role.ts';

interface Said {
  by: number;
  /** As markup: names and words in it have been made harmless. */
  text: string;
  /** In milliseconds since 1970. */
  time: number;
}

const linesKept = 100;
/** They are long: of older ones it is only known that they were. */
const voicesKept = 5;
const voiceBegins = 'voice:';

function forgetVoices(said: Said[]): void {
  const voices = said.filter(({ text }) => text.startsWith(voiceBegins));
  for (const old of voices.slice(0, -voicesKept)) old.text = '语音消息';
}

/** What two have said to each other, the newest last. */
export function talkOf(one: Role, other: Role): Said[] {
  const [low, high] = [one.id, other.id].sort((a, b) => a - b);
  return one.world.store.hold(`talks/${low}-${high}`, () => ({ said: [] as Said[] })).said;
}

/** Moves somebody to the front of those with whom a role has spoken. */
function partnerOf(role: Role, other: Role) {
  const circle = circleOf(role);
  const known = circle.partners.find(({ id }) => id === other.id);
  const partner = known ?? { id: other.id, time: 0, unread: 0 };
  partner.time = role.world.date;
  circle.partners = [partner, ...circle.partners.filter((one) => one !== partner)].slice(0, mostRelations);
  if (!known) tellRelation(role, other, relations.RECENT_LIST, true);
  return partner;
}

/** Both keep what has been said; who is away finds it when he comes back. */
export function keepLine(by: Role, to: Role, text: string): void {
  const said = talkOf(by, to);
  said.push({ by: by.id, text, time: by.world.date });
  said.splice(0, said.length - linesKept);
  forgetVoices(said);
  partnerOf(by, to);
  const partner = partnerOf(to, by);
  if (!to.world.here(to)) partner.unread++;
}
