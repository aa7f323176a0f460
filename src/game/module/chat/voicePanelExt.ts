import { VoicePanel } from '#game/ui/chat';
import { fadeTo, forever, sequence } from '#platform/action';

/** Somebody is listening: for how long still, and what the finger has to do. */
export class VoicePanelExt extends VoicePanel {
  private _left = 0;
  private _Over: () => void = () => {};

  override Init(): void {
    super.Init();
    this.SetSoundName(null);
    this.SetTouchEnabled(false);
    this.imgLight.runAction(forever(sequence(fadeTo(0.5, 90), fadeTo(0.5, 255))));
  }

  Begin(seconds: number, Over: () => void): void {
    this._left = seconds;
    this._Over = Over;
    this.scheduleUpdate();
  }

  override OnHide(): void {
    super.OnHide();
    this.unscheduleUpdate();
  }

  override update(dt: number): void {
    this._left -= dt;
    this.labTime.SetText(`${Math.max(0, Math.ceil(this._left))}″`);
    if (this._left <= 0) this._Over();
  }
}
