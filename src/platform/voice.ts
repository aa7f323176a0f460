import { audio } from './audio';

/** Low, since a recording is sent as text: 15 seconds are about 30 KB. */
const bitsPerSecond = 12_000;
const mimeTypes = ['audio/webm;codecs=opus', 'audio/ogg;codecs=opus', 'audio/mp4'];

export interface RecordedVoice {
  /** The sound itself, as a data URL. */
  url: string;
  milliseconds: number;
}

export interface Recording {
  stop(): Promise<RecordedVoice>;
  cancel(): void;
}

const dataUrlOf = (sound: Blob): Promise<string> =>
  new Promise((done, fail) => {
    const reader = new FileReader();
    reader.onload = () => done(reader.result as string);
    reader.onerror = () => fail(reader.error);
    reader.readAsDataURL(sound);
  });

function startRecording(stream: MediaStream): Recording {
  const recorder = new MediaRecorder(stream, {
    mimeType: mimeTypes.find((type) => MediaRecorder.isTypeSupported(type)),
    audioBitsPerSecond: bitsPerSecond,
  });
  const parts: Blob[] = [];
  const start = performance.now();
  recorder.ondataavailable = ({ data }) => parts.push(data);
  recorder.start();
  const end = () => {
    if (recorder.state !== 'inactive') recorder.stop();
    for (const track of stream.getTracks()) track.stop();
  };
  return {
    cancel: end,
    async stop() {
      const milliseconds = Math.round(performance.now() - start);
      // The browser stops by itself when the microphone is gone.
      const isRecording = recorder.state !== 'inactive';
      const stopped = new Promise((done) => recorder.addEventListener('stop', done));
      end();
      if (isRecording) await stopped;
      const url = await dataUrlOf(new Blob(parts, { type: recorder.mimeType }));
      return { url: url.replace(/[\s"]/g, ''), milliseconds };
    },
  };
}

let playingMessage: { sound: number; onEnded: () => void } | null = null;

/** Records voice messages, and plays them. */
export const voice = {
  /** Whether the browser can record, and allows it on this page. */
  get canRecord(): boolean {
    return typeof MediaRecorder !== 'undefined' && !!navigator.mediaDevices?.getUserMedia;
  },

  /** Rejects if the player doesn't allow it or has no microphone. */
  async record(): Promise<Recording> {
    return startRecording(await navigator.mediaDevices.getUserMedia({ audio: true }));
  },

  /**
   * Plays one message at a time: another one ends the last. It uses `audio`, which is allowed since the first touch. An
   * audio element would need a touch for each message in Safari.
   */
  play(url: string, onEnded: () => void): void {
    voice.stop();
    const current = { sound: 0, onEnded };
    playingMessage = current;
    const end = () => {
      if (playingMessage === current) voice.stop();
    };
    audio.preload(url, (hasLoaded) => {
      if (hasLoaded && playingMessage === current) current.sound = audio.play(url, { onEnded: end });
      else end();
    });
  },

  stop(): void {
    const current = playingMessage;
    playingMessage = null;
    if (!current) return;
    audio.stop(current.sound);
    current.onEnded();
  },
};
