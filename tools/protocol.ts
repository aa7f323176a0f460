import { tables } from '../src/game/data/bean/index.ts';
import { declared } from '../src/game/net/messagePool.ts';
import { NameOf } from '../src/game/net/protocol.ts';
import { Route, routes } from '../src/game/net/routes.ts';
import { fn, newFunctions } from '../world/tables/functions.ts';
import { constants, neededConstants } from '../world/tables/global.ts';
import { comments } from './known/comments.ts';
import { declarations } from './known/declared.ts';
import { enums } from './known/enums.ts';
import { createdMessages } from './known/messageUse.ts';
import { pictures } from './known/pictures.ts';

/** Prints all messages, records and tables as JSON, for developers of servers and content: see docs/protocol.md. */

/** For each table, its columns that hold keys of another table, with that table's name. */
const references = new Map(
  tables.map(({ packName, columns }) => [
    packName,
    Object.fromEntries(Object.entries(columns).flatMap(([name, { table }]) => (table ? [[name, table]] : []))),
  ]),
);

/** For each table, its columns that clients don't read. */
const serverColumns = new Map(
  tables.map(({ packName, columns }) => [
    packName,
    Object.entries(columns).flatMap(([name, { isServerOnly }]) => (isServerOnly ? [name] : [])),
  ]),
);

/** Returns the name of the message that answers a request, if the client waits for it. */
function answerOf(name: string): string | undefined {
  const rule = declared.messages.get(name)!.answerRule;
  return rule && NameOf(rule.answer);
}

const connectionNames = { [Route.None]: 'none', [Route.Main]: 'main', [Route.Cross]: 'battle', [Route.Both]: 'both' };
const routeById = new Map(routes);

/** Returns the connection that a request takes while the player is on the battle server. */
const connectionOf = ({ id, direction }: (typeof declarations.messages)[number]) =>
  direction === 'request' ? connectionNames[routeById.get(id) ?? Route.Main] : undefined;

/** Returns true if the client has no use for a received message. The connection itself reads the session message. */
const isIgnored = (name: string) => !!declared.messages.get(name)!.isIgnored && name !== 'ResSessionCreateMessage';

/** For each constant, the feature that can't do without it, and what players see otherwise. */
const needs = new Map(neededConstants.map(([id, feature, otherwise]) => [id, { [feature]: otherwise }]));
const titleOf = new Map(newFunctions.list.map(({ q_id, q_string_name }) => [Number(q_id), q_string_name]));

console.log(
  JSON.stringify({
    messages: declarations.messages.map((one) => ({
      ...one,
      answer: answerOf(one.name),
      connection: connectionOf(one),
      sent: one.direction === 'request' && !createdMessages.has(one.name) ? false : undefined,
      ignored: isIgnored(one.name) || undefined,
      ...comments.get(one.name),
    })),
    records: declarations.records.map((one) => ({ ...one, ...comments.get(one.name) })),
    tables: declarations.tables.map((one) => ({
      ...one,
      references: references.get(one.name),
      serverColumns: serverColumns.get(one.name),
      ...comments.get(one.name),
    })),
    enums,
    pictures,
    functions: Object.entries(fn).map(([name, id]) => ({ id, name, title: titleOf.get(id) })),
    constants: constants.map(([id, meaning, value, text]) => ({ id, meaning, needed: needs.get(id), value, text })),
  }),
);
