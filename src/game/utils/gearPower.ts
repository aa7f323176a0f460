import { Q_item, Q_item_simpact } from '#game/data/bean/items';
import { StrengtheningRowOf } from './forgeRules';
import { AddAttribute, AddAttributeText, type Attributes, PowerOf } from './power';
import { AllPairShares, type StarsBySlot, SuitAttributeTexts } from './suitRules';

/** One piece, with all that has been done to it. */
export interface GearPiece {
  model: number;
  /** Strengthening. */
  level?: number;
  /** How many attributes it has beyond those of its kind. */
  extra?: number;
}

/** What the forge has added to the slots of one type of gear. It stays in the slot, whichever piece is worn. */
export interface ForgedSlots {
  /** Gems and refining stones, each with its count. */
  inlaysInSlot(slot: number): Iterable<readonly [model: number, count: number]>;
  starOfSlot(slot: number): number;
}

/** A player's gear of one type, and what the forge has added to it. */
export interface WornGear {
  pieces: readonly GearPiece[];
  forged: ForgedSlots;
}

export const SlotOf = ({ model }: GearPiece): number => Q_item.Get(model)?.q_kind ?? -1;

/** Adds the attributes that a piece has by itself. */
export function AddPieceAttributes(sum: Attributes, { model, level = 0, extra = 0 }: GearPiece): void {
  const impact = Q_item_simpact.Get(model);
  AddAttributeText(sum, impact?.q_attribute);
  if (extra) AddAttributeText(sum, impact?.q_extraAttributes, extra);
  if (level) AddAttributeText(sum, StrengtheningRowOf(model, level)?.q_attribute);
}

export const AddModelAttributes = (sum: Attributes, model: number, count = 1): void =>
  AddAttributeText(sum, Q_item_simpact.Get(model)?.q_attribute, count);

/** The stars of the slots in which a piece is worn. */
export const StarsOf = (pieces: Iterable<GearPiece>, starAt: ForgedSlots['starOfSlot']): StarsBySlot =>
  new Map([...pieces].map((piece) => [SlotOf(piece), starAt(SlotOf(piece))]));

/** Adds the bonus of ring and charm pairs: a share of what each piece's model gives. */
export function AddPairBonus(sum: Attributes, pieces: Iterable<GearPiece>, stars: StarsBySlot): void {
  const pairShares = AllPairShares(stars);
  if (!pairShares.size) return;
  const pieceAttributes: Attributes = new Map();
  for (const { model } of pieces) AddModelAttributes(pieceAttributes, model);
  // Even numbers, since a hit point is worth half a point of combat power.
  for (const [type, share] of pairShares)
    AddAttribute(sum, type, 2 * Math.round(((pieceAttributes.get(type) ?? 0) * share) / 20_000));
}

export function AddSuitBonus(
  sum: Attributes,
  type: number,
  pieces: readonly GearPiece[],
  starAt: ForgedSlots['starOfSlot'],
): void {
  const stars = StarsOf(pieces, starAt);
  for (const bonus of SuitAttributeTexts(stars, type)) AddAttributeText(sum, bonus);
  AddPairBonus(sum, pieces, stars);
}

function AddForgedPieceAttributes(sum: Attributes, piece: GearPiece, { inlaysInSlot }: ForgedSlots): void {
  AddPieceAttributes(sum, piece);
  for (const [model, count] of inlaysInSlot(SlotOf(piece))) AddModelAttributes(sum, model, count);
}

/** Combat power of all worn gear of a type, with everything that the forge has added. */
export function GearPower(type: number, { pieces, forged }: WornGear): number {
  const sum: Attributes = new Map();
  for (const piece of pieces) AddForgedPieceAttributes(sum, piece, forged);
  AddSuitBonus(sum, type, pieces, forged.starOfSlot);
  return Math.round(PowerOf(sum));
}

/** Combat power of one piece by itself. With a wardrobe it includes what its slot and a pair add. */
export function PiecePower(piece: GearPiece, wardrobe?: WornGear): number {
  const sum: Attributes = new Map();
  if (wardrobe) {
    AddForgedPieceAttributes(sum, piece, wardrobe.forged);
    AddPairBonus(sum, [piece], StarsOf(wardrobe.pieces, wardrobe.forged.starOfSlot));
  } else AddPieceAttributes(sum, piece);
  return Math.round(PowerOf(sum));
}
