import { Q_item, Q_item_simpact } from '#game/data/bean/items';
import { RiseOf } from './forgeRules';
import { Add, AddText, type Attributes, PowerOf } from './power';
import { PairGifts, type Stars, SuitGifts } from './suitRules';

/** One piece, with all that has been done to it. */
export interface Piece {
  model: number;
  /** Strengthening. */
  level?: number;
  /** How many attributes it has beyond those of its kind. */
  extra?: number;
}

/** What the forge has added to the slots of one type of gear. It stays in the slot, whichever piece is worn. */
export interface Forged {
  /** Gems and refining stones, each with its count. */
  inlaidAt(place: number): Iterable<readonly [model: number, count: number]>;
  starAt(place: number): number;
}

/** A player's gear of one type, and what the forge has added to it. */
export interface Wardrobe {
  pieces: readonly Piece[];
  forged: Forged;
}

export const PlaceOf = ({ model }: Piece): number => Q_item.Get(model)?.q_kind ?? -1;

/** Adds the attributes that a piece has by itself. */
export function AddPiece(sum: Attributes, { model, level = 0, extra = 0 }: Piece): void {
  const gives = Q_item_simpact.Get(model);
  AddText(sum, gives?.q_attribute);
  if (extra) AddText(sum, gives?.q_extraAttributes, extra);
  if (level) AddText(sum, RiseOf(model, level)?.q_attribute);
}

export const AddInlaid = (sum: Attributes, model: number, count = 1): void =>
  AddText(sum, Q_item_simpact.Get(model)?.q_attribute, count);

/** The stars of the slots in which a piece is worn. */
export const StarsOf = (pieces: Iterable<Piece>, starAt: Forged['starAt']): Stars =>
  new Map([...pieces].map((piece) => [PlaceOf(piece), starAt(PlaceOf(piece))]));

/** Adds the bonus of ring and charm pairs: a share of what each piece's model gives. */
export function AddShares(sum: Attributes, pieces: Iterable<Piece>, stars: Stars): void {
  const gifts = PairGifts(stars);
  if (!gifts.size) return;
  const own: Attributes = new Map();
  for (const { model } of pieces) AddInlaid(own, model);
  // Even numbers, since a hit point is worth half a point of combat power.
  for (const [type, share] of gifts) Add(sum, type, 2 * Math.round(((own.get(type) ?? 0) * share) / 20_000));
}

export function AddSuits(sum: Attributes, type: number, pieces: readonly Piece[], starAt: Forged['starAt']): void {
  const stars = StarsOf(pieces, starAt);
  for (const gift of SuitGifts(stars, type)) AddText(sum, gift);
  AddShares(sum, pieces, stars);
}

function AddForged(sum: Attributes, piece: Piece, { inlaidAt }: Forged): void {
  AddPiece(sum, piece);
  for (const [model, count] of inlaidAt(PlaceOf(piece))) AddInlaid(sum, model, count);
}

/** Combat power of all worn gear of a type, with everything that the forge has added. */
export function GearPower(type: number, { pieces, forged }: Wardrobe): number {
  const sum: Attributes = new Map();
  for (const piece of pieces) AddForged(sum, piece, forged);
  AddSuits(sum, type, pieces, forged.starAt);
  return Math.round(PowerOf(sum));
}

/** Combat power of one piece by itself. With a wardrobe it includes what its slot and a pair add. */
export function PiecePower(piece: Piece, wardrobe?: Wardrobe): number {
  const sum: Attributes = new Map();
  if (wardrobe) {
    AddForged(sum, piece, wardrobe.forged);
    AddShares(sum, [piece], StarsOf(wardrobe.pieces, wardrobe.forged.starAt));
  } else AddPiece(sum, piece);
  return Math.round(PowerOf(sum));
}
