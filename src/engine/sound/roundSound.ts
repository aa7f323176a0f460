/*
 * Starts, stops and scales one clip by the distance between its bound point and the focus given to
 * UpdateVolume. The last offset is kept, so a call without movement changes nothing. After
 * Dispose, UpdateVolume returns at once.
 */
import { MGameDefine } from '#engine/common/mGameDefine';
import type { Point } from '#platform/point';
import type { AudioEx } from './audioEx';

/** A sound at a position on the map. It gets louder as the listener comes nearer. */
export class RoundSound {
  audio: AudioEx | null = null;
  bDispose = false;
  private _nDx = Number.MAX_VALUE;
  private _nDy = Number.MAX_VALUE;
  private readonly _nMaxGradientArea = MGameDefine.GRID_WIDTH * 20;

  constructor(
    readonly bLoop: boolean,
    private _oBindPos: Point | null,
    private _nSoundRadius: number,
  ) {}

  UpdateVolume(focus: Point): void {
    const { audio } = this;
    if (!audio || !this._oBindPos) return;
    const dx = this._oBindPos.x - focus.x;
    const dy = this._oBindPos.y - Math.abs(focus.y);
    if (dx === this._nDx && dy === this._nDy) return;
    this._nDx = dx;
    this._nDy = dy;
    const distance = Math.hypot(dx, dy);
    if (distance > this._nSoundRadius) {
      if (audio.IsPlaying() > 0) audio.Stop();
      return;
    }
    if (audio.IsPlaying() <= 0) audio.Play(audio, this.bLoop);
    // Falls to 0 at the radius. If the radius is 300 and the gradient area is larger, a distance
    // of 75 gives 225 / 300 = 0.75.
    const volume = (this._nSoundRadius - distance) / Math.min(this._nSoundRadius, this._nMaxGradientArea);
    if (volume !== audio.GetVolume()) audio.SetVolume(volume);
  }

  Dispose(): void {
    this.audio = null;
    this._oBindPos = null;
    this._nSoundRadius = 0;
    this.bDispose = true;
  }
}
