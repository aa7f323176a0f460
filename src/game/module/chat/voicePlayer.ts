import { Mgr } from '#game/main/mgr';
import { voice } from '#platform/voice';
import type { ChatLine } from './chatLine';

const playedLines = new WeakSet<ChatLine>();
/** Voice messages that are played automatically, one after the other. */
const queue: ChatLine[] = [];
const maxQueued = 10;
let playingLine: ChatLine | null = null;
/** True while the player records: nothing is played, so that it isn't recorded. */
let isRecording = false;

/** Plays voice messages. The game's sounds pause meanwhile. */
export const VoicePlayer = {
  WasPlayed: (line: ChatLine): boolean => playedLines.has(line),
  IsPlaying: (line: ChatLine): boolean => line === playingLine,

  /** Plays the line, or stops it if it is playing. */
  Toggle(line: ChatLine): void {
    const isPlaying = line === playingLine;
    queue.length = 0;
    voice.stop();
    if (!isPlaying) VoicePlayer._Play(line);
  },

  /** Queues the line to be played automatically. One whose sound is on another server only counts as played. */
  Enqueue(line: ChatLine): void {
    if (!line.voice!.url) playedLines.add(line);
    else if (queue.length < maxQueued) {
      queue.push(line);
      VoicePlayer._PlayNext();
    }
  },

  SetRecording(isOn: boolean): void {
    isRecording = isOn;
    if (isRecording) voice.stop();
    else VoicePlayer._PlayNext();
  },

  /** Called at a logout. */
  Reset(): void {
    queue.length = 0;
    voice.stop();
  },

  _PlayNext(): void {
    if (playingLine || isRecording) return;
    const next = queue.shift();
    if (next) VoicePlayer._Play(next);
    else Mgr.gameSoundMgr.ResumeSound(VoicePlayer);
  },

  _Play(line: ChatLine): void {
    playedLines.add(line);
    if (!line.voice!.url) {
      Mgr.tips.ShowNotice('这段语音无法播放');
      return;
    }
    playingLine = line;
    Mgr.gameSoundMgr.PauseSound(VoicePlayer);
    voice.play(line.voice!.url, () => {
      playingLine = null;
      VoicePlayer._PlayNext();
    });
  },
};
