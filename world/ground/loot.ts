import type { Long } from '../../src/engine/net/long.ts';
import { ResRoundGoodsDisappearMessage, ResRoundGoodsMessage } from '../../src/game/module/map/mapMessages.ts';
import { DropGoodsInfo } from '../../src/game/module/map/mapRecords.ts';
import type { Amount } from './goods.ts';
import { newId } from './ids.ts';
import type { MapLine } from './mapLine.ts';
import { isOpenAt, type Point } from './maps.ts';
import type { Player } from './player.ts';
import type { Lying } from './sight.ts';

/** The client counts twenty seconds from the whole one in which it was dropped, and asks for it only once. */
const ownedFor = 19_000;
const liesFor = 60_000;
const apart = 45;
const goldenAngle = 2.4;

export interface Find extends Point, Lying {
  id: Long;
  amount: Amount;
  owner: Long;
  /** In milliseconds since 1970. */
  since: number;
}

/** What lies on a map's ground. */
export class Loot {
  private readonly finds = new Map<number, Find>();

  constructor(private readonly line: MapLine) {}

  find(id: Long): Find | undefined {
    return this.finds.get(id.ToNumber());
  }

  /** What somebody has won. */
  of({ id }: Pick<Player, 'id'>): Long[] {
    return [...this.finds.values()].filter(({ owner }) => owner.Equal(id)).map((find) => find.id);
  }

  /** Scattered around a place, and for a while somebody's alone. */
  drop(amounts: readonly Amount[], at: Point, { id: owner }: Pick<Player, 'id'>): void {
    const { line, finds } = this;
    amounts.forEach((amount, i) => {
      const [angle, away] = [i * goldenAngle, apart * Math.sqrt(i + 1)];
      const place = { x: Math.round(at.x + away * Math.cos(angle)), y: Math.round(at.y + away * Math.sin(angle)) };
      const known = { id: newId(), amount, owner, since: line.world.date };
      const { x, y } = isOpenAt(line.grid, place) ? place : at;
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
      finds.set(find.id.ToNumber(), find);
      line.sight.reveal(find, new ResRoundGoodsMessage({ goods: info }));
    });
  }

  isFor({ owner, since }: Find, player: Player): boolean {
    return owner.IsZero() || owner.Equal(player.id) || this.line.world.date - since > ownedFor;
  }

  clear(find: Find): void {
    const { id } = find;
    this.finds.delete(id.ToNumber());
    this.line.sight.hide(find, new ResRoundGoodsDisappearMessage({ goodsIds: [id] }));
  }

  age(date: number): void {
    for (const find of this.finds.values()) if (find.since + liesFor <= date) this.clear(find);
  }
}
