/** What stands between somebody's words and can be tapped. */
export const EnumLinkType = {
  PLAYER: 1,
  MAP: 2,
  ITEM: 3,
  /** An item by its model alone, as the server writes it. */
  ITEM_HTML: 10,
  CHAT_GUIDE: 11,
  TEAM_APPLY: 14,
  TEAM_APPLY_LF: 15,
  TEAM_APPLY_KF: 16,
  /** A voice; such a line has no other link. */
  YUYING: 17,
} as const;

/** What a link of the kind `CHAT_GUIDE` opens; from 1001 on the growth lines in their order. */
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

/** Words that lead somewhere: they stand in the text at that index. */
export interface Anchor {
  index: number;
  words: string;
  href: string;
  colour: string;
}

/** The text with its links as markup. What doesn't stand where it should stays text. */
export function WithLinks(text: string, anchors: readonly Anchor[]): string {
  let markup = '';
  let from = 0;
  for (const { index, words, href, colour } of anchors.toSorted((a, b) => a.index - b.index)) {
    const at = Math.max(from, index);
    if (!words || !text.startsWith(words, at)) continue;
    markup += `${text.slice(from, at)}<a href="${href}"><font color="${colour}">${words}</font></a>`;
    from = at + words.length;
  }
  return markup + text.slice(from);
}

/** By the quality of an item, dark enough for paper. */
const qualities = ['#5c4a38', '#2f7d32', '#1b6cab', '#8a35c9', '#c05c0a', '#c02a12'];
export const ItemColour = (quality: number): string => qualities[quality] ?? qualities[0];
/** A team that looks for others: whoever taps the words would like to come along. */
export const joinWords = '[申请入队]';
export const placeColour = '#2f7d32';
export const otherColour = '#c05c0a';

/** Somebody's voice: how long it lasts, and the sound itself as text. */
export interface Voice {
  url: string;
  audiotime: number;
}

/** The longest that one may speak, in seconds. */
export const longestVoice = 15;
const mostLetters = 48_000;
const sound = /^data:audio\/(webm|ogg|mp4)(;codecs=[\w.]+)?;base64,[\w+/]+=*$/;

/** Only what comes with the text itself: nobody's words lead to another machine. */
export function ReadVoice(text: string | null): Voice | null {
  if (!text || text.length > mostLetters) return null;
  try {
    const { url, audiotime } = JSON.parse(text);
    const isRight = sound.test(url) && audiotime > 0 && audiotime <= (longestVoice + 1) * 1000;
    return isRight ? { url, audiotime: Math.round(audiotime) } : null;
  } catch {
    return null;
  }
}

/** One that lies on somebody's server: nothing is fetched from there, but one sees how long it is. */
export function FarVoice(text: string | null): Voice | null {
  try {
    const audiotime = Math.round(JSON.parse(text ?? '').audiotime);
    return audiotime > 0 ? { url: '', audiotime } : null;
  } catch {
    return null;
  }
}

export const SecondsOf = ({ audiotime }: Voice): string => `${Math.round(audiotime / 1000)}″`;

/** As a talk keeps it. */
export const VoiceText = ({ url, audiotime }: Voice): string => `voice:${audiotime}:${url}`;

export function VoiceIn(text: string): Voice | null {
  const [, audiotime, url] = /^voice:(\d+):(.*)$/.exec(text) ?? [];
  return url ? ReadVoice(JSON.stringify({ url, audiotime: Number(audiotime) })) : null;
}

/** Tables tell variants of an item apart behind its name. */
export const ItemWords = (name: string | null): string => `[${(name ?? '').split('_')[0]}]`;

/** A place as it is said, and as it travels: in cells. */
export interface Place {
  map: number;
  x: number;
  y: number;
}

export const PlaceWords = (name: string | null, { x, y }: Place): string => `[${name ?? ''} ${x},${y}]`;
export const PlaceText = ({ map, x, y }: Place): string => `${map}_${x}_${y}`;

export function ReadPlace(text: string | null): Place | null {
  const [map, x, y] = (/^(\d{1,7})_(\d{1,5})_(\d{1,5})$/.exec(text ?? '') ?? []).slice(1).map(Number);
  return y === undefined ? null : { map, x, y };
}
