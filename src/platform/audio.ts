import { events } from './events';
import { logError } from './log';
import { post } from './mailbox';

interface PlayOptions {
  loop?: boolean;
  /** 1 is the file's own loudness. */
  volume?: number;
  /** Called when the sound has played to its end, not after `stop`. */
  ended?: (() => void) | null;
}

interface Playing {
  gain: GainNode;
  isLoop: boolean;
  ended: (() => void) | null;
  buffer: AudioBuffer | null;
  /** Set while it is audible. */
  source: AudioBufferSourceNode | null;
  isPaused: boolean;
  /** Position in the file from which it was last started, in seconds. */
  offset: number;
  /** When that was, in seconds of the audio context's clock. */
  startedAt: number;
}

/** Decoded sounds are large. Beyond this, the least recently played are dropped and decoded again when needed. */
const maxDecodedBytes = 96 << 20;
/** A sudden change of volume would be heard as a click. */
const volumeFadeSeconds = 0.02;
/** Shorter sounds are dropped, not delayed, while the browser doesn't allow sound yet. */
const maxEffectSeconds = 10;

let context: AudioContext | null = null;
let nextId = 1;
const playing = new Map<number, Playing>();
/** Decoded sounds by URL, the least recently used first. */
const sounds = new Map<string, { loading: Promise<AudioBuffer>; bytes: number }>();

/** The audio context, created on first use. Browsers keep it silent until the player has touched the page. */
function output(): AudioContext {
  if (context) return context;
  const made = new AudioContext();
  context = made;
  const wake = () => {
    // Also while its state is still "running": after a short look at another page, it may be about to be suspended.
    if (!document.hidden) made.resume();
  };
  for (const event of ['pointerdown', 'pointerup', 'touchend', 'keydown'])
    window.addEventListener(event, wake, { capture: true, passive: true });
  events.on('background', () => made.suspend());
  events.on('foreground', wake);
  made.addEventListener('statechange', () => {
    if (made.state === 'running') for (const [id, sound] of playing) begin(id, sound);
  });
  return made;
}

function load(url: string): Promise<AudioBuffer> {
  const known = sounds.get(url);
  if (known) {
    sounds.delete(url);
    sounds.set(url, known);
    return known.loading;
  }
  const loading = fetch(url).then(async (response) => {
    if (!response.ok) throw new Error(`${response.status} ${url}`);
    return output().decodeAudioData(await response.arrayBuffer());
  });
  const sound = { loading, bytes: 0 };
  sounds.set(url, sound);
  loading.then(
    ({ length, numberOfChannels }) => {
      sound.bytes = length * numberOfChannels * 4;
      forgetOldest();
    },
    () => sounds.delete(url),
  );
  return loading;
}

function forgetOldest(): void {
  let bytes = 0;
  for (const sound of sounds.values()) bytes += sound.bytes;
  for (const [url, sound] of sounds) {
    if (bytes <= maxDecodedBytes || sounds.size === 1) return;
    bytes -= sound.bytes;
    sounds.delete(url);
  }
}

function end(id: number, sound: Playing): void {
  playing.delete(id);
  sound.gain.disconnect();
  if (sound.ended) post(sound.ended);
}

function begin(id: number, sound: Playing): void {
  const { buffer } = sound;
  if (!buffer || sound.source || sound.isPaused) return;
  if (output().state !== 'running') {
    // Music waits until sound is allowed. Short sounds are dropped, or they would all be heard at once then.
    if (!sound.isLoop && buffer.duration < maxEffectSeconds)
      setTimeout(() => {
        if (playing.has(id) && !sound.source && !sound.isPaused) end(id, sound);
      }, buffer.duration * 1000);
    return;
  }
  const source = output().createBufferSource();
  source.buffer = buffer;
  source.loop = sound.isLoop;
  source.connect(sound.gain);
  // Also called after `silence`, which has cleared `sound.source`.
  source.onended = () => sound.source === source && end(id, sound);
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

/** Plays sounds. Each has an id; calls with the id of a sound that has ended are ignored. */
export const audio = {
  /** Loads and decodes a sound before it is played. */
  preload(url: string, done?: (isThere: boolean) => void): void {
    load(url).then(
      () => done && post(() => done(true)),
      () => done && post(() => done(false)),
    );
  },

  play(url: string, { loop = false, volume = 1, ended = null }: PlayOptions = {}): number {
    const id = nextId++;
    const gain = output().createGain();
    gain.gain.value = volume;
    gain.connect(output().destination);
    const sound: Playing = {
      gain,
      isLoop: loop,
      ended,
      buffer: null,
      source: null,
      isPaused: false,
      offset: 0,
      startedAt: 0,
    };
    playing.set(id, sound);
    load(url).then(
      (buffer) => {
        sound.buffer = buffer;
        if (playing.has(id)) begin(id, sound);
      },
      (error) => {
        logError(`sound: ${error.message}`);
        audio.stop(id);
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
    begin(id, sound);
  },

  setVolume(id: number, volume: number): void {
    playing.get(id)?.gain.gain.setTargetAtTime(volume, output().currentTime, volumeFadeSeconds / 3);
  },

  /** True until the sound has ended or been stopped, also while it is paused. */
  isPlaying: (id: number): boolean => playing.has(id),
};
