import { Mgr } from '#game/main/mgr';
import { voice } from '#platform/voice';
import type { ChatLine } from './chatLine';

const heard = new WeakSet<ChatLine>();
/** Those that the player wants to hear by themselves, one after the other. */
const waiting: ChatLine[] = [];
const mostWaiting = 10;
let playing: ChatLine | null = null;
/** He speaks himself: what he heard meanwhile would be heard in his words. */
let isSpeaking = false;

/** What has been said aloud; the game is silent meanwhile. */
export const Voices = {
  IsHeard: (line: ChatLine): boolean => heard.has(line),
  IsPlaying: (line: ChatLine): boolean => line === playing,

  /** Another tap ends it. */
  Toggle(line: ChatLine): void {
    const isPlaying = line === playing;
    waiting.length = 0;
    voice.stop();
    if (!isPlaying) Voices._Play(line);
  },

  /** After those that came before it. */
  Await(line: ChatLine): void {
    if (waiting.length >= mostWaiting) return;
    waiting.push(line);
    Voices._Next();
  },

  GiveWay(isToHim: boolean): void {
    isSpeaking = isToHim;
    if (isSpeaking) voice.stop();
    else Voices._Next();
  },

  /** They were for who has left. */
  Reset(): void {
    waiting.length = 0;
    voice.stop();
  },

  _Next(): void {
    if (playing || isSpeaking) return;
    const next = waiting.shift();
    if (next) Voices._Play(next);
    else Mgr.gameSoundMgr.ResumeSound(Voices);
  },

  _Play(line: ChatLine): void {
    heard.add(line);
    if (!line.voice!.url) {
      Mgr.tips.ShowNotice('这段语音只能在对方的服务器上听');
      return;
    }
    playing = line;
    Mgr.gameSoundMgr.PauseSound(Voices);
    voice.play(line.voice!.url, () => {
      playing = null;
      Voices._Next();
    });
  },
};
