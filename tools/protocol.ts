import { readdirSync } from 'node:fs';
import { type BeanClass, type Fields, TypeName } from '#engine/net/codec';
import { tables } from '#game/data/bean/index';
import { declared, RegisterMessages } from '#game/net/messagePool';
import { NameOf } from '#game/net/protocol';

const features = new URL('../src/game/module/', import.meta.url);
for (const path of readdirSync(features, { recursive: true, encoding: 'utf8' }).sort())
  if (/(Messages|Records)\.ts$/.test(path)) RegisterMessages(await import(new URL(path, features).href));

/** Prints everything that travels or is stored, for those who write servers and content. */
const typeOf = (field: Fields[string]) => TypeName(field, (type: BeanClass) => NameOf(type));
const fieldsOf = (fields: Fields) => Object.entries(fields).map(([name, field]) => [name, typeOf(field)]);

const messages = [...declared.messages]
  .map(([name, type]) => ({ id: type.id, name, direction: type.direction, fields: fieldsOf(type.fields) }))
  .sort((a, b) => a.id - b.id);
const records = [...declared.records].map(([name, type]) => ({ name, fields: fieldsOf(type.fields) }));

console.log(
  JSON.stringify({
    messages,
    records,
    tables: tables.map((table) => ({ name: table.packName, fields: fieldsOf(table.columns) })),
  }),
);
