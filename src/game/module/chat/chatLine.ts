import { Long } from '#engine/net/long';
import { Q_item } from '#game/data/bean/items';
import {
  type Anchor,
  EnumLinkType,
  FarVoice,
  ItemColour,
  ItemWords,
  otherColour,
  placeColour,
  ReadVoice,
  SecondsOf,
  type Voice,
  WithLinks,
} from './chatLinks';
import { ExtraResInfo, type ResChatMessage } from './chatMessages';
import { DrawFaces } from './faces';

/** The type of what nobody has said: when it was, and what has come between. */
export const aside = -1;

/** Something that has been said. */
export interface ChatLine {
  /** Nobody's, if the game itself speaks. */
  playerId: Long | null;
  name: string;
  type: number;
  targetPlayerId?: Long | null;
  extraResInfo: ExtraResInfo;
  /** As rich texts read it. */
  j_content: string;
  /** In seconds since 1970. */
  time?: number;
  /** Said aloud. */
  voice?: Voice | null;
}

/** Where a voice can't be heard, it is read that there is one. */
export const voiceWords = '语音消息';

/** What others have written is never markup: it keeps its length, so that links stay where they are. */
const Masked = (text: string | null) => (text ?? '').replaceAll('<', '＜').replaceAll('>', '＞');

function AnchorsOf({ hyperInfos, itemInfos }: ExtraResInfo): Anchor[] {
  const others = hyperInfos.map(({ hyperType, index, clientUseText }): Anchor => {
    const colour = hyperType === EnumLinkType.MAP ? placeColour : otherColour;
    return { index, words: Masked(clientUseText), href: `hyper:${index}`, colour };
  });
  const items = itemInfos.flatMap(({ index, itemInfos: { itemModelId } }): Anchor[] => {
    const model = Q_item.Get(itemModelId);
    if (!model) return [];
    return [{ index, words: ItemWords(model.q_name), href: `item:${index}`, colour: ItemColour(model.q_default) }];
  });
  return [...others, ...items];
}

/** A line as it came from the server. */
export function ReadLine({ playerId, name, type, chatText, targetPlayerId, extraResInfo }: ResChatMessage): ChatLine {
  const [link] = extraResInfo.hyperInfos;
  const isSaid = link?.hyperType === EnumLinkType.YUYING;
  const far = isSaid ? FarVoice(link.clientUseText) : null;
  const voice = isSaid ? (ReadVoice(link.clientUseText) ?? (chatText ? null : far)) : null;
  if (voice) return { playerId, name: Masked(name), type, targetPlayerId, extraResInfo, j_content: voiceWords, voice };
  const words = Masked(chatText);
  // What a phone has understood can be read at least.
  const j_content = DrawFaces(
    isSaid ? `${far ? SecondsOf(far) : ''} ${words}` : WithLinks(words, AnchorsOf(extraResInfo)),
  );
  return { playerId, name: Masked(name), type, targetPlayerId, extraResInfo, j_content };
}

/** A line of the game's own, with its markup. */
export const OwnLine = (type: number, j_content: string): ChatLine => ({
  playerId: new Long(0),
  name: '',
  type,
  extraResInfo: new ExtraResInfo(),
  j_content,
});
