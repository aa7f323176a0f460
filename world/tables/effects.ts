import { Q_item_simpact } from '../../src/game/data/bean/items.ts';
import { mapList } from '../content/places.ts';
import { attributeText, toJson } from './cells.ts';
import { arrivalCell } from './ground.ts';
import { type ItemName, item, itemName } from './items.ts';
import { type Row, rows } from './rows.ts';
import { buffIds } from './skillIds.ts';

/** Raises an attribute by ten-thousandths of the role's basic value. */
const attributeRatioText = (id: number, value: number) => `{0:{${id}:${value}}}`;

/** Attributes for each feather that tempers the light wings. */
export const featherAttributes = { life: { life: 28 }, attack: { attack: 3 }, defence: { defence: 2 } };

const effects: Partial<Record<ItemName, Row<typeof Q_item_simpact>>> = {
  expElixir: { q_buff: buffIds.insight },
  attackElixir: { q_buff: buffIds.strength },
  defenceElixir: { q_buff: buffIds.toughness },
  homeScroll: {
    q_transfer: 1,
    q_transfer_map: mapList.village.id,
    q_transfer_position: toJson([arrivalCell('village')]),
  },
  wanderScroll: { q_transfer: 2 },
  lifeRefiner: { q_attribute: attributeText({ life: 40 }) },
  attackRefiner: { q_attribute: attributeText({ attack: 3 }) },
  defenceRefiner: { q_attribute: attributeText({ defence: 3 }) },
  lifeFeather: { q_attribute: attributeText(featherAttributes.life) },
  attackFeather: { q_attribute: attributeText(featherAttributes.attack) },
  defenceFeather: { q_attribute: attributeText(featherAttributes.defence) },
  lifePill: { q_attribute: attributeText({ life: 200 }) },
  attackPill: { q_attribute: attributeText({ attack: 20 }) },
  defencePill: { q_attribute: attributeText({ defence: 16 }) },
  lifePill2: { q_attributeRatios: attributeRatioText(7, 100) },
  attackPill2: { q_attributeRatios: attributeRatioText(1, 100) },
  defencePill2: { q_attributeRatios: attributeRatioText(2, 100) },
};

export const itemEffects = rows(
  Q_item_simpact,
  (Object.keys(effects) as ItemName[]).map((name) => ({ q_id: item[name], q_name: itemName(name), ...effects[name] })),
);
