import { readFileSync } from 'node:fs';
import { parseSync } from 'vite';

const path = 'src/game/data/extras.ts';
const source = readFileSync(new URL(`../../${path}`, import.meta.url), 'utf8');

interface Value {
  type: string;
  value?: unknown;
  typeAnnotation?: { start: number; end: number };
  properties?: { key: { name: string }; value: Value }[];
}

/** Describes a value by its type, without spaces: `number`, `[firstId:number,endId:number]`, `{flag:number}`. */
function shapeOf({ typeAnnotation, properties, value }: Value): string {
  if (typeAnnotation)
    return source
      .slice(typeAnnotation.start, typeAnnotation.end)
      .replace(/\breadonly |\s/g, '')
      .replace(/^Readonly<(.*)>$/, '$1');
  return properties ? `{${properties.map((one) => `${one.key.name}:${shapeOf(one.value)}`).join()}}` : typeof value;
}

/** The shapes of the values in the table `q_extra`, by the names of its entries. */
export const extraShapes: ReadonlyMap<string, string> = new Map(
  parseSync(path, source)
    .program.body.flatMap((node) => (node.type === 'VariableDeclaration' ? node.declarations : []))
    .filter(({ id }) => id.type === 'Identifier' && id.name === 'defaults')
    .flatMap(({ init }) => (init as unknown as Value).properties!)
    .map(({ key, value }) => [key.name, shapeOf(value)]),
);
