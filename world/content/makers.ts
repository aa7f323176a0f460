/** Every module that makes content files, by its path in `world`. Each is loaded when it is first needed. */
export const makers = {
  'content/boot.ts': () => import('./boot.ts'),
  'content/font.ts': () => import('./font.ts'),
  'content/makeSound.ts': () => import('./makeSound.ts'),
  'content/drawAtlases.ts': () => import('./drawAtlases.ts'),
  'content/drawPaintings.ts': () => import('./drawPaintings.ts'),
  'content/drawShows.ts': () => import('./drawShows.ts'),
  'content/drawEntrance.ts': () => import('./drawEntrance.ts'),
  'content/drawFigures.ts': () => import('./drawFigures.ts'),
  'content/drawAttackShow.ts': () => import('./drawAttackShow.ts'),
  'content/drawEffects.ts': () => import('./drawEffects.ts'),
  'content/drawGatherable.ts': () => import('./drawGatherable.ts'),
  'content/drawFootLight.ts': () => import('./drawFootLight.ts'),
  'content/drawMaps.ts': () => import('./drawMaps.ts'),
  'content/gridFile.ts': () => import('./gridFile.ts'),
  'content/writeLife.ts': () => import('./writeLife.ts'),
  'content/layouts.ts': () => import('./layouts.ts'),
  'particles/build.ts': () => import('../particles/build.ts'),
  'tables/build.ts': () => import('../tables/build.ts'),
};

export type Makers = { [M in keyof typeof makers]: Awaited<ReturnType<(typeof makers)[M]>> };
