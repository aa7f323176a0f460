import type { HashMap } from '#engine/common/hashMap';
import { Tell } from '#game/base/scene/tell';
import { type Q_item, Q_item_simpact } from '#game/data/bean/items';
import { GlobalParse } from '#game/data/globalParse';
import { Mgr } from '#game/main/mgr';
import { DuanzaoUtil } from '#game/utils/duanzaoUtil';
import { ParseUtil } from '#game/utils/parseUtil';

const socketsRow = 1004;
const kinds = { life: 1, attack: 2, defence: 3 };

interface Stone {
  item?: Q_item;
  usedNum: number;
  maxNum: number;
}

/** What is put into a worn piece: by socket (life, attack, defence) a gem; for each stone what it adds. */
export interface GearExtra {
  gem: readonly (Q_item | undefined)[];
  refine: readonly (readonly [amount: number, used: number, most: number])[];
}

/** From which level of strengthening each socket is open. */
export function SocketLevels(): number[] {
  const levels: number[] = [];
  for (const [level, socket] of JSON.parse(GlobalParse.GetString(socketsRow) ?? '[]') as [number, number][])
    levels[socket - 1] = level;
  return levels;
}

export function ExtraOf({ q_id, q_kind }: Q_item): GearExtra {
  const gems = (Tell(Mgr.gem, 'GetInlayStones', q_kind) as { stoneC: Q_item }[] | undefined) ?? [];
  const stones = Tell(DuanzaoUtil, 'GetRefineStoneHash', q_id) as HashMap<Stone> | undefined;
  return {
    gem: Object.values(kinds).map((socket) => gems.find(({ stoneC }) => stoneC.q_location === socket)?.stoneC),
    refine: [kinds.attack, kinds.defence, kinds.life].map((kind) => {
      const { item, usedNum = 0, maxNum = 0 } = stones?.Get(kind) ?? {};
      const [each] = ParseUtil.ReadAttributes(Q_item_simpact.Get(item?.q_id ?? 0)?.q_attribute);
      return [(each?.value ?? 0) * usedNum, usedNum, maxNum] as const;
    }),
  };
}
