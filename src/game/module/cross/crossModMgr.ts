import { Long } from '#engine/net/long';
import { Mgr } from '#game/main/mgr';
import { EnumZoneType } from '#game/module/zone/enumZoneType';
import { crossClosed } from '#game/net/gameMsgMgr';
import {
  ReqLoginFightServerClientToFightMessage,
  ReqQuitClientToFightMessage,
  type ResChangeServerGameToClientMessage,
} from './crossMessages';

/** What is fought on a battle server; only a team's dungeon leads there. */
export const EnumCrossType = { TenVSTen: 1, CrossTeam: 2 } as const;

const { TYPE_KFDR } = EnumZoneType;
const countdown = 3;
const noTeam = -1;

/** The way to a battle server and back; the line to the player's own server stays open meanwhile. */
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
    // Who has lost his line, or this page, is called again: his client may not know any more whereto.
    Mgr.tips.Withdraw(crossClosed);
    Mgr.crossteam.OnRunReady(Number(message.expand) || 0);
    Mgr.zone.EndTeamVictory();
    Mgr.uiMgr
      .ShowPanelByType('FubenTimeCueExt')
      .ShowBeginTime(countdown, TYPE_KFDR, this.StartCrossServer, EnumCrossType.CrossTeam, this);
  }

  StartCrossServer(type?: number): void {
    if (type === EnumCrossType.CrossTeam) {
      Mgr.zone.SetCurrentZoneType(TYPE_KFDR);
      // Whatever lay below the lobby would now lie over the fight.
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
    // One that was due while this line opened has gone nowhere, and its silence would be taken for the server's.
    Mgr.login.OnHeartCheck();
  }

  /** He is still at home, and doesn't keep the others waiting. */
  OnCrossConnectErr(): void {
    this.SendReqQuitClientToFightMessage();
  }

  /** The connection to the battle server is gone, whoever closed it, or the call to go there. His team is still his. */
  OnCrossClose(wasThere = true): void {
    Mgr.uiMgr.GetPanelByType('FubenTimeCueExt')?.CallOff();
    if (!wasThere) return;
    // Nor is one answered that was on its way there.
    Mgr.login.OnHeartCheck();
    Mgr.zone.SetCurrentZoneType(noTeam);
    if (!Mgr.mainPlayer) return;
    Mgr.task._taskTrackPanel?.ClearPlayerInZoneTeam();
    if (!Mgr.player.isAutoFight) return;
    Mgr.player._StopAutoFight();
    // The world would lead him on as soon as he has loaded the page anew.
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

  /** The one way to leave: whoever closes from here hears of no close. */
  SendReqQuitClientToFightMessage(): void {
    Mgr.msgMgr.Send(new ReqQuitClientToFightMessage());
    Mgr.msgMgr.CloseSocket(true);
    this.OnCrossClose();
  }
}
