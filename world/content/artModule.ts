/** Loads a module of `world/art` by its path there, such as "screen/heroes". */
export const artModule = (name: string): Promise<any> =>
  import(/* @vite-ignore */ new URL(`../art/${name}.ts`, import.meta.url).href);
