import type { MUIEdit } from '#engine/ui/base/edit';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import { Harmless, longestText, Pace, paces, tooFast } from './chatChannel';
import { EnumLinkType, type Voice } from './chatLinks';
import { ExtraReqInfo, HyperInfo } from './chatMessages';

/** `Heard` is called as soon as it has been. */
export type Say = (text: string, extra: ExtraReqInfo, Heard: () => void) => void;

type Link = Pick<HyperInfo, 'hyperType' | 'clientUseText' | 'params_'>;

/** In milliseconds, as long as a slow line takes: who presses again before he is heard has said it once. */
const sameBreath = 4500;

/** What goes along with a line that is heard. */
export function Spoken(voice: Voice, channelType: number): ExtraReqInfo {
  const clientUseText = JSON.stringify({ ...voice, text: '', channelType });
  return new ExtraReqInfo({ hyperInfos: [new HyperInfo({ hyperType: EnumLinkType.YUYING, index: 0, clientUseText })] });
}

/** What is being written into a field, and the things that stand between the words. */
export class ChatDraft {
  private _links: Link[] = [];
  /** With whom he speaks, where that may change, and what he has begun to write to others. */
  private _talk = '';
  private readonly _begun = new Map<string, { text: string; links: Link[] }>();
  private _last = { text: '', time: Number.NEGATIVE_INFINITY };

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
    this._links.push({ hyperType, clientUseText: words, params_ });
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

  /** Says it. The words stay until they have been heard: whatever hinders them on their way, none is lost. */
  Send(Say: Say, text = this.edit.GetText()): void {
    const words = Harmless(text);
    const hindrance = this._HindranceOf(words);
    if (hindrance) Mgr.tips.ShowNotice(hindrance);
    const now = TimerUtil.GetTimer();
    const isSaid = text === this._last.text && now < this._last.time + sameBreath;
    if (hindrance || isSaid || this._IsTooFast()) return;
    this._last = { text, time: now };
    const [talk, links] = [this._talk, this._links];
    Say(words, new ExtraReqInfo({ hyperInfos: this._LinksIn(words) }), () => this._Heard(talk, text, links));
  }

  private _HindranceOf(words: string): string {
    if (!words) return '聊天内容不能为空';
    if (words.length > longestText) return '输入的字数过多';
    return Mgr.msgMgr.state === 'comingBack' ? '连接还没恢复，话先替你留着' : '';
  }

  /** Who writes fast has begun the next line by then. */
  private _Heard(talk: string, text: string, links: readonly Link[]): void {
    this._last.text = '';
    const isOpen = talk === this._talk;
    const begun = isOpen ? { text: this.edit.GetText(), links: this._links } : this._begun.get(talk);
    if (!begun?.text.startsWith(text)) return;
    const rest = { text: begun.text.slice(text.length), links: begun.links.filter((link) => !links.includes(link)) };
    if (isOpen) {
      this.edit.SetText(rest.text);
      this._links = rest.links;
    } else this._begun.set(talk, rest);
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
