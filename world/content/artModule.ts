/** What draws, by its name in the folder of the art: "screen/heroes". */
export const artModule = (name: string): Promise<any> =>
  import(/* @vite-ignore */ new URL(`../art/${name}.ts`, import.meta.url).href);
