import type { MUIEdit } from '#engine/ui/base/edit';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import { Harmless, longestText, Pace, paces, tooFast } from './chatChannel';
import { EnumLinkType, type Voice } from './chatLinks';
import { ExtraReqInfo, HyperInfo } from './chatMessages';

/** `Told` hears whether the words have been heard: they may be after all, once it seemed that they weren't. */
export type Say = (text: string, extra: ExtraReqInfo, Told: (isHeard: boolean) => void) => void;

type Link = Pick<HyperInfo, 'hyperType' | 'clientUseText' | 'params_'>;

interface Begun {
  text: string;
  links: readonly Link[];
}

/** In milliseconds, as long as a slow line takes: who presses once more has said it. */
const sameBreath = 4500;

/** What goes along with a line that is heard. */
export function Spoken(voice: Voice, channelType: number): ExtraReqInfo {
  const clientUseText = JSON.stringify({ ...voice, text: '', channelType });
  return new ExtraReqInfo({ hyperInfos: [new HyperInfo({ hyperType: EnumLinkType.YUYING, index: 0, clientUseText })] });
}

/** What is being written into a field, and the things that stand between the words. */
export class ChatDraft {
  private _links: readonly Link[] = [];
  /** With whom he speaks, where that may change, and what he has begun to write to others. */
  private _talk = '';
  private readonly _begun = new Map<string, Begun>();
  private _saidAt = Number.NEGATIVE_INFINITY;

  /** The server counts the same; who is told here keeps his words. */
  private readonly _pace: Pace;

  constructor(
    readonly edit: MUIEdit,
    most = paces.open,
  ) {
    this._pace = new Pace(most);
  }

  /** What is written to somebody is for nobody else. */
  TurnTo(talk: string): void {
    if (talk === this._talk) return;
    this._begun.set(this._talk, { text: this.edit.GetText(), links: this._links });
    const { text, links } = this._begun.get(talk) ?? { text: '', links: [] };
    this._talk = talk;
    this._links = links;
    this.edit.Close();
    this.edit.SetText(text);
  }

  AddWords(words: string): void {
    this.edit.SetText(this.edit.GetText() + words);
  }

  AddLink(hyperType: number, words: string, params_: string): void {
    this._links = [...this._links, { hyperType, clientUseText: words, params_ }];
    this.AddWords(words);
  }

  private _IsTooFast(): boolean {
    const now = TimerUtil.GetTimer();
    const isTooFast = this._pace.IsTooFast(now);
    if (isTooFast) Mgr.tips.ShowNotice(tooFast);
    else this._pace.Count(now);
    return isTooFast;
  }

  /** What has been said aloud goes by itself; what is being written stays. */
  Speak(Say: Say, voice: Voice): void {
    if (!this._IsTooFast()) Say('', Spoken(voice, Mgr.chat.curChatChannel), () => {});
  }

  /** Says it, and the field is free for the next words. Whatever hinders them on their way, none are lost: they come back. */
  Send(Say: Say, text = this.edit.GetText()): void {
    const words = Harmless(text);
    const now = TimerUtil.GetTimer();
    if (!words && now < this._saidAt + sameBreath) return;
    const hindrance = this._HindranceOf(words);
    if (hindrance) Mgr.tips.ShowNotice(hindrance);
    if (hindrance || this._IsTooFast()) return;
    this._saidAt = now;
    const [talk, own] = [this._talk, this._links];
    const extra = new ExtraReqInfo({ hyperInfos: this._LinksIn(words) });
    let isThere = text === this.edit.GetText();
    const Told = (isHeard: boolean) => {
      if (isThere !== isHeard) return;
      isThere = !isHeard;
      this._Rewrite(talk, (begun) => {
        if (isThere) return { text: text + begun.text, links: [...own, ...begun.links] };
        if (!begun.text.startsWith(text)) return begun;
        return { text: begun.text.slice(text.length), links: begun.links.filter((link) => !own.includes(link)) };
      });
    };
    Told(true);
    Say(words, extra, Told);
  }

  private _HindranceOf(words: string): string {
    if (!words) return '聊天内容不能为空';
    if (words.length > longestText) return '输入的字数过多';
    return Mgr.msgMgr.state === 'comingBack' ? '连接还没恢复，话先替你留着' : '';
  }

  /** Also what he has begun to write to somebody with whom he doesn't speak just now. */
  private _Rewrite(talk: string, Rewrite: (begun: Begun) => Begun): void {
    if (talk !== this._talk) {
      this._begun.set(talk, Rewrite(this._begun.get(talk) ?? { text: '', links: [] }));
      return;
    }
    const { text, links } = Rewrite({ text: this.edit.GetText(), links: this._links });
    this.edit.SetText(text);
    this._links = links;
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
