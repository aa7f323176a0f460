import type { Long } from '../../src/engine/net/long.ts';
import { ResRoundGoodsDisappearMessage, ResRoundGoodsMessage } from '../../src/game/module/map/mapMessages.ts';
import { DropGoodsInfo } from '../../src/game/module/map/mapRecords.ts';
import type { Amount } from './goods.ts';
import { newId } from './ids.ts';
import type { MapLine } from './mapLine.ts';
import { isOpenAt, type Point } from './maps.ts';
import type { Player } from './player.ts';

/** The client counts the same twenty seconds. */
const ownedFor = 20_000;
const liesFor = 60_000;
const apart = 45;
const goldenAngle = 2.4;

export interface Find extends Point {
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

  get infos(): DropGoodsInfo[] {
    return [...this.finds.values()].map(infoOf);
  }

  find(id: Long): Find | undefined {
    return this.finds.get(id.ToNumber());
  }

  /** What somebody has won. */
  of({ id }: Player): Long[] {
    return [...this.finds.values()].filter(({ owner }) => owner.Equal(id)).map((find) => find.id);
  }

  /** Scattered around a place, and for a while somebody's alone. */
  drop(amounts: readonly Amount[], at: Point, { id: owner }: Pick<Player, 'id'>): void {
    const { line, finds } = this;
    amounts.forEach((amount, i) => {
      const [angle, away] = [i * goldenAngle, apart * Math.sqrt(i + 1)];
      const place = { x: Math.round(at.x + away * Math.cos(angle)), y: Math.round(at.y + away * Math.sin(angle)) };
      const find = { id: newId(), amount, owner, since: line.world.date, ...(isOpenAt(line.grid, place) ? place : at) };
      finds.set(find.id.ToNumber(), find);
      line.send(new ResRoundGoodsMessage({ goods: infoOf(find) }));
    });
  }

  isFor({ owner, since }: Find, player: Player): boolean {
    return owner.Equal(player.id) || this.line.world.date - since > ownedFor;
  }

  clear({ id }: Find): void {
    this.finds.delete(id.ToNumber());
    this.line.send(new ResRoundGoodsDisappearMessage({ goodsIds: [id] }));
  }

  age(date: number): void {
    for (const find of this.finds.values()) if (find.since + liesFor <= date) this.clear(find);
  }
}

const infoOf = ({ id, amount, owner, since, x, y }: Find) =>
  new DropGoodsInfo({
    dropGoodsId: id,
    itemModelId: amount.model,
    num: amount.num,
    ownerId: owner,
    dropTime: Math.floor(since / 1000),
    x,
    y,
  });
