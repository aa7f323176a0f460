import { type Q_item, Q_item_simpact } from '#game/data/bean/items';
import { Mgr } from '#game/main/mgr';
import { SuitMakeUtil } from '#game/module/refining/suitMakeUtil';
import { CountAt, SuitBonus, suitGrades, suitPlaces } from '#game/module/refining/suitRules';
import { DuanzaoUtil } from '#game/utils/duanzaoUtil';
import { Sockets } from '#game/utils/forgeRules';
import { type AttributeLine, ItemTexts } from '#game/utils/itemTexts';
import { ParseUtil } from '#game/utils/parseUtil';

const kinds = { life: 1, attack: 2, defence: 3 };

/** What is put into a worn piece: by socket (life, attack, defence) a gem; for each stone what it adds. */
export interface GearExtra {
  gem: readonly (Q_item | undefined)[];
  refine: readonly (readonly [amount: number, used: number, most: number])[];
}

/** From which level of strengthening the socket of each kind is open. */
export function SocketLevels(): number[] {
  const levels: number[] = [];
  for (const { type, preLevel } of Sockets()) levels[type - 1] = preLevel;
  return levels;
}

export function ExtraOf({ q_id, q_type, q_kind }: Q_item): GearExtra {
  const gems = Mgr.gem.GetInlayStonesExt(q_type, q_kind);
  const stones = DuanzaoUtil.GetRefineStoneHash(q_id);
  return {
    gem: Object.values(kinds).map((socket) => gems.find(({ stoneC }) => stoneC.q_location === socket)?.stoneC),
    refine: [kinds.attack, kinds.defence, kinds.life].map((kind) => {
      const { item, usedNum = 0, maxNum = 0 } = stones.Get(kind) ?? {};
      const [each] = ParseUtil.ReadAttributes(Q_item_simpact.Get(item?.q_id ?? 0)?.q_attribute);
      return [(each?.value ?? 0) * usedNum, usedNum, maxNum] as const;
    }),
  };
}

/** The suit that a worn piece belongs to, and what all who have come as far give together. */
export function SuitOf({ q_type, q_kind }: Q_item): { name: string; lines: AttributeLine[] } | null {
  const star = Mgr.equipRefine.GetSuitByLocation(q_type, q_kind);
  if (!star) return null;
  const count = CountAt(SuitMakeUtil.StarsOf(q_type), star);
  const grade = suitGrades.findLast((pieces) => pieces <= count) ?? 0;
  const gifts = ParseUtil.ReadAttributes(SuitBonus(star, grade, q_type)?.q_attribute);
  return {
    name: `${SuitBonus(star, suitPlaces.length, q_type)?.q_name} ${count}/${suitPlaces.length}`,
    lines: gifts.map(({ type, value }) => [
      ItemTexts.GetStrByAttrType(type),
      String(ItemTexts.GetValueByAttrType(type, value)),
    ]),
  };
}
