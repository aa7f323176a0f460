import { Long } from '#engine/net/long';
import { Mgr } from '#game/main/mgr';
import { EnumZoneType } from '#game/module/zone/enumZoneType';
import { crossNotices } from '#game/net/gameMsgMgr';
import {
  ReqLoginFightServerClientToFightMessage,
  ReqQuitClientToFightMessage,
  type ResChangeServerGameToClientMessage,
} from './crossMessages';

/** Kinds of fights on a battle server. Only the team dungeon is in use. */
export const EnumCrossType = { TenVSTen: 1, CrossTeam: 2 } as const;

const { TYPE_KFDR } = EnumZoneType;
const countDownSeconds = 3;
const noZoneType = -1;

/** The connection to a battle server. The one to the player's own server stays open meanwhile. */
export class CrossModMgr {
  private _crossIp = '';
  private _crossPort = 0;
  private _playerId = new Long(0);
  private _userId = new Long(0);
  private _oldKey = 0;
  private _crossKey = 0;

  RecvResChangeServerGameToClientMessage(message: ResChangeServerGameToClientMessage): void {
    this._crossIp = message.serverIp ?? '';
    this._crossPort = message.serverPort;
    this._playerId = message.playerId;
    this._userId = message.userId;
    this._oldKey = message.oldserverKey;
    this._crossKey = message.fightServerKey;
    if (message.fighttype !== EnumCrossType.CrossTeam) return;
    // The server sends this message again after a lost connection, and the notice about that must go.
    for (const notice of Object.values(crossNotices)) Mgr.tips.WithdrawDialog(notice);
    Mgr.crossteam.OnRunReady(Number(message.expand) || 0);
    Mgr.zone.CloseTeamVictory();
    Mgr.uiMgr
      .ShowPanelByType('FubenTimeCueExt')
      .ShowBeginTime(countDownSeconds, TYPE_KFDR, this.StartCrossServer, EnumCrossType.CrossTeam, this);
  }

  StartCrossServer(type?: number): void {
    if (type === EnumCrossType.CrossTeam) {
      Mgr.zone.SetCurrentZoneType(TYPE_KFDR);
      // Windows below the lobby would cover the fight.
      Mgr.uiMgr.HideWindows();
      Mgr.task._taskTrackPanel?.UpdateTeamZoneTeamHead();
    }
    Mgr.msgMgr.ConnectCross(
      this._crossIp,
      this._crossPort,
      () => this.OnCrossConnectSuccess(),
      () => this.OnCrossConnectErr(),
      () => this.OnCrossClose(),
    );
  }

  OnCrossConnectSuccess(): void {
    this.SendReqLoginFightServerClientToFightMessage();
  }

  /** Called when the battle server can't be reached. The player leaves, so that the team doesn't wait. */
  OnCrossConnectErr(): void {
    this.SendReqQuitClientToFightMessage();
  }

  /**
   * Called when the connection to the battle server has been closed by either side, or the main one has (`wasConnected`
   * is false if the player wasn't on the battle server then). The team stays together.
   */
  OnCrossClose(wasConnected = true): void {
    if (!wasConnected) return;
    // If the battle server has been silent, the player's own server hasn't.
    Mgr.login.OnDataReceived();
    Mgr.zone.SetCurrentZoneType(noZoneType);
    if (!Mgr.mainPlayer) return;
    Mgr.mainPlayer.isInFightState = false;
    Mgr.task._taskTrackPanel?.ClearPlayerInZoneTeam();
    // The countdown has requested it, and the answer may be on its way.
    if (!Mgr.player.isAutoFight && !Mgr.player.isAutoFightRequested) return;
    Mgr.player._StopAutoFight();
    // Otherwise the server would start auto-fight again after a reload of the page.
    Mgr.player.TryStopAutoFight();
  }

  SendReqLoginFightServerClientToFightMessage(): void {
    Mgr.msgMgr.Send(
      new ReqLoginFightServerClientToFightMessage({
        playerId: this._playerId,
        userId: this._userId,
        oldserverKey: this._oldKey,
        fightServerKey: this._crossKey,
      }),
    );
  }

  /** Leaves the battle server. The socket reports no close that the client has asked for. */
  SendReqQuitClientToFightMessage(): void {
    Mgr.uiMgr.GetPanelByType('FubenTimeCueExt')?.Cancel(true);
    Mgr.msgMgr.Send(new ReqQuitClientToFightMessage());
    Mgr.msgMgr.CloseSocket(true);
    this.OnCrossClose();
  }
}
