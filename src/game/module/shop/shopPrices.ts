import { EnumMoney } from '#game/data/attributeIds';
import { Q_shop_data } from '#game/data/bean/shops';

const whole = 10_000;

/** Where something lies, and what one purchase of it brings and costs. */
export interface ShelfPrice {
  offer: number;
  shop: number;
  money: number;
  price: number;
  num: number;
}

/** Rounded up: nobody pays with half a coin. */
export const Reduced = (price: number, paid: number): number => Math.ceil((price * paid) / whole);

/** Where what lacks is bought in passing: the shops that are there every day. */
const everyday = [1, 2];

let known: { list: Q_shop_data[]; byModel: Map<number, ShelfPrice[]> } | null = null;

/** All shelves on which it lies, of every shop. */
export function ShelvesWith(model: number): readonly ShelfPrice[] {
  const list = Q_shop_data.GetList();
  if (known?.list !== list) {
    const byModel = new Map<number, ShelfPrice[]>();
    for (const row of list) {
      const [{ mod, num = 1 }]: { mod: number; num?: number }[] = JSON.parse(row.q_goods_id!);
      const [[money, price]]: [number, number][] = JSON.parse(row.q_money_cost!);
      const shelf = { offer: row.q_id, shop: row.q_data_id, money, price: Reduced(price, row.q_discount_number), num };
      byModel.set(mod, [...(byModel.get(mod) ?? []), shelf]);
    }
    known = { list, byModel };
  }
  return known.byModel.get(model) ?? [];
}

/** What the shops ask in gold, of either kind, for so many of a thing; null where none of them has it. */
export function GoldFor(model: number, num: number): number | null {
  const prices = ShelvesWith(model)
    .filter(({ shop, money }) => everyday.includes(shop) && (money === EnumMoney.GOLD || money === EnumMoney.TIME_GOLD))
    .map((shelf) => Math.ceil((shelf.price * num) / shelf.num));
  return prices.length ? Math.min(...prices) : null;
}
