import type { Item } from '#game/data/item';
import { Mgr } from '#game/main/mgr';
import type { ItemInfo } from '#game/module/backpack/backpackMessages';
import type { PlayerBriefInfo } from '#game/module/player/playerRecords';
import type { GearPiece, WornGear } from './gearPower';

export const PieceOfInfo = ({ itemModelId, strenthenLv, extraNum }: ItemInfo): GearPiece => ({
  model: itemModelId,
  level: strenthenLv,
  extra: extraNum,
});

export const PieceOfItem = (item: Item): GearPiece => ({
  model: item.itemModelId,
  level: item.itemLevel,
  extra: item.GetItemAppendNum(),
});

function* ReadCountPairs(list: readonly number[] = []): Iterable<readonly [model: number, count: number]> {
  for (let i = 0; i + 1 < list.length; i += 2) yield [list[i], list[i + 1]];
}

export const LocalPlayerGear = (type: number): WornGear => ({
  pieces: Mgr.equip.GetEquipsByType(type).map(PieceOfInfo),
  forged: {
    *inlaysInSlot(place) {
      for (const { mid } of Mgr.gem.GetInlayStonesExt(type, place)) yield [mid, 1];
      const stones = Mgr.equipRefine.GetRefineStones(type).find(({ equipLocation }) => equipLocation === place);
      yield* ReadCountPairs(stones?.refinelList);
    },
    starOfSlot: (place) => Mgr.equipRefine.GetSuitByLocation(type, place),
  },
});

/** Another player's gear, from the player's record. */
export function WornGearOf(owner: PlayerBriefInfo, type: number): WornGear {
  const gems = owner.gemInfos.find(({ itemType }) => itemType === type);
  const refined = owner.refineSysInfos.find(({ sysType }) => sysType === type)?.equipRefinelList ?? [];
  return {
    pieces: owner.playerEquipInfos.find(({ equipType }) => equipType === type)?.equips.map(PieceOfInfo) ?? [],
    forged: {
      *inlaysInSlot(place) {
        for (const [i, { gemModelId }] of (gems?.gemModelList ?? []).entries())
          if (gems?.equipLocationList[i] === place) yield [gemModelId, 1];
        yield* ReadCountPairs(refined.find(({ equipLocation }) => equipLocation === place)?.refinelList);
      },
      starOfSlot: (place) =>
        owner.equipSuitInfos.find(({ itemType, equipPos }) => itemType === type && equipPos === place)?.equipSuit ?? 0,
    },
  };
}
