import type { MUIEdit } from '#engine/ui/base/edit';
import { Mgr } from '#game/main/mgr';
import { Harmless, longestText, Pace, paces, tooFast } from './chatChannel';
import { EnumLinkType, type Voice } from './chatLinks';
import { ExtraReqInfo, HyperInfo } from './chatMessages';

export type Say = (text: string, extra: ExtraReqInfo) => void;

/** What goes along with a line that is heard. */
export function Spoken(voice: Voice, channelType: number): ExtraReqInfo {
  const clientUseText = JSON.stringify({ ...voice, text: '', channelType });
  return new ExtraReqInfo({ hyperInfos: [new HyperInfo({ hyperType: EnumLinkType.YUYING, index: 0, clientUseText })] });
}

/** What is being written into a field, and the things that stand between the words. */
export class ChatDraft {
  private _links: Pick<HyperInfo, 'hyperType' | 'clientUseText' | 'params_'>[] = [];

  /** The server counts the same; who is told here keeps his words. */
  private readonly _pace: Pace;

  constructor(
    readonly edit: MUIEdit,
    most = paces.open,
  ) {
    this._pace = new Pace(most);
  }

  AddWords(words: string): void {
    this.edit.SetText(this.edit.GetText() + words);
  }

  AddLink(hyperType: number, words: string, params_: string): void {
    this._links.push({ hyperType, clientUseText: words, params_ });
    this.AddWords(words);
  }

  private _IsTooFast(): boolean {
    const now = performance.now();
    const isTooFast = this._pace.IsTooFast(now);
    if (isTooFast) Mgr.tips.ShowNotice(tooFast);
    else this._pace.Count(now);
    return isTooFast;
  }

  /** What has been said aloud goes by itself; what is being written stays. */
  Speak(Say: Say, voice: Voice): void {
    if (this._IsTooFast()) return;
    Say('', Spoken(voice, Mgr.chat.curChatChannel));
  }

  /** Says it, unless something hinders: then the player reads what, and his words stay. */
  Send(Say: Say, text = this.edit.GetText()): void {
    const words = Harmless(text);
    const hindrance = !words ? '聊天内容不能为空' : words.length > longestText ? '输入的字数过多' : '';
    if (hindrance) Mgr.tips.ShowNotice(hindrance);
    if (hindrance || this._IsTooFast()) return;
    Say(words, new ExtraReqInfo({ hyperInfos: this._LinksIn(words) }));
    this.edit.SetText('');
    this._links = [];
  }

  /** Each where it stands by now; those that have been deleted are gone. */
  private _LinksIn(text: string): HyperInfo[] {
    const found: HyperInfo[] = [];
    const from = new Map<string, number>();
    for (const link of this._links) {
      const words = link.clientUseText!;
      const index = text.indexOf(words, from.get(words) ?? 0);
      if (index < 0) continue;
      from.set(words, index + words.length);
      found.push(new HyperInfo({ ...link, index }));
    }
    return found;
  }
}
