import { audio } from './audio';

/** Small enough to travel as text: some fifteen seconds are 30 KB. */
const bitsPerSecond = 12_000;
const forms = ['audio/webm;codecs=opus', 'audio/ogg;codecs=opus', 'audio/mp4'];

export interface Recorded {
  /** All of it, as text. */
  url: string;
  milliseconds: number;
}

export interface Recording {
  stop(): Promise<Recorded>;
  cancel(): void;
}

const textOf = (sound: Blob): Promise<string> =>
  new Promise((done, fail) => {
    const reader = new FileReader();
    reader.onload = () => done(reader.result as string);
    reader.onerror = () => fail(reader.error);
    reader.readAsDataURL(sound);
  });

function recording(stream: MediaStream): Recording {
  const recorder = new MediaRecorder(stream, {
    mimeType: forms.find((form) => MediaRecorder.isTypeSupported(form)),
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
      const stopped = new Promise((done) => recorder.addEventListener('stop', done));
      end();
      await stopped;
      const url = await textOf(new Blob(parts, { type: recorder.mimeType }));
      return { url: url.replace(/[\s"]/g, ''), milliseconds };
    },
  };
}

let speaking: { sound: number; ended: () => void } | null = null;

/** The player's own voice, and those of others. */
export const voice = {
  /** Browsers that can't record, and pages that may not, have no way to ask. */
  get isThere(): boolean {
    return typeof MediaRecorder !== 'undefined' && !!navigator.mediaDevices?.getUserMedia;
  },

  /** Fails where the player doesn't allow it, or has nothing to speak into. */
  async record(): Promise<Recording> {
    return recording(await navigator.mediaDevices.getUserMedia({ audio: true }));
  },

  /**
   * One at a time; the last one gives way. It goes the way of all sounds, which is open since the first touch: a player of
   * its own would need a touch for each voice in Safari.
   */
  play(url: string, ended: () => void): void {
    voice.stop();
    const own = { sound: 0, ended };
    speaking = own;
    const end = () => {
      if (speaking === own) voice.stop();
    };
    audio.preload(url, (isThere) => {
      if (isThere && speaking === own) own.sound = audio.play(url, { ended: end });
      else end();
    });
  },

  stop(): void {
    const own = speaking;
    speaking = null;
    if (!own) return;
    audio.stop(own.sound);
    own.ended();
  },
};
