import { atlasPaths } from './atlases.ts';
import { actionPaths, effectFolders, figures } from './figures.ts';
import type { JobName } from './jobs.ts';
import { layoutBundle, layoutSources, wordAtlas } from './layoutList.ts';
import { chunksOf, mapList, type PlaceName } from './places.ts';
import { sounds } from './sounds.ts';

export interface Job {
  name: JobName;
  args: readonly (string | number)[];
  /** The paths that come out of it. */
  files: readonly string[];
  /** Folders and files, from the world's own on, whose change makes it anew. */
  sources: readonly string[];
}

const ui = ['art/ink.ts', 'art/ui', 'content/packing.ts', 'content/files.ts'];
const figure = ['art/ink.ts', 'art/figure', 'content/packing.ts', 'content/files.ts', 'content/figures.ts'];
const ground = ['art/ink.ts', 'art/ground', 'content/places.ts'];
const sheet = (path: string) => [`${path}.json`, `${path}.png`];

const layoutKit = [...ui, 'layouts/kit', 'content/layouts.ts', 'content/atlases.ts'];

const loadPictures = ['loadres.json', 'loadres.png', 'jindutiao.png', 'jindutiao1.png', 'bg.jpg', 'bg2.jpg'];

/** Every file of the game's content, by the job that makes it. Nothing is drawn for the asking. */
export const catalogue: readonly Job[] = [
  // The longest work first, so that no thread is left alone with a piece of music at the end.
  ...Object.keys(sounds).map(
    (name): Job => ({
      name: 'sound',
      args: [name],
      files: [`res/sound/${name}.mp3`],
      sources: ['art/sound', 'content/sounds.ts'],
    }),
  ),
  {
    name: 'boot',
    args: [],
    files: loadPictures.map((file) => `res/ui/image/load/${file}`),
    sources: [...ui, 'content/bootArt.ts'],
  },
  { name: 'font', args: [], files: ['res/font/dfpyuanw7.ttf'], sources: [] },
  { name: 'shadow', args: [], files: ['res/other/foot.png'], sources: figure },
  {
    name: 'tables',
    args: [],
    files: ['res/data/configGmData.res', 'res/data/q_role_random_name.res'],
    sources: ['tables', 'content', 'art/figure', 'art/ground/places.ts', 'art/ui/iconTable.ts', '../src/game/data'],
  },
  ...atlasPaths.map(
    (path): Job => ({
      name: 'atlas',
      args: [path],
      files: sheet(`res/ui/${path}`),
      sources: [...ui, 'content/atlases.ts', 'content/icons.ts', 'tables/skillIds.ts'],
    }),
  ),
  { name: 'layoutBundle', args: [], files: [layoutBundle], sources: [...layoutKit, 'layouts'] },
  ...layoutSources.flatMap(({ module, views, hasHeadings }): Job[] => {
    const from = { args: [module], sources: [...layoutKit, `layouts/${module}.ts`] };
    const files = views.map((view) => `res/ui/json/${module}/${view}.json`);
    const headings: Job = { name: 'headings', files: sheet(`res/ui/image/${wordAtlas(module)}`), ...from };
    return [{ name: 'layouts', files, ...from }, ...(hasHeadings ? [headings] : [])];
  }),
  ...(Object.keys(mapList) as PlaceName[]).flatMap((place): Job[] => {
    const { id } = mapList[place];
    return [
      { name: 'grid', args: [place], files: [`res/data/map/${id}.res`], sources: ground },
      { name: 'thumbnail', args: [place], files: [`res/map/${id}/thumbnails.jpg`], sources: ground },
      ...chunksOf(place).map(
        ([column, row]): Job => ({
          name: 'chunk',
          args: [place, column, row],
          files: [`res/map/${id}/chunks/jx_${column}_${row}.jpg`],
          sources: ground,
        }),
      ),
    ];
  }),
  ...[...figures].flatMap(([folder, { actions }]) =>
    [...new Set(Object.values(actions))].map(
      (action): Job => ({
        name: 'action',
        args: [folder, action],
        files: actionPaths(folder, action).flatMap(sheet),
        sources: figure,
      }),
    ),
  ),
  ...Object.keys(effectFolders).map(
    (folder): Job => ({
      name: 'effect',
      args: [folder],
      files: sheet(`res/animation/effect/${folder}/stand5/stand5`),
      sources: figure,
    }),
  ),
];
