import { PanelLayer } from '#engine/ui/base/panelEnums';
import { TouchPhase, type TouchPhaseType } from '#engine/ui/base/widget';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import { native } from '#platform/native';
import { type Recording, voice } from '#platform/voice';
import { EnumChatChannelType } from './chatChannel';
import { longestVoice, ReadVoice, type Voice } from './chatLinks';
import type { VoicePanelExt } from './voicePanelExt';
import { Voices } from './voices';

/** In milliseconds: who presses for less has only touched the button. */
const shortest = 500;
const touched = 100;

const mute = '此浏览器不能录音，请打字';

export type Say = (voice: Voice) => void;

/** Belongs to one press; it may begin to hear after that has ended. */
class Press {
  private _recording: Recording | null = null;
  private _isOver = false;
  private readonly _panel: VoicePanelExt;

  constructor(private readonly _Say: Say) {
    Mgr.gameSoundMgr.PauseSound(this);
    Voices.GiveWay(true);
    this._panel = Mgr.uiMgr.ShowPanelByType('VoicePanelExt', PanelLayer.TOP);
    this._panel.Begin(longestVoice, () => this.End(true));
    voice.record().then(
      (recording) => {
        if (this._isOver) recording.cancel();
        else this._recording = recording;
      },
      () => {
        if (this._isOver) return;
        Mgr.tips.ShowNotice('听不到你的声音：请允许使用麦克风');
        this.End(false);
      },
    );
  }

  End(isSaid: boolean): void {
    if (this._isOver) return;
    this._isOver = true;
    Mgr.gameSoundMgr.ResumeSound(this);
    Voices.GiveWay(false);
    Mgr.uiMgr.HidePanel(this._panel);
    if (isSaid && this._recording) this._Send(this._recording);
    else this._recording?.cancel();
  }

  private async _Send(recording: Recording): Promise<void> {
    const { url, milliseconds } = await recording.stop();
    if (milliseconds < shortest) Mgr.tips.ShowNotice('说话时间太短');
    else if (Mgr.msgMgr.state === 'comingBack') Mgr.tips.ShowNotice('连接还没恢复，稍后再说一遍');
    // Older ones of Safari know no form that is small enough to be heard by others.
    else if (!ReadVoice(JSON.stringify({ url, audiotime: milliseconds }))) Mgr.tips.ShowNotice(mute);
    else this._Say({ url, audiotime: milliseconds });
  }
}

/** On a phone its own software listens. It writes down what it has heard, and tells once it has been stopped. */
class Listening {
  private readonly _begun = TimerUtil.GetTimer();
  private readonly _start = TimerUtil.SetTimeout(null, () => native.call('Startlistening', [], false), touched);

  constructor() {
    Object.assign(globalThis, { VelmarListenCallbackJS });
    Mgr.gameSoundMgr.PauseSound(this);
    Voices.GiveWay(true);
  }

  End(isSaid: boolean): void {
    TimerUtil.ClearTimeout(this._start);
    Mgr.gameSoundMgr.ResumeSound(this);
    Voices.GiveWay(false);
    const isLong = TimerUtil.GetTimer() - this._begun >= shortest;
    native.call(isSaid && isLong ? 'StopListening' : 'CancelListening', [], false);
  }
}

/** What was heard goes where one speaks at the moment, as if it had been typed. */
export function VelmarListenCallbackJS(text: string): void {
  if (Mgr.chat.curChatChannel !== EnumChatChannelType.PRIVATE) {
    Mgr.uiMgr.GetPanelByType('ChatPanelExt')?.OnSendMsg(text);
    return;
  }
  const friends = Mgr.uiMgr.GetPanelByType('YoujianPanelExt')?.friendPanel;
  if (friends?.isVisibleInScene) friends.SendChatInfo(text);
}

let press: Press | Listening | null = null;

/** Speaks as long as the button is held; who leaves it with his finger says nothing. */
export const Velmar = {
  HandleYuyin(phase: TouchPhaseType, Say: Say): void {
    if (phase === TouchPhase.Began && !native.system && !voice.isThere) Mgr.tips.ShowNotice(mute);
    else if (phase === TouchPhase.Began) {
      press?.End(false);
      press = native.system ? new Listening() : new Press(Say);
    } else if (phase === TouchPhase.Ended || phase === TouchPhase.Cancelled) {
      press?.End(phase === TouchPhase.Ended);
      press = null;
    }
  },
};
