import type { MUIEdit } from '#engine/ui/base/edit';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import { CleanText, maxTextLength } from './chatChannel';
import { ExtraReqInfo, HyperInfo } from './chatMessages';

export type SendLine = (text: string, extra: ExtraReqInfo) => void;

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

/** A text being written, with the links in it. */
export class ChatDraft {
  private _links: readonly DraftLink[] = [];
  /** The private chat partner to whom the text belongs, or empty; and the texts begun for others. */
  private _partnerId = '';
  private readonly _otherDrafts = new Map<string, DraftText>();
  private _sentAt = Number.NEGATIVE_INFINITY;

  constructor(readonly edit: MUIEdit) {}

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

  /** Sends the text, and clears the field if it comes from there. */
  SendText(Send: SendLine, text = this.edit.GetText()): void {
    const cleanText = CleanText(text);
    const now = TimerUtil.GetTimer();
    if (!cleanText && now < this._sentAt + repeatedTapMs) return;
    const problem = this._ProblemOf(cleanText);
    if (problem) {
      Mgr.tips.ShowNotice(problem);
      return;
    }
    this._sentAt = now;
    Send(cleanText, new ExtraReqInfo({ hyperInfos: this._CurrentLinks(cleanText) }));
    if (text !== this.edit.GetText()) return;
    this.edit.SetText('');
    this._links = [];
  }

  private _ProblemOf(words: string): string {
    if (!words) return '聊天内容不能为空';
    if (words.length > maxTextLength) return '输入的字数过多';
    return Mgr.msgMgr.state === 'comingBack' ? '连接还没恢复，话先替你留着' : '';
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
