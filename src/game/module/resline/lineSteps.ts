import { Q_resline_up } from '#game/data/bean/growthLines';

/** Where a growth line stands: stars fill a layer, then the next one begins. */
export interface Step {
  layer: number;
  star: number;
}

export const KeyOf = (type: number, { layer, star }: Step): string => `${type}_${layer}_${star}`;
export const RowOf = (type: number, step: Step): Q_resline_up | undefined => Q_resline_up.Get(KeyOf(type, step));

/** None at the top of the line. */
export const StepAfter = (type: number, { layer, star }: Step): Step | undefined =>
  [
    { layer, star: star + 1 },
    { layer: layer + 1, star: 0 },
  ].find((step) => RowOf(type, step));

/** What a try takes: the first substitute of which there is enough, else the material itself. */
export function MaterialOf(row: Q_resline_up, CountOf: (model: number) => number): number {
  const substitutes: number[] = JSON.parse(row.q_replace_item || '[]');
  return substitutes.find((model) => CountOf(model) >= row.q_up_item_num) ?? row.q_up_item_id;
}
