/**
 * Checks what the folder `world`, the bundled server, imports from the client. The client also plays on other servers.
 * So what it contains must hold on all of them, and a number, a rule or a text that only the bundled server has belongs
 * into `world`. The client gets it from messages and tables, or through `src/game/data/extras.ts`.
 *
 * `world` may import types from everywhere, and values from the declarations of messages, records, tables and screens.
 * The other modules with values that it may import are listed here. An entry that it doesn't need is reported.
 */

const declarations = /^src\/game\/(data\/bean\/|ui\/|.*(Messages|Records)\.ts$)/;

const sharedModules = [
  // Names for the numbers in messages and tables
  ...['data/attributeIds', 'data/enumItemType', 'data/enumResline', 'data/huanhuaType', 'module/chat/chatChannel'],
  ...['module/friend/relations', 'module/guild/guildEnum', 'module/luckydraw/enumLucky'],
  ...['module/majorevents/enumZoneActiveType', 'module/plugset/pickups', 'module/plugset/settingConstant'],
  ...['module/top/rankingKinds', 'module/zone/enumZoneType', 'ways/activityKinds', 'ways/lineFunctions'],
  // How frames, requests and tables are encoded, and which tables clients have
  ...['data/clientTables', 'data/table', 'net/frames', 'net/guard', 'net/messages'],
  ...['net/protocol', 'net/routes'],
  // What the cells of tables mean: prices, materials, attributes, combat power, hours, kinds of maps
  ...['data/lineNames', 'data/mapKinds', 'module/disguise/disguiseSteps', 'module/godarm/weaponGrowth'],
  ...['module/gossip/circleRules', 'module/luckydraw/drawPrices', 'module/majorevents/timeSlots'],
  ...['module/refining/composeRules', 'module/refining/divineRules', 'module/resline/lineAttributes'],
  ...['module/resline/lineSteps', 'module/zone/zoneRules', 'utils/forgeRules', 'utils/gearPower', 'utils/power'],
  ...['utils/skillCooldown', 'utils/suitRules'],
  // Limits that clients keep to on every server
  ...['module/guild/guildRights', 'module/player/nameLength', 'module/player/pkModes', 'module/player/revivalChoice'],
  ...['module/sign/signRules', 'module/stall/stallKinds'],
  // Places, faces and links that clients know without a table
  ...['module/chat/chatLinks', 'module/chat/faces', 'module/kingguild/territories'],
  // What the table `q_extra` turns on
  'module/task/interludeIds',
].map((path) => `src/game/${path}.ts`);

/** Checks each import of a value, and remembers which entries of the list were needed. */
export class SharedModuleCheck {
  private readonly _unused = new Set(sharedModules);

  /** Returns what is wrong with the import, in a sentence, or undefined. */
  faultOf(from: string, target: string): string | undefined {
    if (!from.startsWith('world/') || from.endsWith('.test.ts')) return undefined;
    this._unused.delete(target);
    if (!target.startsWith('src/game/') || declarations.test(target) || sharedModules.includes(target))
      return undefined;
    return `${target} holds on every server: what only this one has belongs into "world" (tools/sharedModules.ts)`;
  }

  /** Returns the entries that the server doesn't need. */
  get unused(): readonly string[] {
    return [...this._unused];
  }
}
