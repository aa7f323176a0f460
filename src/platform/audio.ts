import { events } from './events';
import { logError } from './log';
import { post } from './mailbox';

interface PlayOptions {
  loop?: boolean;
  /** 1 is the file's own loudness. */
  volume?: number;
  /** Called at the natural end only. */
  ended?: (() => void) | null;
}

interface Playing {
  gain: GainNode;
  isLoop: boolean;
  ended: (() => void) | null;
  buffer: AudioBuffer | null;
  /** There while it sounds. */
  source: AudioBufferSourceNode | null;
  isPaused: boolean;
  /** Where in the file it began to sound last, and when by the output's clock; in seconds. */
  offset: number;
  since: number;
}

/** Decoded sounds are large, music above all: beyond this the ones not played for longest are decoded anew. */
const mostBytes = 96 << 20;
/** Seconds in which a volume changes: at once it would click. */
const glide = 0.02;
/** Seconds; what is shorter belongs to its moment. */
const momentary = 10;

let context: AudioContext | null = null;
let nextId = 1;
const playing = new Map<number, Playing>();
/** In the order of their last use. */
const sounds = new Map<string, { loading: Promise<AudioBuffer>; bytes: number }>();

/** Made at the first need; it sounds once the player has touched the page, as browsers want it. */
function output(): AudioContext {
  if (context) return context;
  const made = new AudioContext();
  context = made;
  const wake = () => {
    // Also while it still counts as running: who only glances at another page is back before it has fallen silent.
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
    if (bytes <= mostBytes || sounds.size === 1) return;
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
    // Music waits for its turn. The small sounds pass unheard, or all of them would be heard at once.
    if (!sound.isLoop && buffer.duration < momentary)
      setTimeout(() => {
        if (playing.has(id) && !sound.source && !sound.isPaused) end(id, sound);
      }, buffer.duration * 1000);
    return;
  }
  const source = output().createBufferSource();
  source.buffer = buffer;
  source.loop = sound.isLoop;
  source.connect(sound.gain);
  // Stopping ends a source as well, so only one that is still in its place has played to its end.
  source.onended = () => sound.source === source && end(id, sound);
  sound.source = source;
  sound.since = output().currentTime;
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
  /** Has a sound ready before its first play. */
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
      since: 0,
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
    sound.offset = (sound.offset + output().currentTime - sound.since) % sound.buffer.duration;
    silence(sound);
  },

  resume(id: number): void {
    const sound = playing.get(id);
    if (!sound?.isPaused) return;
    sound.isPaused = false;
    begin(id, sound);
  },

  setVolume(id: number, volume: number): void {
    playing.get(id)?.gain.gain.setTargetAtTime(volume, output().currentTime, glide / 3);
  },

  /** Until it has ended or been stopped; a paused one is playing. */
  isPlaying: (id: number): boolean => playing.has(id),
};
