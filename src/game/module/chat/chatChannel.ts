/** Channels of the chat. Those above 255 exist in the client only. */
export const EnumChatChannelType = {
  WORLD: 0,
  /** The tab that shows all channels. Lines written there go to the channel `WORLD`. */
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

/** The maximum length of a line, in UTF-16 units. */
export const maxTextLength = 85;
/** The price of a shout in gold. */
export const shoutPriceGold = 200;
/** The item that pays for a shout instead. */
export const shoutItemId = 2204;
/** The row of `Q_global` with the level from which a player may write to all. */
export const talkLevelRowId = 76;
/** From this VIP level on players may write at any level. */
export const minFreeTalkVip = 8;

/** Removes invisible and text-reversing characters, and replaces those of the markup. */
export const CleanText = (text: string): string =>
  text
    .replace(/[\p{C}\p{Zl}\p{Zp}]/gu, '')
    .replaceAll('<', '＜')
    .replaceAll('>', '＞')
    .trim();

/**
 * Lines per 10 seconds on open channels and in private; and how many voice messages a player may get from strangers.
 */
export const maxLinesPer10Seconds = { open: 4, private: 12, voicesFromStrangers: 2 };

/** A rate limit: at most `_maxLines` lines in `_periodMs` milliseconds. */
export class LineLimit {
  private _times: number[] = [];

  constructor(
    private readonly _maxLines: number,
    private readonly _periodMs = 10_000,
  ) {}

  IsTooFast(now: number): boolean {
    return this._CountRecent(now) >= this._maxLines;
  }

  IsIdle(now: number): boolean {
    return !this._CountRecent(now);
  }

  private _CountRecent(now: number): number {
    this._times = this._times.filter((time) => time > now - this._periodMs);
    return this._times.length;
  }

  CountLine(now: number): void {
    this._times.push(now);
  }
}

export const tooFastText = '发言过于频繁，请稍后再说';

/** Types of lines that the game itself writes to a channel, by the kind of notice. */
export const noticeTypes = { team: 30, guildQuestion: 102 };

const channelLabels: Readonly<Record<number, readonly [name: string, colour: string]>> = {
  [EnumChatChannelType.FACTION]: ['帮会', '#f0c46a'],
  [EnumChatChannelType.TEAM]: ['队伍', '#9dcbec'],
  [noticeTypes.guildQuestion]: ['帮会', '#f0c46a'],
  [noticeTypes.team]: ['队伍', '#9dcbec'],
  [EnumChatChannelType.SOUND]: ['传音', '#ffb184'],
  [EnumChatChannelType.NEWSYSTEM]: ['公告', '#6df38e'],
  [EnumChatChannelType.SYSTEM]: ['系统', '#6df38e'],
};

/** Returns the channel's name and colour for a type of line. */
export const ChannelLabelOf = (type: number) => channelLabels[type] ?? (['世界', '#8fd6b4'] as const);
