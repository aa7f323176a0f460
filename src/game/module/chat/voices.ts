import { Mgr } from '#game/main/mgr';
import { voice } from '#platform/voice';
import type { ChatLine } from './chatLine';

const playedLines = new WeakSet<ChatLine>();
/** Voice messages that are played automatically, one after the other. */
const queue: ChatLine[] = [];
const maxQueued = 10;
let playing: ChatLine | null = null;
/** True while the player records: nothing is played, so that it isn't recorded. */
let isRecording = false;

/** Plays voice messages. The game's sounds pause meanwhile. */
export const Voices = {
  WasPlayed: (line: ChatLine): boolean => playedLines.has(line),
  IsPlaying: (line: ChatLine): boolean => line === playing,

  /** Plays the line, or stops it if it is playing. */
  Toggle(line: ChatLine): void {
    const isPlaying = line === playing;
    queue.length = 0;
    voice.stop();
    if (!isPlaying) Voices._Play(line);
  },

  /** Queues the line to be played automatically. */
  Enqueue(line: ChatLine): void {
    if (queue.length >= maxQueued) return;
    queue.push(line);
    Voices._PlayNext();
  },

  SetRecording(isOn: boolean): void {
    isRecording = isOn;
    if (isRecording) voice.stop();
    else Voices._PlayNext();
  },

  /** Called at a logout. */
  Reset(): void {
    queue.length = 0;
    voice.stop();
  },

  _PlayNext(): void {
    if (playing || isRecording) return;
    const next = queue.shift();
    if (next) Voices._Play(next);
    else Mgr.gameSoundMgr.ResumeSound(Voices);
  },

  _Play(line: ChatLine): void {
    playedLines.add(line);
    if (!line.voice!.url) {
      Mgr.tips.ShowNotice('这段语音只能在对方的服务器上听');
      return;
    }
    playing = line;
    Mgr.gameSoundMgr.PauseSound(Voices);
    voice.play(line.voice!.url, () => {
      playing = null;
      Voices._PlayNext();
    });
  },
};
