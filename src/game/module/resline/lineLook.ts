import { Q_resline, Q_resline_addition } from '#game/data/bean/growthLines';
import { Q_item } from '#game/data/bean/items';
import { Mgr } from '#game/main/mgr';
import type { LineLook, Strength } from '#game/module/player/ridePanelExt';
import { ItemTexts } from '#game/utils/itemTexts';
import { ParseUtil } from '#game/utils/parseUtil';
import { KeyOf, MaterialOf, RowOf, type Step, StepAfter } from './lineSteps';
import type { SubReslineMgr } from './subReslineMgr';

const [attack, defence, life] = [1, 2, 7];
const slots = ['鞍', '辔', '镫', '铃'];

function StrengthAt(type: number, step: Step): Strength | undefined {
  const row = Q_resline_addition.Get(KeyOf(type, step));
  if (!row) return undefined;
  const given = Object.fromEntries(ParseUtil.ReadAttributes(row.q_attribute).map(({ type, value }) => [type, value]));
  return {
    power: Math.round(ItemTexts.GetFightPowerByAttr(given)),
    values: [given[attack] ?? 0, given[defence] ?? 0, given[life] ?? 0],
  };
}

/** The skills that its layers bring, in their order. */
const SkillsOf = ({ type, info }: SubReslineMgr): LineLook['skills'] =>
  Q_resline.GetList()
    .filter(({ q_id, q_skill }) => q_skill > 0 && q_id!.startsWith(`${type}_`))
    .map(({ q_id, q_skill }) => ({
      skill: q_skill,
      level: info.euipSkillInfo.find(({ skillModelId }) => skillModelId === q_skill)?.skillLevel ?? 0,
      from: Number(q_id!.split('_')[1]),
    }));

/** What the line's page shows of it. */
export function LookOf(line: SubReslineMgr): LineLook {
  const { type, info, step, curShowLayer } = line;
  const row = RowOf(type, step)!;
  const material = MaterialOf(row, (model) => Mgr.backpack.GetItemNumber(model));
  const star = curShowLayer === step.layer ? step.star : 0;
  return {
    name: Mgr.resline.GetNameByType(type),
    lookName: Q_resline.Get(`${type}_${curShowLayer}`)!.q_name ?? '',
    layer: step.layer,
    star,
    shownLayer: curShowLayer,
    wornLayer: line.GetEquipModelId(),
    now: StrengthAt(type, { layer: curShowLayer, star })!,
    next: StrengthAt(type, { layer: curShowLayer + 1, star }),
    isHighest: !StepAfter(type, step),
    blessing: [info.exp, row.q_blessnum_limit],
    resetsIn: line.clearDate || (row.q_reset_time ? '祝福值会被清空' : '祝福值不会清空'),
    material: {
      name: Q_item.Get(row.q_up_item_id)?.q_name ?? '未知物品',
      need: row.q_up_item_num,
      held: Mgr.backpack.GetItemNumber(material),
    },
    pills: [info.attList[0] ?? 0, info.attList[1] ?? 0],
    skills: SkillsOf(line),
    worn: slots.map((name, i) => ({ name, item: info.equips[i]?.itemModelId || undefined })),
  };
}
