import { posix } from 'node:path';

/**
 * Checks that features use each other's managers by their methods: outside a manager's own folder no module uses a
 * member of `Mgr.x` that begins with "_", or assigns to a field. The exceptions are listed here. Add none: give the
 * manager a method. An exception that is no longer used is reported, so that the lists only shrink.
 */

/** Members that other modules use, although their names begin with "_". */
const sharedMembers = [
  'crossteam._zoneListData',
  'player._StopAutoFight',
  'player._exitRemainTime',
  'sword._curlayer',
  'task._taskTrackPanel',
];

const sharedFields = [
  // Screens register themselves with the manager whose messages they show.
  ...['illusion.petPanel', 'luckydraw.guangwuPanel', 'luckydraw.openingPage', 'luckydraw.xingYunPanel'],
  ...['player.shortPanel', 'shop.duihuanPanel', 'sign.signPanel'],
  // A change of maps goes through the managers of the scene, the map, the dungeons and the quests.
  ...['map.enterMapTimer', 'map.flyInMapEndTimer', 'map.flyInMapTimer', 'sceneAction.oCtrlObject'],
  ...['sceneMap.bChangingState', 'sceneMap.enterMapTime', 'sceneMap.nMapId'],
  // Movement: following a target, the allowed speed, the last step, and the walk to the escort's NPC.
  ...['map.bFight', 'map.preActionSpeed', 'team.lastActiveTime', 'convoy.isFindNpc'],
  // Two managers and the dungeons share the lobby of team dungeons.
  ...['crossteam.waitsForCaptain', 'crossteam.isCancelReady', 'crossteam.myTeam', 'crossteam.teamList'],
  // Settings that only another feature changes.
  ...['chat.isShowRole', 'convoy.isDouble', 'disguise.newDisguiseId', 'login.j_createRole'],
];

interface Node {
  type: string;
  start: number;
  [field: string]: unknown;
}

export interface MemberUse {
  /** The manager's name, such as `task` for `Mgr.task.waitTaskId`; `name` is `waitTaskId` then. */
  manager: string;
  name: string;
  isWritten: boolean;
  start: number;
}

const isNode = (value: unknown): value is Node => !!value && typeof value === 'object' && 'type' in value;

/** Returns all uses of `Mgr.x._y` and all assignments to `Mgr.x.y` in a syntax tree. */
export function membersUsedIn(tree: unknown): MemberUse[] {
  const uses: MemberUse[] = [];
  /** Variables that hold a manager, as after `const { task } = Mgr`. */
  const variables = new Map<unknown, string>();

  const managerOf = (value: unknown): string | undefined => {
    if (!isNode(value)) return undefined;
    if (value.type === 'TSNonNullExpression') return managerOf(value.expression);
    if (value.type === 'Identifier') return variables.get(value.name);
    const { object, property } = value as Node & { object?: Node; property?: Node };
    return object?.type === 'Identifier' && object.name === 'Mgr' ? (property?.name as string) : undefined;
  };

  const readVariables = ({ id, init }: Node): void => {
    if (!isNode(id) || !isNode(init)) return;
    const manager = managerOf(init);
    if (id.type === 'Identifier') {
      if (manager) variables.set(id.name, manager);
      return;
    }
    if (id.type !== 'ObjectPattern') return;
    for (const { key, value, start } of id.properties as (Node & { key?: Node; value?: Node })[]) {
      const name = String(key?.name);
      if (init.type === 'Identifier' && init.name === 'Mgr') variables.set(value?.name, name);
      else if (manager && name.startsWith('_')) uses.push({ manager, name, isWritten: false, start });
    }
  };

  const visit = (value: unknown, isWritten: boolean): void => {
    if (Array.isArray(value)) for (const each of value) visit(each, false);
    if (!isNode(value)) return;
    if (value.type === 'VariableDeclarator') readVariables(value);
    if (value.type === 'MemberExpression') {
      const manager = managerOf(value.object);
      const name = String((value.property as Node).name);
      if (manager && (isWritten || name.startsWith('_'))) uses.push({ manager, name, isWritten, start: value.start });
    }
    const assignedNode = { AssignmentExpression: value.left, UpdateExpression: value.argument }[value.type];
    for (const child of Object.values(value)) visit(child, !!child && child === assignedNode);
  };

  visit(tree, false);
  return uses;
}

/** Checks each use of a manager's member, and remembers which exceptions were needed. */
export class MemberCheck {
  /** The folder whose modules may use all members of a manager, by the manager's name. */
  private readonly _folders = new Map<string, string>();
  private readonly _unused = new Set([...sharedMembers, ...sharedFields]);

  constructor(paths: readonly string[]) {
    for (const path of paths) {
      const name = /^src\/game\/.*?(\w+?)(?:Mod)?Mgr\.ts$/.exec(path)?.[1];
      if (name) this._folders.set(name === 'sceneObject' ? 'sceneObj' : name, posix.dirname(path));
    }
  }

  /** Returns what is wrong with one use, in a sentence, or undefined. */
  faultOf(from: string, { manager, name, isWritten }: MemberUse): string | undefined {
    const folder = this._folders.get(manager);
    if (!folder || from.endsWith('.test.ts') || from.startsWith(`${folder}/`)) return undefined;
    const member = `${manager}.${name}`;
    this._unused.delete(member);
    if ((isWritten ? sharedFields : sharedMembers).includes(member)) return undefined;
    return isWritten ? `only ${folder} sets ${member}: give it a method` : `only ${folder} uses ${member}`;
  }

  /** Returns the exceptions that no module needs any more. */
  get unused(): readonly string[] {
    return [...this._unused];
  }
}
