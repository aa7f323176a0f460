import type { Long } from '#engine/net/long';
import { EnumEventType, GameEventMgr } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import { DuanzaoTypeEnum } from '#game/module/refining/forgePages';
import {
  type EquipPosSuitInfo,
  type EquipRefineInfo,
  ReqEquipPosSuitChangeToGameMessage,
  ReqEquipRefineChangeToGameMessage,
  ReqEquipRefineInfoToGameMessage,
  type ResEquipPosSuitAllInfoToClientMessage,
  type ResEquipPosSuitInfoToClientMessage,
  type ResEquipRefineAllInfoToClientMessage,
  type ResEquipRefineInfoToClientMessage,
} from './equipRefineMessages';
import type { JinglianMainExt } from './jinglianMainExt';
import { CountStars, type SuitStars } from './suitStars';

/** The refining stones and suit stars of the gear's slots. Both stay when another piece is worn. */
export class EquipRefineModMgr {
  private _stonesByType = new Map<number, EquipRefineInfo[]>();
  /** By item type and slot. */
  private readonly _suitStars = new Map<string, EquipPosSuitInfo>();

  Reset(): void {
    this._stonesByType.clear();
    this._suitStars.clear();
  }

  /** The answer that the next automatic refining waits for may be lost. */
  OnLineLost(): void {
    this._page?._ChangeAutoRefineState(false);
  }

  // Refining

  GetRefineStones(type: number): EquipRefineInfo[] {
    return this._stonesByType.get(type) ?? [];
  }

  /** Returns the refined slots of all item types. */
  GetAllRefineStones(): EquipRefineInfo[] {
    return [...this._stonesByType.values()].flat();
  }

  /** Returns how many stones of a model are in a slot. */
  CountStones(type: number, slot: number, stoneId: number): number {
    const stonePairs =
      this.GetRefineStones(type).find(({ equipLocation }) => equipLocation === slot)?.refinelList ?? [];
    for (let i = 0; i < stonePairs.length; i += 2) if (stonePairs[i] === stoneId) return stonePairs[i + 1];
    return 0;
  }

  private get _page(): JinglianMainExt | undefined {
    return Mgr.uiMgr.GetPanelByType('DuanzaoPanelExt')?.GetPage(DuanzaoTypeEnum.EQUIP_REFINE);
  }

  RecvResEquipRefineAllInfoToClientMessage({ refineSysInfos }: ResEquipRefineAllInfoToClientMessage): void {
    this._stonesByType = new Map(refineSysInfos.map(({ sysType, equipRefinelList }) => [sysType, equipRefinelList]));
    Mgr.refining.UpdateMarks();
    this._page?.SetEquips();
  }

  /** Called after stones have been used. */
  RecvResEquipRefineInfoToClientMessage({ refineSysInfo }: ResEquipRefineInfoToClientMessage): void {
    this._stonesByType.set(refineSysInfo.sysType, refineSysInfo.equipRefinelList);
    Mgr.refining.UpdateMarks();
    if (this._page) this._page.OnRefined();
    else Mgr.tips.ShowNotice('精炼成功');
  }

  SendReqEquipRefineInfoToGameMessage(sysType: number): void {
    Mgr.msgMgr.Send(new ReqEquipRefineInfoToGameMessage({ sysType }));
  }

  SendReqEquipRefineChangeToGameMessage(sysType: number, equipLocation: number, itemIds: Long[]): void {
    Mgr.msgMgr.Send(new ReqEquipRefineChangeToGameMessage({ sysType, equipLocation, itemIds }));
  }

  // Suit stars

  GetSuitByLocation(itemType: number, equipPos: number): number {
    return this._suitStars.get(`${itemType}_${equipPos}`)?.equipSuit ?? 0;
  }

  GetAllSuitInfo(): SuitStars {
    return CountStars(this._suitStars.values());
  }

  private _SetSuitStars(infos: readonly EquipPosSuitInfo[]): void {
    for (const info of infos) this._suitStars.set(`${info.itemType}_${info.equipPos}`, info);
    GameEventMgr.DispatchEvent(EnumEventType.GAME_EQUIP_REFINING_SUIT_CHANGED);
  }

  RecvResEquipPosSuitInfoToClientMessage({ equipPosSuitInfo }: ResEquipPosSuitInfoToClientMessage): void {
    this._SetSuitStars([equipPosSuitInfo]);
  }

  RecvResEquipPosSuitAllInfoToClientMessage({ equipPosSuitInfolist }: ResEquipPosSuitAllInfoToClientMessage): void {
    this._SetSuitStars(equipPosSuitInfolist);
  }

  SendReqEquipPosSuitChangeToGameMessage(itemType: number, equipLocation: number): void {
    Mgr.msgMgr.Send(new ReqEquipPosSuitChangeToGameMessage({ equipLocation, itemType }));
  }
}
