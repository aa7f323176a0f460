import { Mgr } from '#game/main/mgr';
import { Mark } from '#game/utils/mark';
import {
  ReqBuySpecialToGameMessage,
  ReqGetSpecialAwardToGameMessage,
  ReqSpecialDataInfoToGameMessage,
  type ResSpecialDataInfoToClientMessage,
  type SpecialInfo,
} from './specialMessages';

export const SpecialReceiveType = { CANT_GET: 0, CAN_GET: 1, IS_GET: 2 } as const;

/** Product numbers of the cards. `ALL_BUY` is all three together. */
export const SpecialType = { GREEN_BUY: 101, VIOLET_BUY: 102, YELLOW_BUY: 103, ALL_BUY: 104 } as const;

/** Privilege cards (至尊特权): three cards with attributes and a daily reward for a month. */
export class SpecialModMgr {
  cards: readonly SpecialInfo[] = [];
  /** Server time in seconds when `cards` arrived. */
  private _receivedSeconds = 0;
  readonly mark = new Mark(() => this.cards.filter(({ state }) => state === SpecialReceiveType.CAN_GET).length);

  Reset(): void {
    this.cards = [];
  }

  CardOf = (type: number): SpecialInfo | undefined => this.cards.find((card) => card.type === type);

  /** Returns when a card expires, in seconds since 1970; 0 if the player hasn't got it. */
  ExpirySecondsOf(type: number): number {
    const time = this.CardOf(type)?.time ?? 0;
    return time > 0 ? Math.ceil(this._receivedSeconds + time) : 0;
  }

  RecvResSpecialDataInfoToClientMessage({ specialDataInfo }: ResSpecialDataInfoToClientMessage): void {
    this.cards = specialDataInfo.infoList;
    this._receivedSeconds = Mgr.login.GetServerTime() / 1000;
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
