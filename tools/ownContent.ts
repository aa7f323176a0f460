import { Q_item } from '../src/game/data/bean/items.ts';
import { Q_map } from '../src/game/data/bean/maps.ts';
import { Q_monster } from '../src/game/data/bean/monsters.ts';
import { Q_npc } from '../src/game/data/bean/npcs.ts';
import { Q_mission_base } from '../src/game/data/bean/tasks.ts';
import { Q_zone } from '../src/game/data/bean/zones.ts';
import { content } from '../world/tables/all.ts';

/**
 * Checks that the client names no item, monster, NPC, map, dungeon or quest that only the bundled world has, neither by
 * its id nor by its name, and no figure by its number: on other servers these are something else, or missing. The
 * client gets them from messages and tables, or through `src/game/data/extras.ts`. Figures that only decorate a window
 * have names, see `src/game/data/windowFigures.ts`.
 *
 * The ids and names that every server has are listed here. An entry that the client doesn't need is reported.
 */

const sharedIds = [
  // Items: the stone that strengthens gear, the exchange token, the colours of the light wings, and a sample of gear
  ...[500_101, 509_011, 510_101, 510_103, 520_001],
  // Dungeons of quests, the villains' valley, and the bounty bosses
  ...[10_001, 10_002, 10_013, 16_001, 50_001, 50_002, 12_001, 12_002, 12_003],
  // The city war
  ...[12_004, 12_005, 12_006, 18_006, 18_007, 18_008, 18_010, 18_011, 18_012],
  // Items that add offline time, the siege's chest, and maps and dungeons of the sword casting, guilds and teams
  ...[116, 102, 1021, 1002, 1003, 7001, 9001],
  // The quest of the tower, and the two rage skills, which have the numbers of quests
  ...[10_089, 10_041, 10_042],
  // Figures of the disguises of the first seven days
  ...[1116, 1126, 1129],
];
const sharedNames = [
  ...['青龙城', '白虎城', '玄武城', '守卫京城', '恶人谷', '掌门宝箱'],
  ...['充值元宝', '改名卡', '鸿运龙卡', '宝骑直升丹', '墨云遮天', '幻彩戒子', '剑起微澜'],
];

/** Shorter ids are too often the same as other numbers. So are the ids of quests. */
const minIdLength = 5;
/** From this length on, ids are found where a number is compared, looked up, or the value of a constant for ids. */
const minNamedIdLength = 3;
const idConstant = /(npc|monster|boss|map|item|quest|task|zone|dungeon)(model)?(id)?s?$/i;
/** Smaller numbers are jobs, ranks, or factors of a figure's number. */
const minFigureNumber = 1001;
const minNameLength = 3;

const nameColumns: ReadonlyMap<unknown, string> = new Map<unknown, string>([
  ...[Q_item, Q_monster, Q_npc, Q_zone].map((table) => [table, 'q_name'] as const),
  [Q_map, 'q_map_name'],
]);

interface Node {
  type: string;
  start: number;
  [field: string]: unknown;
}

/** Returns the numbers in an expression: one, or those of a list. */
function numbersIn(value: unknown): number[] {
  if (Array.isArray(value)) return value.flatMap(numbersIn);
  const node = value as Node | null;
  if (node?.type === 'Literal' && typeof node.value === 'number') return [node.value];
  return numbersIn(node?.elements ?? (node?.type === 'TSAsExpression' ? node.expression : []));
}

/** Returns the numbers that a node compares or looks up, or gives to a constant for ids. */
function namedNumbersIn(node: Node): number[] {
  const { type, operator, left, right, test, callee, id, init } = node;
  if (type === 'BinaryExpression') return /^[!=]==$/.test(String(operator)) ? numbersIn([left, right]) : [];
  if (type === 'SwitchCase') return numbersIn(test);
  if (type === 'VariableDeclarator') return idConstant.test(String((id as Node).name)) ? numbersIn(init) : [];
  const { object, property } = (type === 'CallExpression' ? callee : {}) as Partial<Node>;
  return /^(Get|includes)$/.test(String((property as Node)?.name)) ? numbersIn([object, node.arguments]) : [];
}

/** Returns the fixed numbers of figures that a node shows, also by way of the module's constants. */
function figureNumbersIn({ callee, arguments: given }: Node, valuesByName: ReadonlyMap<string, unknown>): number[] {
  if (!/^(UIModel|ShowFigure)$/.test(String((callee as Node)?.name))) return [];
  const seen = new Set<unknown>();
  const collect = (value: unknown): number[] => {
    if (!value || typeof value !== 'object' || seen.has(value)) return [];
    seen.add(value);
    const { type, name, value: literal } = value as Node;
    if (type === 'Literal') return Number(literal) >= minFigureNumber ? [Number(literal)] : [];
    return (type === 'Identifier' ? [valuesByName.get(String(name))] : Object.values(value)).flatMap(collect);
  };
  return collect(given);
}

/** Checks the numbers and texts of modules, and remembers which entries of the lists were needed. */
export class OwnContentCheck {
  private readonly _ids = new Set<number>();
  private readonly _namedIds = new Set<number>();
  private readonly _names = new Set<string>();
  private readonly _unused = new Set<number | string>([...sharedIds, ...sharedNames]);

  constructor() {
    for (const { table, list } of content) {
      const column = nameColumns.get(table);
      if (!column && table !== Q_mission_base) continue;
      for (const row of list as readonly Record<string, unknown>[]) {
        const { length } = String(row[table.key]);
        if (column && length >= minIdLength) this._ids.add(Number(row[table.key]));
        else if (length >= minNamedIdLength) this._namedIds.add(Number(row[table.key]));
        if (!column) continue;
        const name = String(row[column] ?? '');
        if (name.length >= minNameLength) this._names.add(name);
      }
    }
  }

  /** Returns what is wrong in a syntax tree, each with its offset. */
  faultsIn(tree: unknown): { start: number; fault: string }[] {
    const faults: { start: number; fault: string }[] = [];
    const valuesByName = new Map<string, unknown>();
    const visit = (value: unknown): void => {
      if (Array.isArray(value)) for (const each of value) visit(each);
      if (!value || typeof value !== 'object' || !('type' in value)) return;
      const node = value as Node;
      if (node.type === 'VariableDeclarator') valuesByName.set(String((node.id as Node).name), node.init);
      const namedIds = namedNumbersIn(node).filter((id) => this._namedIds.has(id) && !this._ids.has(id));
      for (const found of new Set([...this._foundIn(node), ...namedIds, ...figureNumbersIn(node, valuesByName)])) {
        this._unused.delete(found);
        if (![...sharedIds, ...sharedNames].includes(found))
          faults.push({ start: node.start, fault: `only the bundled world has ${found} (tools/ownContent.ts)` });
      }
      for (const child of Object.values(node)) visit(child);
    };
    visit(tree);
    return faults;
  }

  /** Returns the ids and names of the world's content in a literal. Hexadecimal numbers are colours. */
  private _foundIn({ type, value, raw }: Node): (number | string)[] {
    if (type !== 'Literal' && type !== 'TemplateElement') return [];
    if (typeof value === 'number') return this._ids.has(value) && /^[\d_]+$/.test(String(raw)) ? [value] : [];
    const text = type === 'TemplateElement' ? (value as { cooked: string }).cooked : value;
    return typeof text === 'string' && /\p{Script=Han}/u.test(text)
      ? [...this._names].filter((name) => text.includes(name))
      : [];
  }

  /** Returns the entries that the client doesn't need. */
  get unused(): readonly (number | string)[] {
    return [...this._unused];
  }
}
