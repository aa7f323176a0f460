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

/** What refines the places of gear, and the stars of their suits; both stay whichever piece is worn. */
export class EquipRefineModMgr {
  private _refined = new Map<number, EquipRefineInfo[]>();
  /** By type and place. */
  private readonly _stars = new Map<string, EquipPosSuitInfo>();

  Reset(): void {
    this._refined.clear();
    this._stars.clear();
  }

  // Refining

  GetRefineStones(type: number): EquipRefineInfo[] {
    return this._refined.get(type) ?? [];
  }

  /** Of every type. */
  GetAllRefineStones(): EquipRefineInfo[] {
    return [...this._refined.values()].flat();
  }

  /** How many stones of a model are in a place. */
  UsedOf(type: number, place: number, stone: number): number {
    const pairs = this.GetRefineStones(type).find(({ equipLocation }) => equipLocation === place)?.refinelList ?? [];
    for (let i = 0; i < pairs.length; i += 2) if (pairs[i] === stone) return pairs[i + 1];
    return 0;
  }

  private get _page(): JinglianMainExt | undefined {
    return Mgr.uiMgr.GetPanelByType('DuanzaoPanelExt')?.GetPage(DuanzaoTypeEnum.EQUIP_REFINE);
  }

  RecvResEquipRefineAllInfoToClientMessage({ refineSysInfos }: ResEquipRefineAllInfoToClientMessage): void {
    this._refined = new Map(refineSysInfos.map(({ sysType, equipRefinelList }) => [sysType, equipRefinelList]));
    Mgr.refining.UpdateMarks();
    this._page?.SetEquips();
  }

  /** Stones have been set in. */
  RecvResEquipRefineInfoToClientMessage({ refineSysInfo }: ResEquipRefineInfoToClientMessage): void {
    this._refined.set(refineSysInfo.sysType, refineSysInfo.equipRefinelList);
    Mgr.refining.UpdateMarks();
    this._page?.Refined();
  }

  SendReqEquipRefineInfoToGameMessage(sysType: number): void {
    Mgr.msgMgr.Send(new ReqEquipRefineInfoToGameMessage({ sysType }));
  }

  SendReqEquipRefineChangeToGameMessage(sysType: number, equipLocation: number, itemIds: Long[]): void {
    Mgr.msgMgr.Send(new ReqEquipRefineChangeToGameMessage({ sysType, equipLocation, itemIds }));
  }

  // Suit stars

  GetSuitByLocation(itemType: number, equipPos: number): number {
    return this._stars.get(`${itemType}_${equipPos}`)?.equipSuit ?? 0;
  }

  GetAllSuitInfo(): SuitStars {
    return CountStars(this._stars.values());
  }

  private _Light(infos: readonly EquipPosSuitInfo[]): void {
    for (const info of infos) this._stars.set(`${info.itemType}_${info.equipPos}`, info);
    GameEventMgr.DispatchEvent(EnumEventType.GAME_EQUIP_REFINING_SUIT_CHANGED);
  }

  RecvResEquipPosSuitInfoToClientMessage({ equipPosSuitInfo }: ResEquipPosSuitInfoToClientMessage): void {
    this._Light([equipPosSuitInfo]);
  }

  RecvResEquipPosSuitAllInfoToClientMessage({ equipPosSuitInfolist }: ResEquipPosSuitAllInfoToClientMessage): void {
    this._Light(equipPosSuitInfolist);
  }

  SendReqEquipPosSuitChangeToGameMessage(itemType: number, equipLocation: number): void {
    Mgr.msgMgr.Send(new ReqEquipPosSuitChangeToGameMessage({ equipLocation, itemType }));
  }
}
