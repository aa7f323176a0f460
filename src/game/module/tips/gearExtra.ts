import { Q_item, Q_item_simpact } from '#game/data/bean/items';
import { GetSockets, RefineStoneLimit, RefineStoneOf, StoneAttributeEnum } from '#game/utils/forgeRules';
import { StarsOf, type WornGear } from '#game/utils/gearPower';
import { type AttributeLine, ItemTexts } from '#game/utils/itemTexts';
import { ParseUtil } from '#game/utils/parseUtil';
import {
  AllPairShares,
  CountSlotsAtStar,
  type StarsBySlot,
  SuitBonus,
  SuitRow,
  suitSlots,
} from '#game/utils/suitRules';

const { HP, ATTACK, DEFENSE } = StoneAttributeEnum;

/**
 * What the forge has added to a worn piece: the gem in each socket (HP, attack, defence), and the refining stones used.
 */
export interface ForgeDetails {
  gem: readonly (Q_item | undefined)[];
  /** For each attribute, what the refining stones add, how many are used, and the maximum. */
  refine: readonly (readonly [amount: number, used: number, most: number])[];
  /** The suit of the piece, and the attributes of all pieces that have reached its star. */
  suit: { name: string; lines: AttributeLine[] } | null;
  /** For each attribute, the share that a pair of rings or charms adds, in units of 0.01 %. */
  pairBonuses: ReadonlyMap<number, number>;
}

/** Returns the strengthening level at which each socket opens. */
export function SocketLevels(): number[] {
  const levels: number[] = [];
  for (const { type, preLevel } of GetSockets()) levels[type - 1] = preLevel;
  return levels;
}

export function ForgeDetailsOf({ q_type, q_kind, q_rank }: Q_item, { pieces, forged }: WornGear): ForgeDetails {
  const inlaid = new Map(forged.inlaysInSlot(q_kind));
  const gems = [...inlaid.keys()].map((model) => Q_item.Get(model));
  const refineStones = [ATTACK, DEFENSE, HP].map((kind) => [kind, RefineStoneOf(kind)?.q_id ?? 0] as const);
  const stars = StarsOf(pieces, forged.starOfSlot);
  return {
    gem: [HP, ATTACK, DEFENSE].map((socket) =>
      gems.find((gem) => gem?.q_location === socket && !refineStones.some(([, stone]) => stone === gem.q_id)),
    ),
    refine: refineStones.map(([kind, stone]) => {
      const used = inlaid.get(stone) ?? 0;
      const lastAttribute = ParseUtil.ReadAttributes(Q_item_simpact.Get(stone)?.q_attribute).at(-1);
      return [(lastAttribute?.value ?? 0) * used, used, RefineStoneLimit(q_rank, kind)] as const;
    }),
    suit: SuitDetailsOf(q_type, forged.starOfSlot(q_kind), stars),
    pairBonuses: AllPairShares(stars),
  };
}

function SuitDetailsOf(type: number, star: number, stars: StarsBySlot): ForgeDetails['suit'] {
  if (!star) return null;
  const count = CountSlotsAtStar(stars, star);
  const attributes = ParseUtil.ReadAttributes(SuitBonus(star, count, type)?.q_attribute);
  return {
    name: `${SuitRow(star, type)?.q_name ?? ''} ${count}/${suitSlots.length}`,
    lines: attributes.map(({ type, value }) => [
      ItemTexts.GetStrByAttrType(type),
      String(ItemTexts.GetValueByAttrType(type, value)),
    ]),
  };
}
