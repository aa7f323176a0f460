/**
 * Turns the text of an XML property list into nested plain values in one pass over its tags. A
 * stack holds the containers that are still open; each value goes into the innermost one, under
 * the last key read if that is a dictionary. Text that the pattern doesn't match, such as the XML
 * header or the plist tag itself, is skipped.
 */
type Value = string | number | boolean | Value[] | { [key: string]: Value };
export type PlistDictionary = Record<string, Value>;

const tagPattern = /<(\/?)(dict|array|true|false)\s*(\/?)>|<(key|string|integer|real|date|data)>([^<]*)<\/\4>/g;
const entities: Record<string, string> = { '&lt;': '<', '&gt;': '>', '&quot;': '"', '&apos;': "'", '&amp;': '&' };
/**
 * One pass, so the result isn't unescaped again: "&amp;lt;" becomes "&lt;" and not "<". Unknown
 * entities stay as they are.
 */
const Unescape = (text: string) => text.replace(/&\w+;/g, (entity) => entities[entity] ?? entity);

/** The dictionary of a property list. */
export function ParsePlist(text: string): PlistDictionary {
  const root: Value[] = [];
  const openElements: { values: Value[] | PlistDictionary; key: string }[] = [{ values: root, key: '' }];
  const AddValue = (value: Value) => {
    const top = openElements.at(-1)!;
    if (Array.isArray(top.values)) top.values.push(value);
    else top.values[top.key] = value;
  };
  for (const [, slash, name, isEmpty, kind, content] of text.matchAll(tagPattern)) {
    if (kind === 'key') openElements.at(-1)!.key = Unescape(content);
    else if (kind) AddValue(kind === 'integer' || kind === 'real' ? Number(content) : Unescape(content));
    else if (name === 'true' || name === 'false') AddValue(name === 'true');
    else if (slash) openElements.pop();
    else {
      // Without a prototype, a key such as "__proto__" is an ordinary entry.
      const values = name === 'array' ? [] : (Object.create(null) as PlistDictionary);
      // A container joins its parent before it is filled. One like "<array/>" isn't pushed, since
      // no closing tag will pop it.
      AddValue(values);
      if (!isEmpty) openElements.push({ values, key: '' });
    }
    // A surplus closing tag has popped the root, and `AddValue` needs a top element. The check
    // below then throws.
    if (!openElements.length) break;
  }
  const [dictionary] = root;
  if (openElements.length !== 1 || typeof dictionary !== 'object' || Array.isArray(dictionary))
    throw new Error('no property list');
  return dictionary;
}
