import { Mgr } from '#game/main/mgr';
import { Mark } from '#game/utils/mark';
import {
  ReqBuySpecialToGameMessage,
  ReqGetSpecialAwardToGameMessage,
  ReqSpecialDataInfoToGameMessage,
  type ResSpecialDataInfoToClientMessage,
} from './specialMessages';

export const SpecialReceiveType = { CANT_GET: 0, CAN_GET: 1, IS_GET: 2 } as const;

/** Product numbers of the cards. `ALL_BUY` is all three together. */
export const SpecialType = { GREEN_BUY: 101, VIOLET_BUY: 102, YELLOW_BUY: 103, ALL_BUY: 104 } as const;

/** Privilege cards (至尊特权): three cards with attributes and a daily reward for a month. */
export class SpecialModMgr {
  /** By type. The server may send only the cards that have changed. */
  private readonly _cards = new Map<number, { state: number; expirySeconds: number }>();
  /** Number of rewards that can be claimed, as the last message says. */
  private _rewardCount = 0;
  readonly mark = new Mark(() => this._rewardCount);

  Reset(): void {
    this._cards.clear();
  }

  StateOf = (type: number): number => this._cards.get(type)?.state ?? SpecialReceiveType.CANT_GET;

  /** Returns when a card expires, in seconds since 1970; 0 if the player hasn't got it. */
  ExpirySecondsOf = (type: number): number => this._cards.get(type)?.expirySeconds ?? 0;

  RecvResSpecialDataInfoToClientMessage({ specialDataInfo }: ResSpecialDataInfoToClientMessage): void {
    const { infoList } = specialDataInfo;
    const now = Mgr.login.GetServerTime() / 1000;
    for (const { type, state, time } of infoList)
      this._cards.set(type, { state, expirySeconds: time > 0 ? Math.ceil(now + time) : 0 });
    this._rewardCount = infoList.filter(({ state }) => state === SpecialReceiveType.CAN_GET).length;
    this.mark.Changed();
    Mgr.uiMgr.GetPanelByType('RechargePanelExt')?.UpdateSoon();
  }

  SendReqSpecialDataInfoToGameMessage(): void {
    Mgr.msgMgr.Send(new ReqSpecialDataInfoToGameMessage());
  }

  SendReqBuySpecialToGameMessage(type: number): void {
    Mgr.msgMgr.Send(new ReqBuySpecialToGameMessage({ type }));
  }

  SendReqGetSpecialAwardToGameMessage(type: number): void {
    Mgr.msgMgr.Send(new ReqGetSpecialAwardToGameMessage({ type }));
  }
}
