import type { MUIEdit } from '#engine/ui/base/edit';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import { CleanText, LineLimit, maxLinesPer10Seconds, maxTextLength, tooFastText } from './chatChannel';
import { EnumLinkType, type Voice } from './chatLinks';
import { ExtraReqInfo, HyperInfo } from './chatMessages';

/** Sends a line. `OnDelivered` is called when it has arrived or failed; after a failure it may still arrive. */
export type SendLine = (text: string, extra: ExtraReqInfo, OnDelivered: (hasArrived: boolean) => void) => void;

type DraftLink = Pick<HyperInfo, 'hyperType' | 'clientUseText' | 'params_'>;

interface DraftText {
  text: string;
  links: readonly DraftLink[];
}

/**
 * For so many milliseconds after a line, a tap with an empty field gives no error notice: on a slow connection players
 * tap twice.
 */
const repeatedTapMs = 4500;

/** Returns the extra data of a voice message. */
export function VoiceExtra(voice: Voice, channelType: number): ExtraReqInfo {
  const clientUseText = JSON.stringify({ ...voice, text: '', channelType });
  return new ExtraReqInfo({ hyperInfos: [new HyperInfo({ hyperType: EnumLinkType.YUYING, index: 0, clientUseText })] });
}

/** A text being written, with the links in it. */
export class ChatDraft {
  private _links: readonly DraftLink[] = [];
  /** The private chat partner to whom the text belongs, or empty; and the texts begun for others. */
  private _partnerId = '';
  private readonly _otherDrafts = new Map<string, DraftText>();
  private _sentAt = Number.NEGATIVE_INFINITY;

  /** The server has the same limit. Refused here, the text stays in the field. */
  private readonly _limit: LineLimit;

  constructor(
    readonly edit: MUIEdit,
    maxLines = maxLinesPer10Seconds.open,
  ) {
    this._limit = new LineLimit(maxLines);
  }

  /** Switches to the text for another chat partner, and keeps the current one for later. */
  SetPartner(partnerId: string): void {
    if (partnerId === this._partnerId) return;
    this._otherDrafts.set(this._partnerId, { text: this.edit.GetText(), links: this._links });
    const { text, links } = this._otherDrafts.get(partnerId) ?? { text: '', links: [] };
    this._partnerId = partnerId;
    this._links = links;
    this.edit.Close();
    this.edit.SetText(text);
  }

  AddText(words: string): void {
    this.edit.SetText(this.edit.GetText() + words);
  }

  AddLink(hyperType: number, words: string, params_: string): void {
    this._links = [...this._links, { hyperType, clientUseText: words, params_ }];
    this.AddText(words);
  }

  private _IsTooFast(): boolean {
    const now = TimerUtil.GetTimer();
    const isTooFast = this._limit.IsTooFast(now);
    if (isTooFast) Mgr.tips.ShowNotice(tooFastText);
    else this._limit.CountLine(now);
    return isTooFast;
  }

  /** Sends a voice message. The text in the field stays. */
  SendVoice(Send: SendLine, voice: Voice, channel: number): void {
    if (!this._IsTooFast()) Send('', VoiceExtra(voice, channel), () => {});
  }

  /** Sends the text and clears the field. If it doesn't arrive, the text returns to the field. */
  SendText(Send: SendLine, text = this.edit.GetText()): void {
    const cleanText = CleanText(text);
    const now = TimerUtil.GetTimer();
    if (!cleanText && now < this._sentAt + repeatedTapMs) return;
    const problem = this._ProblemOf(cleanText);
    if (problem) Mgr.tips.ShowNotice(problem);
    if (problem || this._IsTooFast()) return;
    this._sentAt = now;
    const [partnerId, sentLinks] = [this._partnerId, this._links];
    const extraInfo = new ExtraReqInfo({ hyperInfos: this._CurrentLinks(cleanText) });
    let isInField = text === this.edit.GetText();
    const OnDelivered = (hasArrived: boolean) => {
      if (isInField !== hasArrived) return;
      isInField = !hasArrived;
      this._ChangeDraft(partnerId, (draft) => {
        if (isInField) return { text: text + draft.text, links: [...sentLinks, ...draft.links] };
        if (!draft.text.startsWith(text)) return draft;
        return { text: draft.text.slice(text.length), links: draft.links.filter((link) => !sentLinks.includes(link)) };
      });
    };
    OnDelivered(true);
    Send(cleanText, extraInfo, OnDelivered);
  }

  private _ProblemOf(words: string): string {
    if (!words) return '聊天内容不能为空';
    if (words.length > maxTextLength) return '输入的字数过多';
    return Mgr.msgMgr.state === 'comingBack' ? '连接还没恢复，话先替你留着' : '';
  }

  /** Changes the text for a chat partner, who needn't be the current one. */
  private _ChangeDraft(partnerId: string, ChangeText: (begun: DraftText) => DraftText): void {
    if (partnerId !== this._partnerId) {
      this._otherDrafts.set(partnerId, ChangeText(this._otherDrafts.get(partnerId) ?? { text: '', links: [] }));
      return;
    }
    const { text, links } = ChangeText({ text: this.edit.GetText(), links: this._links });
    this.edit.SetText(text);
    this._links = links;
  }

  /** Returns the links at their current positions. Those whose text has been deleted are gone. */
  private _CurrentLinks(text: string): HyperInfo[] {
    const currentLinks: HyperInfo[] = [];
    const searchStarts = new Map<string, number>();
    for (const link of this._links) {
      const linkText = link.clientUseText!;
      const index = text.indexOf(linkText, searchStarts.get(linkText) ?? 0);
      if (index < 0) continue;
      searchStarts.set(linkText, index + linkText.length);
      currentLinks.push(new HyperInfo({ ...link, index }));
    }
    return currentLinks;
  }
}
