import { VoicePanel } from '#game/ui/chat';
import { fadeTo, forever, sequence } from '#platform/action';

/** Shown while the microphone records: the seconds left, and how to finish or cancel. */
export class VoicePanelExt extends VoicePanel {
  private _secondsLeft = 0;
  private _OnTimeout: () => void = () => {};

  override Init(): void {
    super.Init();
    this.SetSoundName(null);
    this.SetTouchEnabled(false);
    this.imgLight.runAction(forever(sequence(fadeTo(0.5, 90), fadeTo(0.5, 255))));
  }

  StartCountdown(seconds: number, OnTimeout: () => void): void {
    this._secondsLeft = seconds;
    this._OnTimeout = OnTimeout;
    this.scheduleUpdate();
  }

  override OnHide(): void {
    super.OnHide();
    this.unscheduleUpdate();
  }

  override update(dt: number): void {
    this._secondsLeft -= dt;
    this.labTime.SetText(`${Math.max(0, Math.ceil(this._secondsLeft))}″`);
    if (this._secondsLeft <= 0) this._OnTimeout();
  }
}
