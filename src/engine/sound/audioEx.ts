import { audio } from '#platform/audio';
import { files } from '#platform/files';

export interface SoundEndCallback {
  cb: (this: any, args: any) => void;
  target: unknown;
  args?: unknown;
}

/** Gives the volume at which a clip starts. */
export interface VolumeSource {
  VolumeOf(soundType: number): number;
}

/** A sound file that can be played several times. Its methods control the latest play. */
export class AudioEx {
  static volumeSource: VolumeSource = { VolumeOf: () => 1 };

  id = 0;
  loop = false;
  src: string;
  soundId = 0;
  private _volume = 1;

  constructor(
    readonly soundType: number,
    readonly url: string,
  ) {
    this.src = url;
  }

  /** Plays the given clip's file, or without one its own. */
  Play(clip?: AudioEx | null | 0, loop = false, endCB?: SoundEndCallback | null): void {
    this._volume = AudioEx.volumeSource.VolumeOf(this.soundType);
    this.soundId = audio.play(files.urlOf((clip || this).url), {
      loop: clip ? loop : this.loop,
      volume: this._volume,
      onEnded: endCB ? () => endCB.cb.call(endCB.target, endCB.args) : null,
    });
  }

  Stop(): void {
    audio.stop(this.soundId);
  }

  Pause(): void {
    audio.pause(this.soundId);
  }

  Resume(): void {
    audio.resume(this.soundId);
  }

  SetVolume(volume: number): void {
    this._volume = volume;
    audio.setVolume(this.soundId, volume);
  }

  GetVolume(): number {
    return this._volume;
  }

  /** Left and right have the same volume. */
  SetLeftVolumef(volume: number): void {
    this.SetVolume(volume);
  }

  SetRightVolume(volume: number): void {
    this.SetVolume(volume);
  }

  GetLeftVolume(): number {
    return this.GetVolume();
  }

  GetRightVolume(): number {
    return this.GetVolume();
  }

  /** Above 0 until the latest play has ended or been stopped. */
  IsPlaying(): number {
    return audio.isPlaying(this.soundId) ? 1 : 0;
  }

  GetPlaying(): number {
    return this.IsPlaying();
  }

  CloneNode(): AudioEx {
    const copy = new AudioEx(this.soundType, this.url);
    copy.loop = this.loop;
    return copy;
  }
}
