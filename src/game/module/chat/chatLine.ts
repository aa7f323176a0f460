import { EscapeMarkup } from '#engine/common/markup';
import { Long } from '#engine/net/long';
import { Q_item } from '#game/data/bean/items';
import { EnumChatChannelType } from './chatChannel';
import {
  AddLinks,
  DurationTextOf,
  EnumLinkType,
  ItemColour,
  ItemLinkText,
  type LinkAnchor,
  otherLinkColour,
  placeLinkColour,
  ReadVoice,
  type Voice,
} from './chatLinks';
import { ExtraResInfo, type ResChatMessage } from './chatMessages';
import { AddFaceMarkup } from './faces';

/** The type of lines without a speaker between private ones, such as the time. */
export const remarkType = -1;

/** A line of the chat. */
export interface ChatLine {
  /** Zero if the game itself has written the line. */
  playerId: Long | null;
  name: string;
  type: number;
  targetPlayerId?: Long | null;
  extraResInfo: ExtraResInfo;
  /** The text as markup. */
  j_content: string;
  /** In seconds since 1970. */
  time?: number;
  /** Set for a voice message without recognised words. */
  voice?: Voice | null;
  /**
   * The mark of an unheard voice message is off: the player has tapped it, or its channel is set to automatic play.
   */
  isHeard?: boolean;
}

/** Stands for a voice message where only text can be shown. */
export const voiceText = '语音消息';

/** Takes the place of tags until the links are at their positions. */
const filler = '\u00ff';
const MaskTags = (text: string | null) =>
  (text ?? '').replace(/<\/?[a-z][^<>]*>/gi, ({ length }) => filler.repeat(length));

function AnchorsOf({ hyperInfos, itemInfos }: ExtraResInfo): LinkAnchor[] {
  const hyperAnchors = hyperInfos.map(({ hyperType, index, clientUseText }): LinkAnchor => {
    const colour = hyperType === EnumLinkType.MAP ? placeLinkColour : otherLinkColour;
    return { index, words: EscapeMarkup(clientUseText), href: `hyper:${index}`, colour };
  });
  const items = itemInfos.flatMap(({ index, itemInfos: { itemModelId } }): LinkAnchor[] => {
    const model = Q_item.Get(itemModelId);
    if (!model) return [];
    return [{ index, words: ItemLinkText(model.q_name), href: `item:${index}`, colour: ItemColour(model.q_default) }];
  });
  return [...hyperAnchors, ...items];
}

/** True for a voice message. */
export const IsVoiceMessage = ({ hyperInfos: [link] }: ExtraResInfo): boolean =>
  link?.hyperType === EnumLinkType.YUYING;

/** Converts a chat message from the server into a line. */
export function ReadLine({ playerId, name, type, chatText, targetPlayerId, extraResInfo }: ResChatMessage): ChatLine {
  const [link] = extraResInfo.hyperInfos;
  const isVoice = IsVoiceMessage(extraResInfo);
  const voice = isVoice ? ReadVoice(link.clientUseText) : null;
  const speaker = type === EnumChatChannelType.NEWSYSTEM ? '' : EscapeMarkup(name);
  if (voice && !chatText)
    return { playerId, name: speaker, type, targetPlayerId, extraResInfo, j_content: voiceText, voice };
  const words = EscapeMarkup(MaskTags(chatText));
  // A phone's speech recognition may have added the words.
  const j_content = AddFaceMarkup(
    isVoice ? `${voice ? DurationTextOf(voice) : ''} ${words}` : AddLinks(words, AnchorsOf(extraResInfo)),
  ).replaceAll(filler, '');
  return { playerId, name: speaker, type, targetPlayerId, extraResInfo, j_content };
}

/** Creates a line that the game itself writes. It may contain markup. */
export const CreateGameLine = (type: number, j_content: string): ChatLine => ({
  playerId: new Long(0),
  name: '',
  type,
  extraResInfo: new ExtraResInfo(),
  j_content,
});
