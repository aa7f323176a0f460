import { readdirSync } from 'node:fs';
import { type BeanClass, type Fields, TypeName } from '../../src/engine/net/codec.ts';
import { tables } from '../../src/game/data/bean/index.ts';
import { declared, RegisterMessages } from '../../src/game/net/messagePool.ts';
import { NameOf, type RecordClass } from '../../src/game/net/protocol.ts';

const features = '../../src/game/module';
for (const path of readdirSync(new URL(features, import.meta.url), { recursive: true, encoding: 'utf8' }).sort())
  if (/(Messages|Records)\.ts$/.test(path)) RegisterMessages(await import(`${features}/${path.replaceAll('\\', '/')}`));

const fieldsOf = (fields: Fields) =>
  Object.entries(fields).map(([name, field]) => [name, TypeName(field, (type: BeanClass) => NameOf(type))] as const);

const recordOf = (name: string, { fields, listCount }: RecordClass) => ({ name, listCount, fields: fieldsOf(fields) });

/** All messages, records and tables, as the code declares them. */
export const declarations = {
  messages: [...declared.messages]
    .map(([name, type]) => ({ id: type.id, direction: type.direction, ...recordOf(name, type) }))
    .sort((a, b) => a.id - b.id),
  records: [...declared.records].map(([name, type]) => recordOf(name, type)),
  tables: tables.map(({ packName, key, columns }) => ({ name: packName, key, fields: fieldsOf(columns) })),
};
