/** Those above 255 exist in the client alone. */
export const EnumChatChannelType = {
  WORLD: 0,
  /** Everything together; what is said there is said to the world. */
  MANY: 1,
  PRIVATE: 2,
  WORLDSINGLE: 3,
  FACTION: 4,
  TEAM: 5,
  SOUND: 6,
  TRUMPET: 6,
  CIRCLE: 7,
  NEWSYSTEM: 8,
  TRADE: 9,
  ACTIVE: 10,
  ANONYMITY: 11,
  SOUND_GUANGBO: 666,
  SYSTEM: 100001,
  MAIN_CHANNEL: 100002,
} as const;

/** In UTF-16 units. */
export const longestText = 85;
/** In gold, for what runs over everybody's screen. */
export const shoutCost = 200;
/** The item that pays for one as well. */
export const horn = 2204;
/** The constant that says from which level one may speak to the world. */
export const talkLevelRow = 76;
/** Guests of that rank talk at any level. */
export const freeVip = 8;

/** What can't be seen, turns other words around or is taken for markup: nobody says it. */
export const Harmless = (text: string): string =>
  text
    .replace(/[\p{C}\p{Zl}\p{Zp}]/gu, '')
    .replaceAll('<', '＜')
    .replaceAll('>', '＞')
    .trim();

/** Two may talk faster than all the world; voices of strangers are counted by whom they reach. */
export const paces = { open: 4, private: 12, voicesFromStrangers: 2 };

/** Nobody says more than so many lines in so many milliseconds. */
export class Pace {
  private _times: number[] = [];

  constructor(
    private readonly _most: number,
    private readonly _within = 10_000,
  ) {}

  IsTooFast(now: number): boolean {
    return this._Lately(now) >= this._most;
  }

  IsIdle(now: number): boolean {
    return !this._Lately(now);
  }

  private _Lately(now: number): number {
    this._times = this._times.filter((time) => time > now - this._within);
    return this._times.length;
  }

  Count(now: number): void {
    this._times.push(now);
  }
}

export const tooFast = '发言过于频繁，请稍后再说';

/** Lines of the game's own that belong to a channel, by the kinds of notices. */
export const notices = { team: 30, guildQuestion: 102 };

const places: Readonly<Record<number, readonly [name: string, colour: string]>> = {
  [EnumChatChannelType.FACTION]: ['帮会', '#f0c46a'],
  [EnumChatChannelType.TEAM]: ['队伍', '#9dcbec'],
  [notices.guildQuestion]: ['帮会', '#f0c46a'],
  [notices.team]: ['队伍', '#9dcbec'],
  [EnumChatChannelType.SOUND]: ['传音', '#ffb184'],
  [EnumChatChannelType.NEWSYSTEM]: ['公告', '#6df38e'],
  [EnumChatChannelType.SYSTEM]: ['系统', '#6df38e'],
};

/** Where something was said, in the colour of that channel. */
export const PlaceOf = (type: number) => places[type] ?? (['世界', '#8fd6b4'] as const);
