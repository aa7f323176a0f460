type Value = string | number | boolean | Value[] | { [key: string]: Value };
export type PlistDictionary = Record<string, Value>;

const tags = /<(\/?)(dict|array|true|false)\s*(\/?)>|<(key|string|integer|real|date|data)>([^<]*)<\/\4>/g;
const entities: Record<string, string> = { '&lt;': '<', '&gt;': '>', '&quot;': '"', '&apos;': "'", '&amp;': '&' };
const Unescape = (text: string) => text.replace(/&\w+;/g, (entity) => entities[entity] ?? entity);

/** The dictionary of a property list. */
export function ParsePlist(text: string): PlistDictionary {
  const root: Value[] = [];
  const open: { values: Value[] | PlistDictionary; key: string }[] = [{ values: root, key: '' }];
  const Put = (value: Value) => {
    const top = open.at(-1)!;
    if (Array.isArray(top.values)) top.values.push(value);
    else top.values[top.key] = value;
  };
  for (const [, slash, name, isEmpty, kind, content] of text.matchAll(tags)) {
    if (kind === 'key') open.at(-1)!.key = Unescape(content);
    else if (kind) Put(kind === 'integer' || kind === 'real' ? Number(content) : Unescape(content));
    else if (name === 'true' || name === 'false') Put(name === 'true');
    else if (slash) open.pop();
    else {
      const values = name === 'array' ? [] : (Object.create(null) as PlistDictionary);
      Put(values);
      if (!isEmpty) open.push({ values, key: '' });
    }
    if (!open.length) break;
  }
  const [dictionary] = root;
  if (open.length !== 1 || typeof dictionary !== 'object' || Array.isArray(dictionary))
    throw new Error('no property list');
  return dictionary;
}
