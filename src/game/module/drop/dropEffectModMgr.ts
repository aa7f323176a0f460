import { Fq } from '#engine/tool/fq';
import { ToolBase } from '#engine/tool/toolBase';
import { UIRes } from '#engine/ui/base/uiRes';
import { TimerUtil } from '#engine/utils/timerUtil';
import { call, progress, sequence } from '#platform/action';
import type { Node } from '#platform/node';
import { Sprite } from '#platform/sprite';

const minFlightSeconds = 0.9;
/** Minimum distance in pixels at which a coin lands beside the target. */
const minDistancePx = 30;

const { RamdonRangeFloat: RandomBetween } = ToolBase;

function Bezier(t: number, a: number, b: number, end: number): number {
  const s = 1 - t;
  return 3 * s * s * t * a + 3 * s * t * t * b + t ** 3 * end;
}

/** A coin. It is freed when its target leaves the map, since objects of the map are used again. */
class Coin extends Sprite {
  constructor(private readonly _freeCoins: Coin[]) {
    super();
  }

  override onExit(): void {
    this.removeFromParent();
    this._freeCoins.push(this);
  }
}

/** Shows gold coins that fly out of a target that is hit. They are an effect only. */
export class DropGoodsModMgr {
  static readonly GOLDURL = 'public/image/yuanbao.png';
  readonly _gold_type = 1;
  private readonly _freeCoins: Coin[] = [];

  ShowGold(target: Node, count: number): void {
    this.Show(target, this._gold_type, count);
  }

  Show(target: Node, _type: number, count: number): void {
    if (count < 1) Fq.Error(`no coins: ${count}`);
    for (let i = 0; i < count; i++)
      TimerUtil.SetTimeout(this, () => this._ShowDropEffect(target), 200 + RandomBetween(0, 200));
  }

  private _ShowDropEffect(target: Node): void {
    if (!target.running) return;
    const coin = this._freeCoins.pop() ?? new Coin(this._freeCoins);
    // A free coin may be older than its picture, which loads after the first map.
    coin.frame = UIRes.GetResByUrl(DropGoodsModMgr.GOLDURL);
    const flightSeconds = Math.max(minFlightSeconds, RandomBetween(0, 1.5));
    const startX = RandomBetween(-50, 50);
    const randomX = RandomBetween(-150, 150);
    const endX = Math.abs(randomX) < minDistancePx ? (randomX > 0 ? minDistancePx : -minDistancePx) : randomX;
    const height = 300 + RandomBetween(0, 50);
    const slope = Math.cos((RandomBetween(10, 60) * Math.PI) / 180);
    const [x1, x2] = [startX + (endX - startX) / 4, startX + (endX - startX) / 2];
    coin.setPosition(0, 0);
    target.addChild(coin);
    const MoveCoin = (share: number) => {
      const t = share ** (0.3 * flightSeconds);
      coin.setPosition(Bezier(t, x1, x2, endX), Bezier(t, height + slope * x1, height + slope * x2, -40));
      coin.scale = 0.5 + 0.7 * Math.min(1, 2 * share);
    };
    coin.runAction(
      sequence(
        progress(flightSeconds, MoveCoin),
        call(() => this.OnShowDamageEnd(coin)),
      ),
    );
  }

  OnShowDamageEnd(coin: Sprite): void {
    coin.removeFromParent();
  }
}
