import type { Long } from '../../src/engine/net/long.ts';
import { ResRoundGoodsDisappearMessage, ResRoundGoodsMessage } from '../../src/game/module/map/mapMessages.ts';
import { DropGoodsInfo } from '../../src/game/module/map/mapRecords.ts';
import type { Amount } from './goods.ts';
import { newId } from './ids.ts';
import type { MapLine } from './mapLine.ts';
import { isOpenAt, type Point } from './maps.ts';
import type { Player } from './player.ts';
import type { StaticThing } from './sight.ts';

/** How long only the owner can take it. The client counts 20 s from the full second, and asks only once. */
const ownedMs = 19_000;
const liesMs = 60_000;
const spacingPx = 45;
const goldenAngle = 2.4;

export interface Drop extends Point, StaticThing {
  id: Long;
  amount: Amount;
  owner: Long;
  /** In milliseconds since 1970. */
  since: number;
}

/** What lies on a map's ground. */
export class Loot {
  private readonly drops = new Map<number, Drop>();

  constructor(private readonly line: MapLine) {}

  find(id: Long): Drop | undefined {
    return this.drops.get(id.ToNumber());
  }

  /** The ids of what belongs to a player. */
  idsOf({ id }: Pick<Player, 'id'>): Long[] {
    return [...this.drops.values()].filter(({ owner }) => owner.Equal(id)).map((find) => find.id);
  }

  /** Scatters items around a point. At first only the owner can take them. */
  drop(amounts: readonly Amount[], center: Point, { id: owner }: Pick<Player, 'id'>): void {
    const { line, drops } = this;
    amounts.forEach((amount, i) => {
      const [angle, away] = [i * goldenAngle, spacingPx * Math.sqrt(i + 1)];
      const place = {
        x: Math.round(center.x + away * Math.cos(angle)),
        y: Math.round(center.y + away * Math.sin(angle)),
      };
      const known = { id: newId(), amount, owner, since: line.world.date };
      const { x, y } = isOpenAt(line.grid, place) ? place : center;
      const info = new DropGoodsInfo({
        dropGoodsId: known.id,
        itemModelId: amount.model,
        num: amount.num,
        ownerId: owner,
        dropTime: Math.floor(known.since / 1000),
        x,
        y,
      });
      const find = { ...known, x, y, info };
      drops.set(find.id.ToNumber(), find);
      line.sight.reveal(find, new ResRoundGoodsMessage({ goods: info }));
    });
  }

  isFor({ owner, since }: Drop, player: Player): boolean {
    return owner.IsZero() || owner.Equal(player.id) || this.line.world.date - since > ownedMs;
  }

  clear(find: Drop): void {
    const { id } = find;
    this.drops.delete(id.ToNumber());
    this.line.sight.hide(find, new ResRoundGoodsDisappearMessage({ goodsIds: [id] }));
  }

  removeOld(date: number): void {
    for (const find of this.drops.values()) if (find.since + liesMs <= date) this.clear(find);
  }
}
