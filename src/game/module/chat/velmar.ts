import { PanelLayer } from '#engine/ui/base/panelEnums';
import { TouchPhase, type TouchPhaseType } from '#engine/ui/base/widget';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Extra } from '#game/data/extras';
import { Mgr } from '#game/main/mgr';
import { native } from '#platform/native';
import { type Recording, voice } from '#platform/voice';
import { EnumChatChannelType as channels } from './chatChannel';
import { EnumLinkType, maxVoiceSeconds, ReadVoice, type Voice } from './chatLinks';
import { ExtraReqInfo, HyperInfo } from './chatMessages';
import type { VoicePanelExt } from './voicePanelExt';
import { VoicePlayer } from './voicePlayer';

/** The minimum length of a voice message in milliseconds. */
const minVoiceMs = 500;
/** Milliseconds after which the phone starts to listen: a short touch starts nothing. */
const listenDelayMs = 100;

const cannotRecordText = '此浏览器不能录音，请打字';

export type SendVoice = (voice: Voice) => void;

/**
 * A recording while the button is held. It may start only after the button has been released, and is cancelled then.
 */
class BrowserRecording {
  private _recording: Recording | null = null;
  private _isOver = false;
  private readonly _panel: VoicePanelExt;

  constructor(private readonly _SendVoice: SendVoice) {
    Mgr.gameSoundMgr.PauseSound(this);
    VoicePlayer.SetRecording(true);
    this._panel = Mgr.uiMgr.ShowPanelByType('VoicePanelExt', PanelLayer.TOP);
    this._panel.StartCountdown(maxVoiceSeconds, () => this.EndRecording(true));
    voice.record().then(
      (recording) => {
        if (this._isOver) recording.cancel();
        else this._recording = recording;
      },
      () => {
        if (this._isOver) return;
        Mgr.tips.ShowNotice('听不到你的声音：请允许使用麦克风');
        this.EndRecording(false);
      },
    );
  }

  EndRecording(shouldSend: boolean): void {
    if (this._isOver) return;
    this._isOver = true;
    Mgr.gameSoundMgr.ResumeSound(this);
    VoicePlayer.SetRecording(false);
    Mgr.uiMgr.HidePanel(this._panel);
    if (shouldSend && this._recording) this._SendRecording(this._recording);
    else this._recording?.cancel();
  }

  private async _SendRecording(recording: Recording): Promise<void> {
    const { url, milliseconds } = await recording.stop();
    if (milliseconds < minVoiceMs) Mgr.tips.ShowNotice('说话时间太短');
    else if (Mgr.msgMgr.state === 'comingBack') Mgr.tips.ShowNotice('连接还没恢复，稍后再说一遍');
    // Old versions of Safari can't record in a format that is small enough.
    else if (!ReadVoice(JSON.stringify({ url, audiotime: milliseconds }))) Mgr.tips.ShowNotice(cannotRecordText);
    else this._SendVoice({ url, audiotime: milliseconds });
  }
}

/** The phone's own speech recognition while the button is held. It calls `VelmarListenCallbackJS` after its end. */
class PhoneRecording {
  private readonly _startedAt = TimerUtil.GetTimer();
  private readonly _startTimer = TimerUtil.SetTimeout(
    null,
    () => native.call('Startlistening', [], false),
    listenDelayMs,
  );

  constructor() {
    Mgr.gameSoundMgr.PauseSound(this);
    VoicePlayer.SetRecording(true);
  }

  EndRecording(shouldSend: boolean): void {
    TimerUtil.ClearTimeout(this._startTimer);
    Mgr.gameSoundMgr.ResumeSound(this);
    VoicePlayer.SetRecording(false);
    const isLongEnough = TimerUtil.GetTimer() - this._startedAt >= minVoiceMs;
    native.call(shouldSend && isLongEnough ? 'StopListening' : 'CancelListening', [], false);
  }
}

/** Without any software to record, the button only pauses the game's sounds. */
class SoundPause {
  constructor() {
    Mgr.gameSoundMgr.PauseSound(this);
  }

  EndRecording(): void {
    Mgr.gameSoundMgr.ResumeSound(this);
  }
}

/** Called by the phone with the recognised text, which is sent as if it had been typed. */
export function VelmarListenCallbackJS(text: string): void {
  if (Mgr.chat.curChatChannel !== channels.PRIVATE) {
    Mgr.uiMgr.GetPanelByType('ChatPanelExt')?.OnSendMsg(text);
    return;
  }
  const friendPage = Mgr.uiMgr.GetPanelByType('YoujianPanelExt')?.friendPanel;
  if (friendPage?.isVisibleInScene) friendPage.SendChatInfo(text);
}

/** Called by the phone's software when a recording has taken too long. Its upload isn't sent. */
function OutTimeCallBack(): void {
  Mgr.chat.isCancelSend = true;
}

/** Callbacks of the phone's software for voice messages. */
const yaya = {
  /** Called when a recording has been uploaded. Sends it as a voice message, with the recognised text. */
  SendYuYinMsg(channel: number | string, audiotime: number, url: string, recognisedText: string): void {
    const isCancelled = Mgr.chat.isCancelSend;
    Mgr.chat.isCancelSend = false;
    if (isCancelled) return;
    const type = Number(channel) === channels.MANY ? channels.WORLD : Number(channel);
    const chatText = yaya.Utf8ToGBK(recognisedText);
    const clientUseText = JSON.stringify({ url, text: chatText, channelType: type, audiotime });
    const link = new HyperInfo({ hyperType: EnumLinkType.YUYING, index: 0, clientUseText });
    const extraReqInfo = new ExtraReqInfo({ targetPlayerName: '嘻嘻', hyperInfos: [link] });
    Mgr.chat.ReqChatRequestMessage(type, chatText, extraReqInfo);
  },

  OnYuYinPlayEnd(): void {
    Mgr.gameSoundMgr.ResumeSound(VoicePlayer);
  },

  /** Decodes UTF-8, of which each character holds one byte. Bytes that begin no character of up to three are skipped. */
  Utf8ToGBK(bytes: string): string {
    let decoded = '';
    for (let i = 0; i < bytes.length; ) {
      const NextBits = () => bytes.charCodeAt(i++) & 0x3f;
      const first = bytes.charCodeAt(i++);
      const kind = first >> 4;
      if (kind < 8) decoded += String.fromCharCode(first);
      else if (kind === 12 || kind === 13) decoded += String.fromCharCode(((first & 0x1f) << 6) | NextBits());
      else if (kind === 14) decoded += String.fromCharCode(((first & 0x0f) << 12) | (NextBits() << 6) | NextBits());
    }
    return decoded;
  },
};

Object.assign(globalThis, { VelmarListenCallbackJS, OutTimeCallBack, yaya });

let recording: BrowserRecording | PhoneRecording | SoundPause | null = null;

function StartRecording(Send: SendVoice) {
  if (native.system) return new PhoneRecording();
  return Extra('browserVoice') ? new BrowserRecording(Send) : new SoundPause();
}

/** Voice messages: the button records while it is held; leaving it with the finger cancels. */
export const Velmar = {
  HandleYuyin(phase: TouchPhaseType, Send: SendVoice): void {
    const isMicrophoneMissing = !native.system && Extra('browserVoice') && !voice.canRecord;
    if (phase === TouchPhase.Began && isMicrophoneMissing) Mgr.tips.ShowNotice(cannotRecordText);
    else if (phase === TouchPhase.Began) {
      recording?.EndRecording(false);
      recording = StartRecording(Send);
    } else if (phase === TouchPhase.Ended || phase === TouchPhase.Cancelled) {
      recording?.EndRecording(phase === TouchPhase.Ended);
      recording = null;
    }
  },
};
