import { Mgr } from '#game/main/mgr';
import { voice } from '#platform/voice';
import type { ChatLine } from './chatLine';

const heard = new WeakSet<ChatLine>();
/** Those that the player wants to hear by themselves, one after the other. */
const waiting: ChatLine[] = [];
const mostWaiting = 10;
let playing: ChatLine | null = null;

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
    if (playing) waiting.push(line);
    else Voices._Play(line);
  },

  _Play(line: ChatLine): void {
    heard.add(line);
    if (!line.voice!.url) {
      Mgr.tips.ShowNotice('这段语音只能在对方的服务器上听');
      return;
    }
    playing = line;
    Mgr.gameSoundMgr.PauseSound();
    voice.play(line.voice!.url, () => {
      playing = null;
      const next = waiting.shift();
      if (next) Voices._Play(next);
      else Mgr.gameSoundMgr.ResumeSound();
    });
  },
};
