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

/** Types of lines that the game itself writes to a channel, by the kind of notice. */
export const noticeTypes = { team: 30, guildQuestion: 102 };

const worldColour = '#8fd6b4';
const channelLabels: Readonly<Record<number, readonly [name: string, colour: string]>> = {
  [EnumChatChannelType.WORLD]: ['世界', worldColour],
  [EnumChatChannelType.MANY]: ['综合', worldColour],
  [EnumChatChannelType.WORLDSINGLE]: ['世界', worldColour],
  [EnumChatChannelType.FACTION]: ['帮会', '#f0c46a'],
  [EnumChatChannelType.TEAM]: ['队伍', '#9dcbec'],
  [noticeTypes.guildQuestion]: ['帮会', '#f0c46a'],
  [noticeTypes.team]: ['队伍', '#9dcbec'],
  [EnumChatChannelType.SOUND]: ['传音', '#ffb184'],
  [EnumChatChannelType.NEWSYSTEM]: ['系统', '#6df38e'],
  [EnumChatChannelType.SYSTEM]: ['系统', '#6df38e'],
};

/** Returns the channel's name and colour for a type of line. Some channels have no name. */
export const ChannelLabelOf = (type: number) => channelLabels[type] ?? (['', worldColour] as const);
