/** Kinds of links in a line. */
export const EnumLinkType = {
  PLAYER: 1,
  MAP: 2,
  ITEM: 3,
  /** An item by its model, in lines that the server writes. */
  ITEM_HTML: 10,
  CHAT_GUIDE: 11,
  TEAM_APPLY: 14,
  TEAM_APPLY_LF: 15,
  TEAM_APPLY_KF: 16,
  /** A voice message. The line has no other link. */
  YUYING: 17,
} as const;

/** What a link of the kind `CHAT_GUIDE` opens. From 1001 on: the growth lines in their order. */
export const EnumChatGuide = {
  GUILD_JOIN: 1,
  BOSS: 3,
  CROSS_ZONE: 4,
  TREASUREHUNT: 8,
  VIP: 9,
  FIRSTRECHARGE: 10,
  ZONE_TEAM: 13,
  RECHARGE_OPEN_DRAW: 16,
  EXCHANGE_ACT: 18,
  SPECIAL: 23,
  HORSE: 1001,
  ZHAOSHI: 1009,
} as const;

/** A link: `words` are in the text at `index`. */
export interface LinkAnchor {
  index: number;
  words: string;
  href: string;
  colour: string;
}

/** Returns the text with its links as markup. Links whose words aren't at their index are left out. */
export function AddLinks(text: string, anchors: readonly LinkAnchor[]): string {
  let markup = '';
  let from = 0;
  for (const { index, words, href, colour } of [...anchors].sort((a, b) => a.index - b.index)) {
    const start = Math.max(from, index);
    if (!words || !text.startsWith(words, start)) continue;
    markup += `${text.slice(from, start)}<a href="${href}"><font color="${colour}">${words}</font></a>`;
    from = start + words.length;
  }
  return markup + text.slice(from);
}

/** Colours of item links by quality, dark enough for the paper background. */
const qualityColors = ['#5c4a38', '#2f7d32', '#1b6cab', '#8a35c9', '#c05c0a', '#c02a12'];
export const ItemColour = (quality: number): string => qualityColors[quality] ?? qualityColors[0];
/** The link with which a team looks for members. A tap on it applies to join. */
export const joinTeamText = '[申请入队]';
export const placeLinkColour = '#2f7d32';
export const otherLinkColour = '#c05c0a';

/** A voice message: its length in milliseconds. The sound is on another server, and is never loaded from there. */
export interface Voice {
  audiotime: number;
}

export function ReadVoice(text: string | null): Voice | null {
  try {
    const audiotime = Math.round(JSON.parse(text ?? '').audiotime);
    return audiotime > 0 ? { audiotime } : null;
  } catch {
    return null;
  }
}

export const DurationTextOf = ({ audiotime }: Voice): string => `${Math.round(audiotime / 1000)}″`;

/** Returns the text of a link to an item. Servers write it with the whole name from the table, too. */
export const ItemLinkText = (name: string | null): string => `[${name ?? ''}]`;

/** A place on a map, in cells. */
export interface MapPlace {
  mapId: number;
  x: number;
  y: number;
}

export const PlaceLinkText = (name: string | null, { x, y }: MapPlace): string => `[${name ?? ''} ${x},${y}]`;
export const PlaceText = ({ mapId, x, y }: MapPlace): string => `${mapId}_${x}_${y}`;

export function ReadPlace(text: string | null): MapPlace | null {
  const [mapId, x, y] = (/^(\d{1,7})_(\d{1,5})_(\d{1,5})$/.exec(text ?? '') ?? []).slice(1).map(Number);
  return y === undefined ? null : { mapId, x, y };
}
