import { Q_map_transfer } from '../../src/game/data/bean/maps.ts';
import type { Play } from '../../test/play.page.ts';
import { waitForLanding } from '../../test/play.ts';
import { entranceOf, firstMapId } from '../../world/ground/maps.ts';
import type { Crowd } from './crowd.page.ts';
import { enterWorld } from './inGame.ts';

declare const crowd: Crowd;
declare const play: Play;

const mapChangeCount = 100;

export default async function bench() {
  const { game, page } = await enterWorld('tools/bench/crowd.page.ts');
  const session = await page.context().newCDPSession(page);
  const { world } = game.world.game;
  const exitRow = Q_map_transfer.GetList().find(
    (row) => row.q_tran_from_map === firstMapId && row.q_tran_to_map !== firstMapId,
  )!;
  const mapIds = [exitRow.q_tran_to_map, firstMapId];

  const changeMapsAndMeasure = async (changeCount: number) => {
    for (let i = 0; i < changeCount; i++) {
      const mapId = mapIds[i % 2];
      world.changeMap(world.players.get('li')!, entranceOf(mapId));
      await page.waitForFunction(
        (map) => play.Mgr.sceneMap.nMapId === map && !play.Mgr.sceneMap.bChangingState && play.Mgr.map.enterMapTimer,
        mapId,
        { polling: 'raf' },
      );
    }
    await waitForLanding(page);
    await page.evaluate(() => crowd.waitUntilLoaded());
    // The browser's console keeps every line in memory, so it is cleared.
    await session.send('Runtime.discardConsoleEntries');
    await session.send('HeapProfiler.collectGarbage');
    const { usedSize } = await session.send('Runtime.getHeapUsage');
    return { memory: usedSize, ...(await page.evaluate(() => crowd.countObjects())) } as Record<string, number>;
  };
  const before = await changeMapsAndMeasure(2);
  // After 20 changes the browser has compiled most of the code that runs repeatedly, which stays in memory.
  const { memory } = await changeMapsAndMeasure(18);
  const after = await changeMapsAndMeasure(mapChangeCount - 20);
  await game.close();
  // A leak grows with every map change. A few more objects may only be another monster.
  const leakingKinds = Object.keys(after).filter(
    (kind) => kind !== 'memory' && after[kind] > (before[kind] ?? 0) + mapChangeCount / 10,
  );
  for (const kind of leakingKinds)
    console.error(`${mapChangeCount} map changes leak ${after[kind] - (before[kind] ?? 0)} ${kind}`);
  return [
    {
      name: 'memory after 20 map changes, compared with 100',
      ratio: memory / after.memory,
      goal: 0.9,
    },
    { name: 'no textures, nodes or timers leak in 100 map changes', ratio: leakingKinds.length ? 0 : 1, goal: 1 },
  ];
}
