import type { Bean, BinStream } from './binStream';
import type { Long } from './long';

/** How a type of field is sent: by the stream's methods `Read<method>` and `Write<method>`. */
export interface Codec<T> {
  readonly name: string;
  readonly method: string;
  readonly defaultValue: T;
  /** Least bytes of a value. */
  readonly minBytes: number;
  /** The table whose key the value is; 0 or no text stands for none. */
  readonly table?: string;
  /** True for a column that clients don't read. */
  readonly isServerOnly?: boolean;
}

interface ServerCodec<T> extends Codec<T> {
  readonly isServerOnly: true;
}

const codec = <T>(name: string, defaultValue: T, minBytes: number): Codec<T> => ({
  name,
  method: name,
  defaultValue,
  minBytes,
});

export const Byte = codec<number>('Byte', 0, 1);
export const Short = codec<number>('Short', 0, 2);
export const UShort = codec<number>('UShort', 0, 2);
export const Int = codec<number>('Int', 0, 4);
export const VarInt = codec<number>('VarInt', 0, 1);
export const VarLong = codec<number>('VarLong', 0, 1);
/** An absent and an empty text are one on the wire and both read as null. */
export const Str = codec<string | null>('String', null, 4);
/** A 64-bit id, absent until set; writing an absent one is the caller's error. */
export const Id = codec<Long>('Long', null as unknown as Long, 8);
/** The key of a row of another table. */
export const RowKey = <T = number>(table: string, codec: Codec<T> = Int as Codec<any>): Codec<T> => ({
  ...codec,
  table,
});

/** A column that only servers read. In other servers' tables it may hold anything. */
export const ServerOnly = <T>(codec: Codec<T>): ServerCodec<T> => ({ ...codec, isServerOnly: true });

export type BeanClass<T extends Bean = Bean> = new () => T;
export type ValueType = Codec<any> | BeanClass;
export interface ListOf<I extends ValueType = ValueType> {
  readonly list: I;
}
export type Field = ValueType | ListOf;
export type Fields = Readonly<Record<string, Field>>;

export const list = <I extends ValueType>(item: I): ListOf<I> => ({ list: item });

type ValueOf<I> = I extends Codec<infer T> ? T : I extends new () => infer R ? R : never;
export type FieldValue<F> = F extends ListOf<infer I> ? ValueOf<I>[] : ValueOf<F>;
/** What an object with these fields holds. */
export type Values<F> = { -readonly [K in keyof F]: FieldValue<F[K]> };

declare global {
  /** Has members if the checked program contains the server. `tsconfig.client.json` checks the client alone. */
  interface ProgramParts {}
}
type ServerKey<K> = keyof ProgramParts extends never ? never : K;
/** What a row with these columns holds. The client has no members for columns that only servers read. */
export type RowValues<C> = Values<{ [K in keyof C as C[K] extends ServerCodec<any> ? ServerKey<K> : K]: C[K] }>;

const IsList = (field: Field): field is ListOf => 'list' in field;
const IsCodec = (item: ValueType): item is Codec<any> => typeof item !== 'function';

/** Returns how many bytes a field's value has at least; for a record, the sum of its fields. */
function MinBytesOf(field: Field): number {
  if (IsList(field)) return 1;
  if (IsCodec(field)) return field.minBytes;
  const { fields } = field as { fields?: Fields };
  return fields ? Object.values(fields).reduce((sum, one) => sum + MinBytesOf(one), 0) : 1;
}

/** The name of a field's type, for `npm run protocol`. */
export function TypeName(field: Field, nameOf: (type: BeanClass) => string): string {
  if (IsList(field)) return `list:${TypeName(field.list, nameOf)}`;
  return IsCodec(field) ? field.name : nameOf(field);
}

export interface RecordAccess {
  /** Gives a new object its fields, in order, at their defaults. */
  setDefaults(target: any): void;
  reading(target: any, stream: BinStream): void;
  writing(target: any, stream: BinStream): void;
}

/** Generates code that reads and writes the fields; a page that forbids generated code gets a slower loop instead. */
export function CompileFields(fields: Fields, countCodec: Codec<number>, allowCode = true): RecordAccess {
  if (allowCode)
    try {
      return CompileToCode(fields, countCodec);
    } catch (error) {
      if (!(error instanceof EvalError)) throw error;
    }
  return CompileToLoop(fields, countCodec);
}

function CompileToCode(fields: Fields, countCodec: Codec<number>): RecordAccess {
  const types: BeanClass[] = [];
  const initial: string[] = [];
  const reading: string[] = [];
  const writing: string[] = [];
  const TypeExpression = (type: BeanClass) => `t[${types.includes(type) ? types.indexOf(type) : types.push(type) - 1}]`;
  const ReadExpression = (item: ValueType) =>
    IsCodec(item) ? `s.Read${item.method}()` : `s.ReadBean(${TypeExpression(item)})`;
  const WriteStatement = (item: ValueType, value: string) =>
    IsCodec(item) ? `s.Write${item.method}(${value});` : `${value}.writing(s);`;

  for (const [name, field] of Object.entries(fields)) {
    const fieldExpression = `o[${JSON.stringify(name)}]`;
    if (IsList(field)) {
      const item = field.list;
      initial.push(`${fieldExpression}=[];`);
      reading.push(
        `{const n=s.Read${countCodec.method}(),a=[];s.Expect(n,${MinBytesOf(item)});for(let i=0;i<n;i++)a.push(${ReadExpression(item)});${fieldExpression}=a;}`,
      );
      writing.push(
        `{const a=${fieldExpression},n=a.length;s.Write${countCodec.method}(n);for(let i=0;i<n;i++){${WriteStatement(item, 'a[i]')}}}`,
      );
    } else {
      initial.push(`${fieldExpression}=${IsCodec(field) ? JSON.stringify(field.defaultValue) : 'null'};`);
      reading.push(`${fieldExpression}=${ReadExpression(field)};`);
      writing.push(WriteStatement(field, fieldExpression));
    }
  }
  const CreateFunction = (parameters: string, body: string[]) =>
    new Function('t', `'use strict';return function(${parameters}){${body.join('\n')}}`)(types);
  return {
    setDefaults: CreateFunction('o', initial),
    reading: CreateFunction('o,s', reading),
    writing: CreateFunction('o,s', writing),
  };
}

function CompileToLoop(fields: Fields, countCodec: Codec<number>): RecordAccess {
  const entries = Object.entries(fields);
  const ReadItem = (stream: any, item: ValueType) =>
    IsCodec(item) ? stream[`Read${item.method}`]() : (stream as BinStream).ReadBean(item);
  const WriteItem = (stream: any, item: ValueType, value: any) =>
    IsCodec(item) ? stream[`Write${item.method}`](value) : value.writing(stream);
  return {
    setDefaults(target) {
      for (const [name, field] of entries)
        target[name] = IsList(field) ? [] : IsCodec(field) ? field.defaultValue : null;
    },
    reading(target, stream) {
      for (const [name, field] of entries)
        if (IsList(field)) {
          const items: unknown[] = [];
          const length = (stream as any)[`Read${countCodec.method}`]();
          stream.Expect(length, MinBytesOf(field.list));
          for (let i = 0; i < length; i++) items.push(ReadItem(stream, field.list));
          target[name] = items;
        } else target[name] = ReadItem(stream, field);
    },
    writing(target, stream) {
      for (const [name, field] of entries)
        if (IsList(field)) {
          (stream as any)[`Write${countCodec.method}`](target[name].length);
          for (const item of target[name]) WriteItem(stream, field.list, item);
        } else WriteItem(stream, field, target[name]);
    },
  };
}
