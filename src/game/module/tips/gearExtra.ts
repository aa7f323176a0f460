import { Q_item, Q_item_simpact } from '#game/data/bean/items';
import { RefineStoneLimit, RefineStoneOf, Sockets, StoneAttributeEnum } from '#game/utils/forgeRules';
import { StarsOf, type Wardrobe } from '#game/utils/gearPower';
import { type AttributeLine, ItemTexts } from '#game/utils/itemTexts';
import { ParseUtil } from '#game/utils/parseUtil';
import {
  AllPairShares,
  CountSlotsAtStar,
  type Stars,
  SuitBonus,
  suitPieceCounts,
  suitSlots,
} from '#game/utils/suitRules';

const { HP, ATTACK, DEFENSE } = StoneAttributeEnum;

/** What is put into a worn piece: by socket (life, attack, defence) a gem; for each stone what it adds. */
export interface GearExtra {
  gem: readonly (Q_item | undefined)[];
  refine: readonly (readonly [amount: number, used: number, most: number])[];
  /** The suit that it belongs to, and what all who have come as far give together. */
  suit: { name: string; lines: AttributeLine[] } | null;
  /** By attribute, which part of what the piece gives itself its pair adds to it. */
  shares: ReadonlyMap<number, number>;
}

/** From which level of strengthening the socket of each kind is open. */
export function SocketLevels(): number[] {
  const levels: number[] = [];
  for (const { type, preLevel } of Sockets()) levels[type - 1] = preLevel;
  return levels;
}

export function ExtraOf({ q_type, q_kind, q_rank }: Q_item, { pieces, forged }: Wardrobe): GearExtra {
  const inlaid = new Map(forged.inlaysAt(q_kind));
  const gems = [...inlaid.keys()].map((model) => Q_item.Get(model));
  const refiners = [ATTACK, DEFENSE, HP].map((kind) => [kind, RefineStoneOf(kind)?.q_id ?? 0] as const);
  const stars = StarsOf(pieces, forged.starAt);
  return {
    gem: [HP, ATTACK, DEFENSE].map((socket) =>
      gems.find((gem) => gem?.q_location === socket && !refiners.some(([, stone]) => stone === gem.q_id)),
    ),
    refine: refiners.map(([kind, stone]) => {
      const used = inlaid.get(stone) ?? 0;
      const [each] = ParseUtil.ReadAttributes(Q_item_simpact.Get(stone)?.q_attribute);
      return [(each?.value ?? 0) * used, used, RefineStoneLimit(q_rank, kind)] as const;
    }),
    suit: SuitOf(q_type, forged.starAt(q_kind), stars),
    shares: AllPairShares(stars),
  };
}

function SuitOf(type: number, star: number, stars: Stars): GearExtra['suit'] {
  if (!star) return null;
  const count = CountSlotsAtStar(stars, star);
  const grade = suitPieceCounts.findLast((pieces) => pieces <= count) ?? 0;
  const gifts = ParseUtil.ReadAttributes(SuitBonus(star, grade, type)?.q_attribute);
  return {
    name: `${SuitBonus(star, suitSlots.length, type)?.q_name} ${count}/${suitSlots.length}`,
    lines: gifts.map(({ type, value }) => [
      ItemTexts.GetStrByAttrType(type),
      String(ItemTexts.GetValueByAttrType(type, value)),
    ]),
  };
}
