import type { Long } from '#engine/net/long';
import { PanelLayer } from '#engine/ui/base/panelEnums';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Q_arena } from '#game/data/bean/battles';
import { Q_global } from '#game/data/bean/global';
import { Mgr } from '#game/main/mgr';
import { EnumBriefType } from '#game/module/player/playerBriefs';
import type { ResPlayerBriefMessage } from '#game/module/player/playerMessages';
import type { PlayerBriefInfo } from '#game/module/player/playerRecords';
import { assign } from '#platform/assign';
import {
  type ArenaInfo,
  ReqArenaFightOverMessage,
  ReqArenaInfoMessage,
  ReqArenalistToGameMessage,
  ReqArenaMonsterInfoMessage,
  ReqArenaRankRewardMessage,
  ReqBuyJoinArenaCountMessage,
  ReqClearArenaCoolDownMessage,
  ReqRefreshArenaMessage,
  ReqStartArenaMessage,
  type ResArenaCooleDownTimeMessage,
  type ResArenaInfosMessage,
  type ResArenalistToClientMessage,
  type ResArenaMonsterInfoMessage,
  type ResJoinArenaCountMessage,
  type ResStartArenaMessage,
} from './arenaMessages';
import type { jianghuyingxiongbangExt } from './jianghuyingxiongbangExt';

const globalRowIds = { minutePrice: 58, tries: 60 };
const robotType = 0;
const rankingLength = 4;

/** An entry of the ranking. For players `brief` has the looks once the server has sent them. */
export interface Opponent extends ArenaInfo {
  brief?: PlayerBriefInfo;
  monster_data?: ResArenaMonsterInfoMessage;
}

/** The arena: its ranking, the player's opponents and the tries left today. */
export class ArenaModMgr {
  _jjPnael: jianghuyingxiongbangExt | null = null;
  _arenaInfo: ResArenaInfosMessage | null = null;
  _arenaRankInfo: ResArenalistToClientMessage | null = null;
  private _buyChallengeCount = 0;
  private _usedChallengeCount = 0;
  private _needClearCool = false;
  private _countDown = 0;
  private _countDownTime = 0;

  get opponents(): readonly Opponent[] {
    return this._arenaInfo?.arenaInfos ?? [];
  }

  get topRanks(): readonly Opponent[] {
    return this._arenaRankInfo?.arenaInfolist ?? [];
  }

  GetChallengeLimit = (): number => Q_global.Get(globalRowIds.tries)?.q_int_value ?? 0;

  GetAvailableChallengeCount = (): number =>
    this.GetChallengeLimit() + this._buyChallengeCount - this._usedChallengeCount;

  CheckBuyChallengeCount(noTip = false): boolean {
    const limit = this.GetChallengeLimit();
    const refusal =
      limit <= this.GetAvailableChallengeCount()
        ? '您的挑战次数还很足！'
        : limit <= this._buyChallengeCount && '购买次数达到上限！';
    if (refusal && !noTip) Mgr.tips.ShowNotice(refusal);
    return !refusal;
  }

  CheckNeedClearCoolDown(noTip = false): boolean {
    const isCoolingDown = this._needClearCool && this.GetCountdown() > 0;
    if (!isCoolingDown && !noTip) Mgr.tips.ShowNotice('不需要清除冷却时间！');
    return isCoolingDown;
  }

  GetCoolDownCostGold = (): number =>
    Math.ceil(this.GetCountdown() / 60) * (Q_global.Get(globalRowIds.minutePrice)?.q_int_value ?? 0);

  /** Returns the seconds until the next try. */
  GetCountdown = (): number => Math.ceil(this._countDown - (TimerUtil.GetGameTimer() - this._countDownTime) / 1000);

  SetCountdown(seconds: number): void {
    this._countDown = seconds;
    this._countDownTime = TimerUtil.GetGameTimer();
  }

  /** Returns the daily rewards of the rank and of the next better group of ranks. */
  GetAwardByRank(rank: number): [own: string | null, better: string | null] {
    let betterReward: string | null = null;
    for (const { q_id, q_reward_daily } of Q_arena.GetList()) {
      const [start, end] = (q_id ?? '').split('_').map(Number);
      if (start <= rank && rank <= end) return [q_reward_daily, betterReward ?? q_reward_daily];
      betterReward = q_reward_daily;
    }
    return [null, betterReward];
  }

  private _RequestBriefs(entries: readonly ArenaInfo[]): void {
    const ids = entries.filter(({ type }) => type !== robotType).map(({ playerid }) => playerid);
    if (ids.length) Mgr.player.SendReqPlayerBriefMessage(ids, EnumBriefType.ARENA);
  }

  RecvResArenaInfosMessage(message: ResArenaInfosMessage): void {
    for (const { type, playerid } of message.arenaInfos)
      if (type === robotType) this.SendReqArenaMonsterInfoMessage({ arenaId: playerid });
    this._RequestBriefs(message.arenaInfos);
    this._arenaInfo = message;
    this._buyChallengeCount = message.buyJoinCount;
    this._usedChallengeCount = message.joinCount;
    this._needClearCool = message.needClearCool === 1;
    this.SetCountdown(message.coolDown);
    this._jjPnael?.UpdateSoon();
  }

  RecvResStartArenaMessage(message: ResStartArenaMessage): void {
    const { playerid } = message.arenaInfo;
    const knownOpponent = [...this.topRanks, ...this.opponents].find((one) => one.playerid.Equal(playerid));
    Mgr.uiMgr.ShowPanelByType('jingjichangExt', PanelLayer.TOP).UpdateView(message, knownOpponent ?? message.arenaInfo);
  }

  /** Closes a duel that is being shown: the player has died, or has to fight on the map. */
  BreakOffDuel(): void {
    if (Mgr.uiMgr.IsPanelShowByName('jingjichangExt')) Mgr.uiMgr.GetPanelByType('jingjichangExt')!.BreakOffDuel();
  }

  RecvResArenaMonsterInfoMessage(message: ResArenaMonsterInfoMessage): void {
    const opponent = this.opponents.find(({ name }) => name === message.name);
    if (opponent) opponent.monster_data = message;
  }

  RecvResArenaCooleDownTimeMessage({ time }: ResArenaCooleDownTimeMessage): void {
    this.SetCountdown(time);
  }

  RecvResJoinArenaCountMessage({ joinCount, buyJoinCount }: ResJoinArenaCountMessage): void {
    this._usedChallengeCount = joinCount;
    this._buyChallengeCount = buyJoinCount;
    this._jjPnael?.UpdateSoon();
  }

  RecvResArenalistToClientMessage(message: ResArenalistToClientMessage): void {
    this._arenaRankInfo = message;
    this._RequestBriefs(message.arenaInfolist);
    this._jjPnael?.UpdateSoon();
  }

  RecvResPlayerBriefMessage({ playerBriefs }: ResPlayerBriefMessage): void {
    for (const brief of playerBriefs)
      for (const one of [...this.opponents, ...this.topRanks])
        if (one.playerid.Equal(brief.playerid)) assign(one, { brief, fightpower: Number(brief.fightpower) });
    this._jjPnael?.UpdateSoon();
  }

  /** Requests both lists again, or only the missing ones. */
  RequestLists(isForced = true): void {
    if (isForced || !this._arenaInfo) this.SendReqArenaInfoMessage();
    if (isForced || !this._arenaRankInfo)
      this.SendReqArenalistToGameMessage({ type: 0, start: 0, length: rankingLength });
  }

  SendReqArenaInfoMessage(): void {
    Mgr.msgMgr.Send(new ReqArenaInfoMessage());
  }

  SendReqStartArenaMessage(challenge: { index: number; personId: Long }): void {
    Mgr.msgMgr.Send(new ReqStartArenaMessage(challenge));
  }

  SendReqRefreshArenaMessage(): void {
    Mgr.msgMgr.Send(new ReqRefreshArenaMessage());
  }

  SendReqClearArenaCoolDownMessage(): void {
    Mgr.msgMgr.Send(new ReqClearArenaCoolDownMessage());
  }

  SendReqBuyJoinArenaCountMessage(): void {
    Mgr.msgMgr.Send(new ReqBuyJoinArenaCountMessage());
  }

  SendReqArenaMonsterInfoMessage(robot: { arenaId: Long }): void {
    Mgr.msgMgr.Send(new ReqArenaMonsterInfoMessage(robot));
  }

  SendReqArenaFightOverMessage(): void {
    Mgr.msgMgr.Send(new ReqArenaFightOverMessage());
  }

  SendReqArenaRankRewardMessage(): void {
    Mgr.msgMgr.Send(new ReqArenaRankRewardMessage());
  }

  SendReqArenalistToGameMessage(range: { type: number; start: number; length: number }): void {
    Mgr.msgMgr.Send(new ReqArenalistToGameMessage(range));
  }
}
