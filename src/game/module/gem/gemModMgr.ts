import type { Long } from '#engine/net/long';
import { Q_item } from '#game/data/bean/items';
import { EnumItemType } from '#game/data/enumItemType';
import { EnumEventType } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import { DuanzaoTypeEnum } from '#game/module/refining/forgePages';
import { SocketPositionOf } from '#game/utils/forgeRules';
import { events } from '#platform/events';
import {
  type GemInfo,
  ReqGemChangeToGameMessage,
  ReqGemInfoToGameMessage,
  type ResSendGemAllInfoToClientMessage,
  type ResSendGemInfoToClientMessage,
} from './gemMessages';
import type { XiangqianMainExt } from './xiangqianMainExt';

/** Values of `opType` in `ReqGemChangeToGameMessage`. */
export const gemChange = { inlay: 0, remove: 2 } as const;

/** A gem that is set in a socket. */
export interface InlaidGem {
  equip_type: number;
  stone_type: number;
  mid: number;
  stoneC: Q_item;
  isbind: number;
}

function GemsOf({ gemModelList, equipLocationList }: GemInfo): InlaidGem[] {
  return gemModelList.flatMap(({ gemModelId: mid, isbind }, i) => {
    const stoneC = Q_item.Get(mid);
    return stoneC ? [{ equip_type: equipLocationList[i], stone_type: stoneC.q_location, mid, stoneC, isbind }] : [];
  });
}

const RankSumOf = (gems: readonly InlaidGem[]) => gems.reduce((sum, { stoneC }) => sum + stoneC.q_rank, 0);

/** Gems in sockets. They belong to the slot, and stay when another piece is worn there. */
export class GemModMgr {
  private _gemsByItemType = new Map<number, InlaidGem[]>();
  /** Highest rank in the bag for each type of gem. Null after the bag has changed. */
  private _bestRanks: Map<number, number> | null = null;

  constructor() {
    events.on(EnumEventType.GAME_GOODS_CHANGED, () => {
      this._bestRanks = null;
    });
  }

  Reset(): void {
    this._gemsByItemType.clear();
  }

  // Sockets

  GetInlayStonesWithinItemType(itemType: number): readonly InlaidGem[] {
    return this._gemsByItemType.get(itemType) ?? [];
  }

  GetInlayStonesExt(itemType: number, equipType: number): InlaidGem[] {
    return this.GetInlayStonesWithinItemType(itemType).filter(({ equip_type }) => equip_type === equipType);
  }

  /** The gems in a slot of the player's own gear, not of line gear. */
  GetInlayStones(equipType: number): InlaidGem[] {
    return this.GetInlayStonesExt(EnumItemType.Equip, equipType);
  }

  GetInlayStoneExt(itemType: number, equipType: number, stoneType: number): InlaidGem | undefined {
    return this._gemsByItemType
      .get(itemType)
      ?.find(({ equip_type, stone_type }) => equip_type === equipType && stone_type === stoneType);
  }

  /** True if the player has set or taken a gem there, and the answer is still to come. */
  IsChangePending(itemType: number, equipType: number, stoneType: number): boolean {
    const socket = SocketPositionOf(stoneType);
    return Mgr.msgMgr.requests
      .GetUnanswered(ReqGemChangeToGameMessage)
      .some((one) => one.itemType === itemType && one.equipLocation === equipType && one.gemLocation === socket);
  }

  /** Returns the highest rank of the gems in the bag; -1 without one, since ranks may begin at 0. */
  BestRank(stoneType: number): number {
    const bestRanks = this._bestRanks ?? this._FindBestRanks();
    return bestRanks.get(stoneType) ?? -1;
  }

  /** The result isn't cached while the bag has gems that expire. */
  private _FindBestRanks(): Map<number, number> {
    const gems = Mgr.backpack.GetItemsByType(EnumItemType.GEM, true);
    const bestRanks = new Map<number, number>();
    for (const gem of gems) {
      const { q_location, q_rank } = gem.GetModel()!;
      bestRanks.set(q_location, Math.max(q_rank, bestRanks.get(q_location) ?? 0));
    }
    if (gems.every((gem) => gem.GetOverdueTime() <= 0)) this._bestRanks = bestRanks;
    return bestRanks;
  }

  // Messages

  RecvResSendGemAllInfoToClientMessage({ gemInfos }: ResSendGemAllInfoToClientMessage): void {
    this._gemsByItemType = new Map(gemInfos.map((info) => [info.itemType, GemsOf(info)]));
    this._OnGemsChanged();
  }

  RecvResSendGemInfoToClientMessage({ itemType, gemInfo }: ResSendGemInfoToClientMessage): void {
    const previousGems = this._gemsByItemType.get(itemType);
    const currentGems = GemsOf(gemInfo);
    this._gemsByItemType.set(itemType, currentGems);
    this._OnGemsChanged();
    if (!previousGems) return;
    if (currentGems.length > previousGems.length || RankSumOf(currentGems) > RankSumOf(previousGems))
      this._page?.OnGemInlaid();
  }

  private _OnGemsChanged(): void {
    Mgr.refining.UpdateMarks();
    this._page?.LayOutGrids();
  }

  private get _page(): XiangqianMainExt | undefined {
    return Mgr.uiMgr.GetPanelByType('DuanzaoPanelExt')?.GetPage(DuanzaoTypeEnum.EQUIP_INLAY);
  }

  SendReqGemInfoToGameMessage(itemType: number): void {
    Mgr.msgMgr.Send(new ReqGemInfoToGameMessage({ itemType }));
  }

  SendReqGemChangeToGameMessage(
    opType: number,
    itemType: number,
    equipLocation: number,
    gemId: Long,
    gemLocation: number,
  ): void {
    Mgr.msgMgr.Send(new ReqGemChangeToGameMessage({ opType, itemType, equipLocation, gemId, gemLocation }));
  }
}
