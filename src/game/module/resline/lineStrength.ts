import { Q_resline_addition } from '#game/data/bean/growthLines';
import { Q_item_simpact } from '#game/data/bean/items';
import { ParseUtil } from '#game/utils/parseUtil';
import { KeyOf, type Step } from './lineSteps';

/** [[potential pill, most], [transformation pill, most]] */
export type PillTable = readonly (readonly [id: number, most: number])[];
export type PillCounts = readonly number[];
export type Attributes = ReadonlyMap<number, number>;

const none: Attributes = new Map();
const read = new Map<string, Attributes>();

/** A table's text is read once. */
function Read(key: string, text: string | null | undefined): Attributes {
  let found = read.get(key);
  if (!found) {
    found = new Map(ParseUtil.ReadAttributes(text).map(({ type, value }) => [type, value]));
    read.set(key, found);
  }
  return found;
}

const PillGives = (id: number): Attributes => (id ? Read(`pill ${id}`, Q_item_simpact.Get(id)?.q_attribute) : none);
const StepGives = (key: string): Attributes | undefined => {
  const row = Q_resline_addition.Get(key);
  return row && Read(key, row.q_attribute);
};

/** What so many of a pill add to one attribute. */
export const PillsGive = (id: number, count: number, attribute: number): number =>
  (PillGives(id).get(attribute) ?? 0) * count;

/** All that a line gives at a step. Each transformation pill also adds a hundredth of what the step itself gives. */
export function LineGives(type: number, step: Step, pills: PillTable, counts: PillCounts): Map<number, number> {
  const own = StepGives(KeyOf(type, step));
  const row = own ?? (step.layer ? StepGives(KeyOf(type, { layer: step.layer + 1, star: 0 })) : undefined) ?? none;
  const [[potential], [change]] = pills;
  const [potentials = 0, changes = 0] = counts;
  const WithPills = (attribute: number, value: number) =>
    value +
    PillsGive(potential, potentials, attribute) +
    PillsGive(change, changes, attribute) +
    ((own?.get(attribute) ?? 0) * changes) / 100;
  return new Map([...row].map(([attribute, value]) => [attribute, Math.floor(WithPills(attribute, value))]));
}
