import { events } from './events';
import { logError } from './log';
import { post } from './mailbox';

interface Playing {
  source: AudioBufferSourceNode | null;
  gain: GainNode;
  buffer: AudioBuffer | null;
  isLoop: boolean;
  startedAt: number;
  offset: number;
  isPaused: boolean;
  ended: (() => void) | null;
}

let context: AudioContext | null = null;
let nextId = 1;
const playing = new Map<number, Playing>();
const buffers = new Map<string, Promise<AudioBuffer>>();

/** Made at the first need; it sounds once the player has touched the page, as browsers want it. */
function output(): AudioContext {
  if (context) return context;
  const made = new AudioContext();
  context = made;
  const wake = () => {
    if (made.state === 'suspended' && !document.hidden) made.resume();
  };
  for (const event of ['pointerdown', 'keydown', 'touchend']) window.addEventListener(event, wake, { capture: true });
  events.on('background', () => made.suspend());
  events.on('foreground', () => made.resume());
  return made;
}

function load(url: string): Promise<AudioBuffer> {
  let buffer = buffers.get(url);
  if (!buffer) {
    buffer = fetch(url).then(async (response) => {
      if (!response.ok) throw new Error(`${response.status} ${url}`);
      return output().decodeAudioData(await response.arrayBuffer());
    });
    buffer.catch(() => buffers.delete(url));
    buffers.set(url, buffer);
  }
  return buffer;
}

function begin(id: number, sound: Playing): void {
  const source = output().createBufferSource();
  source.buffer = sound.buffer;
  source.loop = sound.isLoop;
  source.connect(sound.gain);
  // Stopping ends a source as well, so only one that is still in its place has played to its end.
  source.onended = () => {
    if (sound.source !== source) return;
    playing.delete(id);
    sound.gain.disconnect();
    if (sound.ended) post(sound.ended);
  };
  sound.source = source;
  sound.startedAt = output().currentTime;
  source.start(0, sound.offset);
}

function silence(sound: Playing): void {
  const { source } = sound;
  sound.source = null;
  source?.stop();
  source?.disconnect();
}

/** Sounds by number. A number that has ended, or never was, is nothing to worry about. */
export const audio = {
  preload(url: string, done?: (isThere: boolean) => void): void {
    load(url).then(
      () => done && post(() => done(true)),
      () => done && post(() => done(false)),
    );
  },

  /** Forgets a decoded sound; what plays goes on. */
  unload: (url: string): void => void buffers.delete(url),

  /** `ended` is called at the natural end only, and for a file that cannot be played. */
  play(url: string, { loop = false, volume = 1, ended = null as (() => void) | null } = {}): number {
    const id = nextId++;
    const gain = output().createGain();
    gain.gain.value = volume;
    gain.connect(output().destination);
    const sound: Playing = {
      source: null,
      gain,
      buffer: null,
      isLoop: loop,
      startedAt: 0,
      offset: 0,
      isPaused: false,
      ended,
    };
    playing.set(id, sound);
    load(url).then(
      (buffer) => {
        sound.buffer = buffer;
        if (playing.has(id) && !sound.isPaused) begin(id, sound);
      },
      (error) => {
        logError(`sound: ${error.message}`);
        if (playing.delete(id) && ended) post(ended);
      },
    );
    return id;
  },

  stop(id: number): void {
    const sound = playing.get(id);
    if (!sound) return;
    playing.delete(id);
    silence(sound);
    sound.gain.disconnect();
  },

  pause(id: number): void {
    const sound = playing.get(id);
    if (!sound || sound.isPaused) return;
    sound.isPaused = true;
    if (!sound.source || !sound.buffer) return;
    sound.offset = (sound.offset + output().currentTime - sound.startedAt) % sound.buffer.duration;
    silence(sound);
  },

  resume(id: number): void {
    const sound = playing.get(id);
    if (!sound?.isPaused) return;
    sound.isPaused = false;
    if (sound.buffer) begin(id, sound);
  },

  setVolume(id: number, volume: number): void {
    const sound = playing.get(id);
    if (sound) sound.gain.gain.value = volume;
  },

  isPlaying: (id: number): boolean => playing.has(id),

  stopAll(): void {
    for (const id of [...playing.keys()]) audio.stop(id);
  },
};
