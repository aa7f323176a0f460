import { Q_resline_addition } from '#game/data/bean/growthLines';
import { Q_item_simpact } from '#game/data/bean/items';
import { ParseUtil } from '#game/utils/parseUtil';
import { type LineStep, LineStepKey } from './lineSteps';

/** The potential pill and the transformation pill, each with the maximum that can be used. */
export type PillTable = readonly (readonly [id: number, most: number])[];
export type PillCounts = readonly number[];
export type AttributeValues = ReadonlyMap<number, number>;

const noAttributes: AttributeValues = new Map();
const parsedAttributes = new Map<string, AttributeValues>();

/** Returns the attributes in a table's text. Each text is parsed only once. */
function ParseAttributes(key: string, text: string | null | undefined): AttributeValues {
  let attributes = parsedAttributes.get(key);
  if (!attributes) {
    attributes = new Map(ParseUtil.ReadAttributes(text).map(({ type, value }) => [type, value]));
    parsedAttributes.set(key, attributes);
  }
  return attributes;
}

const AttributesOfPill = (id: number): AttributeValues =>
  id ? ParseAttributes(`pill ${id}`, Q_item_simpact.Get(id)?.q_attribute) : noAttributes;
const AttributesOfStep = (key: string): AttributeValues | undefined => {
  const row = Q_resline_addition.Get(key);
  return row && ParseAttributes(key, row.q_attribute);
};

/** Returns what a number of pills adds to one attribute. */
export const PillBonus = (id: number, count: number, attribute: number): number =>
  (AttributesOfPill(id).get(attribute) ?? 0) * count;

/**
 * Returns all attributes that a growth line gives at a step. Each transformation pill also adds 1 % of what the step
 * itself gives.
 */
export function AttributesOfLine(
  type: number,
  step: LineStep,
  pills: PillTable,
  counts: PillCounts,
): Map<number, number> {
  const stepAttributes = AttributesOfStep(LineStepKey(type, step));
  const row =
    stepAttributes ??
    (step.layer ? AttributesOfStep(LineStepKey(type, { layer: step.layer + 1, star: 0 })) : undefined) ??
    noAttributes;
  const [[potential], [change]] = pills;
  const [potentialCount = 0, changeCount = 0] = counts;
  const ValueWithPills = (attribute: number, value: number) =>
    value +
    PillBonus(potential, potentialCount, attribute) +
    PillBonus(change, changeCount, attribute) +
    ((stepAttributes?.get(attribute) ?? 0) * changeCount) / 100;
  return new Map([...row].map(([attribute, value]) => [attribute, Math.floor(ValueWithPills(attribute, value))]));
}
