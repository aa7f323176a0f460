import { Q_fashion } from '../../src/game/data/bean/appearance.ts';
import { Q_item } from '../../src/game/data/bean/items.ts';
import { EnumItemType } from '../../src/game/data/enumItemType.ts';
import { EnumResline } from '../../src/game/data/enumResline.ts';
import { ResRoundPlayerFashionMessage } from '../../src/game/module/map/mapMessages.ts';
import { bodyOfClothes, clothesOfGrade, weaponPictureOf, weaponPictureOfGrade } from '../tables/wardrobe.ts';
import { goodsOf } from './goods.ts';
import { wornRankOf } from './growthLines.ts';
import { kept } from './kept.ts';
import type { Player } from './player.ts';
import type { Role } from './role.ts';

/** `Q_item.q_kind` of the gear that others see. */
const visibleSlot = { weapon: 0, clothes: 1 };

interface Wardrobe {
  owned: number[];
  worn: { clothes?: number; weapon?: number };
  isHidden: boolean;
}

/** The outfits that a player owns, and those worn now. */
export const wardrobeOf = kept<Wardrobe>('wardrobe', () => ({ owned: [], worn: {}, isHidden: false }));

function gearGradeIn(role: Role, slotId: number): number {
  const pieces = goodsOf(role).worn.map(({ model }) => Q_item.Get(model)!);
  return pieces.find(({ q_type, q_kind }) => q_type === EnumItemType.Equip && q_kind === slotId)?.q_rank ?? 0;
}

function clothesModelOf(role: Role, outfit?: Q_fashion): number {
  if (outfit) return Number(outfit.q_art) + 1 - (role.job % 2);
  const grade = gearGradeIn(role, visibleSlot.clothes);
  return grade ? bodyOfClothes(clothesOfGrade(grade), role.job) : 0;
}

function weaponModelOf(role: Role, outfit?: Q_fashion): number {
  if (outfit) return weaponPictureOf(Number(outfit.q_art), role.job);
  // The weapon of light is an effect of its own, and replaces the weapon.
  if (wornRankOf(role, EnumResline.GUANGWU)) return 0;
  const grade = gearGradeIn(role, visibleSlot.weapon);
  return grade ? weaponPictureOfGrade(grade, role.job) : 0;
}

/** The models of a role's clothes and weapon, as others see them. Outfits hide the gear. */
export function appearanceModelsOf(role: Role): number[] {
  const { worn, isHidden } = wardrobeOf(role);
  const outfit = (id?: number) => (id && !isHidden ? Q_fashion.Get(id) : undefined);
  return [clothesModelOf(role, outfit(worn.clothes)), weaponModelOf(role, outfit(worn.weapon))].filter(Boolean);
}

export function broadcastAppearance(player: Player): void {
  player.broadcast(new ResRoundPlayerFashionMessage({ pid: player.id, fashionId: appearanceModelsOf(player.role!) }));
}
