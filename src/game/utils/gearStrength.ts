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

/** What the forge has put into the places of somebody's gear of one type: it stays there, whichever piece is worn. */
export interface Forged {
  /** Gems and stones, each with its number. */
  inlaidAt(place: number): Iterable<readonly [model: number, count: number]>;
  starAt(place: number): number;
}

/** Somebody's gear of one type, and what his forge has put into it. */
export interface Wardrobe {
  pieces: readonly Piece[];
  forged: Forged;
}

export const PlaceOf = ({ model }: Piece): number => Q_item.Get(model)?.q_kind ?? -1;

/** What a piece gives by itself to who wears it. */
export function AddPiece(sum: Attributes, { model, level = 0, extra = 0 }: Piece): void {
  const gives = Q_item_simpact.Get(model);
  AddText(sum, gives?.q_attribute);
  if (extra) AddText(sum, gives?.q_extraAttributes, extra);
  if (level) AddText(sum, RiseOf(model, level)?.q_attribute);
}

export const AddInlaid = (sum: Attributes, model: number, count = 1): void =>
  AddText(sum, Q_item_simpact.Get(model)?.q_attribute, count);

/** The stars of the places where something is worn. */
export const StarsOf = (pieces: Iterable<Piece>, starAt: Forged['starAt']): Stars =>
  new Map([...pieces].map((piece) => [PlaceOf(piece), starAt(PlaceOf(piece))]));

/** What pairs of rings and charms add: a part of what each piece's model gives. */
export function AddShares(sum: Attributes, pieces: Iterable<Piece>, stars: Stars): void {
  const gifts = PairGifts(stars);
  if (!gifts.size) return;
  const own: Attributes = new Map();
  for (const { model } of pieces) AddInlaid(own, model);
  // Even numbers, since a point of life is worth half a point of power.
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

/** What all worn gear of a type is worth, with everything that the forge has done to it. */
export function GearPower(type: number, { pieces, forged }: Wardrobe): number {
  const sum: Attributes = new Map();
  for (const piece of pieces) AddForged(sum, piece, forged);
  AddSuits(sum, type, pieces, forged.starAt);
  return Math.round(PowerOf(sum));
}

/** What one piece is worth by itself; where it is worn, with what is in its place, and what a pair adds to it. */
export function PiecePower(piece: Piece, wardrobe?: Wardrobe): number {
  const sum: Attributes = new Map();
  if (wardrobe) {
    AddForged(sum, piece, wardrobe.forged);
    AddShares(sum, [piece], StarsOf(wardrobe.pieces, wardrobe.forged.starAt));
  } else AddPiece(sum, piece);
  return Math.round(PowerOf(sum));
}
