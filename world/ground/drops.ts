import type { Long } from '../../src/engine/net/long.ts';
import { ResRoundGoodsDisappearMessage, ResRoundGoodsMessage } from '../../src/game/module/map/mapMessages.ts';
import { DropGoodsInfo } from '../../src/game/module/map/mapRecords.ts';
import type { Amount } from './goods.ts';
import { newId } from './ids.ts';
import type { MapLine } from './mapLine.ts';
import { isOpenPoint, type Point } from './maps.ts';
import type { Player } from './player.ts';
import type { StaticThing } from './sight.ts';

/** How long only the owner can take it. The client counts 20 s from the full second, and asks only once. */
const ownerOnlyMs = 19_000;
const maxDropAgeMs = 60_000;
const spacingPx = 45;
const goldenAngle = 2.4;

export interface Drop extends Point, StaticThing {
  id: Long;
  amount: Amount;
  ownerId: Long;
  /** In milliseconds since 1970. */
  droppedAt: number;
}

/** What lies on a map's ground. */
export class Drops {
  private readonly drops = new Map<number, Drop>();

  constructor(private readonly line: MapLine) {}

  findDrop(id: Long): Drop | undefined {
    return this.drops.get(id.ToNumber());
  }

  /** Returns the ids of the drops that belong to a player. */
  dropIdsOf({ id }: Pick<Player, 'id'>): Long[] {
    return [...this.drops.values()].filter(({ ownerId }) => ownerId.Equal(id)).map((drop) => drop.id);
  }

  /** Scatters items around a point. At first only the owner can take them. */
  dropGoods(amounts: readonly Amount[], center: Point, { id: ownerId }: Pick<Player, 'id'>): void {
    const { line, drops } = this;
    amounts.forEach((amount, i) => {
      const [angle, distancePx] = [i * goldenAngle, spacingPx * Math.sqrt(i + 1)];
      const place = {
        x: Math.round(center.x + distancePx * Math.cos(angle)),
        y: Math.round(center.y + distancePx * Math.sin(angle)),
      };
      const common = { id: newId(), amount, ownerId, droppedAt: line.world.date };
      const { x, y } = isOpenPoint(line.grid, place) ? place : center;
      const info = new DropGoodsInfo({
        dropGoodsId: common.id,
        itemModelId: amount.model,
        num: amount.num,
        ownerId,
        dropTime: Math.floor(common.droppedAt / 1000),
        x,
        y,
      });
      const drop = { ...common, x, y, info };
      drops.set(drop.id.ToNumber(), drop);
      line.sight.addThing(drop, new ResRoundGoodsMessage({ goods: info }));
    });
  }

  canPickUp({ ownerId, droppedAt }: Drop, player: Player): boolean {
    return ownerId.IsZero() || ownerId.Equal(player.id) || this.line.world.date - droppedAt > ownerOnlyMs;
  }

  removeDrop(drop: Drop): void {
    const { id } = drop;
    this.drops.delete(id.ToNumber());
    this.line.sight.removeThing(drop, new ResRoundGoodsDisappearMessage({ goodsIds: [id] }));
  }

  removeOldDrops(date: number): void {
    for (const drop of this.drops.values()) if (drop.droppedAt + maxDropAgeMs <= date) this.removeDrop(drop);
  }
}
