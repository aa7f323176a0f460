import { TouchPhase, type TouchPhaseType } from '#engine/ui/base/widget';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import { native } from '#platform/native';
import { EnumChatChannelType as channels } from './chatChannel';
import { EnumLinkType } from './chatLinks';
import { ExtraReqInfo, HyperInfo } from './chatMessages';

/** The minimum length of a voice message in milliseconds. */
const minVoiceMs = 500;
/** Milliseconds after which the phone starts to listen: a short touch starts nothing. */
const listenDelayMs = 100;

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
  }

  EndRecording(shouldSend: boolean): void {
    TimerUtil.ClearTimeout(this._startTimer);
    Mgr.gameSoundMgr.ResumeSound(this);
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
    Mgr.gameSoundMgr.ResumeSound();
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

let recording: PhoneRecording | SoundPause | null = null;

/** Voice messages: the button records while it is held; leaving it with the finger cancels. */
export const Velmar = {
  HandleYuyin(phase: TouchPhaseType): void {
    if (phase === TouchPhase.Began) {
      recording?.EndRecording(false);
      recording = native.system ? new PhoneRecording() : new SoundPause();
    } else if (phase === TouchPhase.Ended || phase === TouchPhase.Cancelled) {
      recording?.EndRecording(phase === TouchPhase.Ended);
      recording = null;
    }
  },
};
