import { post } from './callbackQueue';
import { events } from './events';
import { logError } from './log';
import { fetchFile } from './webPage';

interface PlayOptions {
  loop?: boolean;
  /** 1 is the file's own loudness. */
  volume?: number;
  /** Called when the sound has played to its end or couldn't be loaded, not after `stop`. */
  onEnded?: (() => void) | null;
}

interface PlayingSound {
  gain: GainNode;
  isLoop: boolean;
  onEnded: (() => void) | null;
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
/** A sound that can't be loaded ends after this time: music would otherwise try the next track in each frame. */
const unreadableSoundMs = 15_000;

let context: AudioContext | null = null;
let nextId = 1;
const playingSounds = new Map<number, PlayingSound>();
/** Decoded sounds by URL, the least recently used first. */
const decodedSounds = new Map<string, { loading: Promise<AudioBuffer>; bytes: number }>();

/** The audio context, created on first use. Browsers keep it silent until the player has touched the page. */
function audioContext(): AudioContext {
  if (context) return context;
  const created = new AudioContext();
  context = created;
  const resumeContext = () => {
    // Also while its state is still "running": after a short look at another page, it may be about to be suspended. An
    // iPhone refuses during a call, and allows it at a later touch.
    if (!document.hidden && created.state !== 'closed') created.resume().catch(() => {});
  };
  for (const event of ['pointerdown', 'pointerup', 'touchend', 'keydown'])
    window.addEventListener(event, resumeContext, { capture: true, passive: true });
  events.on('background', () => created.suspend());
  events.on('foreground', resumeContext);
  events.on('end', () => created.close());
  created.addEventListener('statechange', () => {
    if (created.state === 'running') for (const [id, sound] of playingSounds) startSource(id, sound);
  });
  return created;
}

function loadSound(url: string): Promise<AudioBuffer> {
  const cached = decodedSounds.get(url);
  if (cached) {
    decodedSounds.delete(url);
    decodedSounds.set(url, cached);
    return cached.loading;
  }
  const loading = fetchFile(url).then(async (response) => {
    if (!response.ok) throw new Error(`${response.status} ${url}`);
    return audioContext().decodeAudioData(await response.arrayBuffer());
  });
  const sound = { loading, bytes: 0 };
  decodedSounds.set(url, sound);
  loading.then(
    ({ length, numberOfChannels }) => {
      sound.bytes = length * numberOfChannels * 4;
      dropOldestSounds();
    },
    () => decodedSounds.delete(url),
  );
  return loading;
}

function dropOldestSounds(): void {
  let bytes = 0;
  for (const sound of decodedSounds.values()) bytes += sound.bytes;
  for (const [url, sound] of decodedSounds) {
    if (bytes <= maxDecodedBytes || decodedSounds.size === 1) return;
    bytes -= sound.bytes;
    decodedSounds.delete(url);
  }
}

function endSound(id: number, sound: PlayingSound): void {
  playingSounds.delete(id);
  sound.gain.disconnect();
  if (sound.onEnded) post(sound.onEnded);
}

function startSource(id: number, sound: PlayingSound): void {
  const { buffer } = sound;
  if (!buffer || sound.source || sound.isPaused) return;
  if (audioContext().state !== 'running') {
    // Music waits until sound is allowed. Short sounds are dropped, or they would all be heard at once then.
    if (!sound.isLoop && buffer.duration < maxEffectSeconds)
      setTimeout(() => {
        if (playingSounds.has(id) && !sound.source && !sound.isPaused) endSound(id, sound);
      }, buffer.duration * 1000);
    return;
  }
  const source = audioContext().createBufferSource();
  source.buffer = buffer;
  source.loop = sound.isLoop;
  source.connect(sound.gain);
  // Also called after `stopSource`, which has cleared `sound.source`.
  source.onended = () => sound.source === source && endSound(id, sound);
  sound.source = source;
  sound.startedAt = audioContext().currentTime;
  source.start(0, sound.offset);
}

function stopSource(sound: PlayingSound): void {
  const { source } = sound;
  sound.source = null;
  source?.stop();
  source?.disconnect();
}

/** Plays sounds. Each has an id; calls with the id of a sound that has ended are ignored. */
export const audio = {
  /**
   * Loads and decodes a sound before it is played. `isFound` is also true for a file that can't be decoded: some
   * browsers have no MP3.
   */
  preload(url: string, done?: (hasLoaded: boolean, isFound: boolean) => void): void {
    loadSound(url).then(
      () => done && post(() => done(true, true)),
      (error) => done && post(() => done(false, error.name === 'EncodingError')),
    );
  },

  play(url: string, { loop = false, volume = 1, onEnded = null }: PlayOptions = {}): number {
    const id = nextId++;
    const gain = audioContext().createGain();
    gain.gain.value = volume;
    gain.connect(audioContext().destination);
    const sound: PlayingSound = {
      gain,
      isLoop: loop,
      onEnded,
      buffer: null,
      source: null,
      isPaused: false,
      offset: 0,
      startedAt: 0,
    };
    playingSounds.set(id, sound);
    loadSound(url).then(
      (buffer) => {
        sound.buffer = buffer;
        if (playingSounds.has(id)) startSource(id, sound);
      },
      (error) => {
        logError(`sound: ${error.message}`);
        setTimeout(() => playingSounds.has(id) && endSound(id, sound), unreadableSoundMs);
      },
    );
    return id;
  },

  stop(id: number): void {
    const sound = playingSounds.get(id);
    if (!sound) return;
    playingSounds.delete(id);
    stopSource(sound);
    sound.gain.disconnect();
  },

  pause(id: number): void {
    const sound = playingSounds.get(id);
    if (!sound || sound.isPaused) return;
    sound.isPaused = true;
    if (!sound.source || !sound.buffer) return;
    sound.offset = (sound.offset + audioContext().currentTime - sound.startedAt) % sound.buffer.duration;
    stopSource(sound);
  },

  resume(id: number): void {
    const sound = playingSounds.get(id);
    if (!sound?.isPaused) return;
    sound.isPaused = false;
    startSource(id, sound);
  },

  setVolume(id: number, volume: number): void {
    playingSounds.get(id)?.gain.gain.setTargetAtTime(volume, audioContext().currentTime, volumeFadeSeconds / 3);
  },

  /** True until the sound has ended or been stopped, also while it is paused. */
  isPlaying: (id: number): boolean => playingSounds.has(id),
};
