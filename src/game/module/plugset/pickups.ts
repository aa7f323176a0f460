import { EnumItemType } from '#game/data/enumItemType';
import { SettingConstant as Bit } from './settingConstant';

const kinds: Readonly<Record<number, number>> = {
  [EnumItemType.Equip]: Bit._PICKUP_EQUIP,
  [EnumItemType.MATERIAL]: Bit._PICKUP_METARIAL,
  [EnumItemType.Handbook]: Bit._PICKUP_TUJIAN,
  [EnumItemType.GEM]: Bit._PICKUP_STONE,
};

/** Whether who fights by himself takes anything up. */
export const IsPickingUp = (pickup: number): boolean => (pickup & Bit._SWITCH) !== 0;

export const PicksKind = (pickup: number, itemType: number): boolean =>
  (pickup & (kinds[itemType] ?? Bit._PICKUP_OTHER)) !== 0;
