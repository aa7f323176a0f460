import { EnumItemType } from '#game/data/enumItemType';
import { SettingConstant as Bit } from './settingConstant';

/** The bit for each item type. All others share `_PICKUP_OTHER`. */
const pickupBits: Readonly<Record<number, number>> = {
  [EnumItemType.Equip]: Bit._PICKUP_EQUIP,
  [EnumItemType.MATERIAL]: Bit._PICKUP_METARIAL,
  [EnumItemType.Handbook]: Bit._PICKUP_TUJIAN,
  [EnumItemType.GEM]: Bit._PICKUP_STONE,
};

/** All kinds of items. */
export const allPickupBits = 31;

export const PicksUpType = (pickup: number, itemType: number): boolean =>
  (pickup & (pickupBits[itemType] ?? Bit._PICKUP_OTHER)) !== 0;
