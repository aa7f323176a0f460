import { AddArrayElement, DelArrayElement } from '#engine/common/arrayUtil';
import { TimerUtil } from '#engine/utils/timerUtil';
import type { Point } from '#platform/point';
import type { AudioEx } from './audioEx';
import type { RoundSound } from './roundSound';

/** Settings come as percentages, sliders as fractions. */
const ToFraction = (value: number) => (value > 1 ? value / 100 : value);

/** Volumes and switches of music and effects, the current music, and the effects that are playing. */
export class SoundMgr {
  bgmVolume = 0.5;
  soundVolume = 0.5;
  bgmState = 1;
  protected _isPlaySound = false;
  protected _toId = 1;
  protected _bgm: AudioEx | null = null;
  _soundMap = new Map<string, AudioEx[]>();
  private _bindFoucs: Point | null = null;
  private _dynaSoundList: RoundSound[] = [];
  /** Key of the timer that adjusts the volume of sounds on the map to their distance; false if it doesn't run. */
  OpenAuto: number | false = false;

  constructor() {
    this.StartAutoAdjust();
  }

  StartMusic(on: boolean): void {
    this.bgmState = on ? 1 : 0;
    this.SetBackgroundVolume(this.bgmVolume);
  }

  StartSound(on: boolean): void {
    this._isPlaySound = on;
    if (!on) this.StopAllSound();
  }

  SetBackgroundVolume(value: number): void {
    this.bgmVolume = ToFraction(value);
    this._bgm?.SetVolume(this.bgmVolume * this.bgmState);
  }

  SetEffectVolume(value: number): void {
    this.soundVolume = ToFraction(value);
    for (const clip of this._AllEffects()) clip.SetVolume(this.soundVolume);
  }

  protected _AllEffects(): AudioEx[] {
    return [...this._soundMap.values()].flat();
  }

  StopAllSound(): void {
    this._DelAllSound(false);
  }

  _AddMusic(clip: AudioEx): void {
    this._bgm?.Stop();
    this._bgm = clip;
  }

  /** Also removes clips of the same file that have ended, or a long walk would leave thousands of footsteps. */
  _AddSound(clip: AudioEx): void {
    const clips = this._soundMap.get(clip.src)?.filter((other) => other !== clip && other.IsPlaying() > 0) ?? [];
    this._soundMap.set(clip.src, [...clips, clip]);
  }

  /** The effect with that id, while it is playing. */
  protected _FindSound(id: number): AudioEx | undefined {
    return this._AllEffects().find((clip) => clip.id === id);
  }

  _DelSound(clip: AudioEx | null | undefined): void {
    if (!clip) return;
    clip.Stop();
    const clips = this._soundMap.get(clip.src);
    if (clips && DelArrayElement(clips, clip) && !clips.length) this._soundMap.delete(clip.src);
  }

  _DelAllSound(containsBGM = true): void {
    for (const clip of this._AllEffects()) clip.Stop();
    this._soundMap.clear();
    if (!containsBGM) return;
    this._bgm?.Stop();
    this._bgm = null;
  }

  SetBindFocus(object: Point | null): void {
    this._bindFoucs = object;
  }

  StartAutoAdjust(): void {
    if (this.OpenAuto === false) this.OpenAuto = TimerUtil.TimeUpdate(this.AutoAdjustDynaSound, this, 0.5);
  }

  AutoAdjustDynaSound(): void {
    for (const sound of this._dynaSoundList) this._AdjustVolume(sound);
  }

  private _AdjustVolume(sound: RoundSound): void {
    if (this._bindFoucs && this._isPlaySound) sound.UpdateVolume(this._bindFoucs);
  }

  _AddDynaSound(sound: RoundSound): void {
    if (AddArrayElement(this._dynaSoundList, sound)) this._AdjustVolume(sound);
  }

  _DelDynaSound(sound: RoundSound): void {
    if (!DelArrayElement(this._dynaSoundList, sound)) return;
    this._DelSound(sound.audio);
    sound.Dispose();
  }

  _DelAllDynaSound(): void {
    for (const sound of [...this._dynaSoundList]) this._DelDynaSound(sound);
  }
}
