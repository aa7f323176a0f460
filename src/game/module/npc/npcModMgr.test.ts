import '#platform/headless';
import { expect, test, vi } from 'vitest';
import { Q_npc } from '#game/data/bean/npcs';
import { Mgr } from '#game/main/mgr';
import { NpcModMgr } from './npcModMgr';

test('people turn to who passes, chests and herbs do not', () => {
  const [person, herb, chest] = [5, 6, 1021];
  vi.spyOn(Q_npc, 'Get').mockImplementation((id) => ({ q_collecttime: id === herb ? 3000 : 0 }) as Q_npc);
  const turned: number[] = [];
  const aNpcList = [person, herb, chest].map((nBodyModelId) => ({
    nBodyModelId,
    TurnToObj: () => turned.push(nBodyModelId),
  }));
  Object.assign(Mgr, { sceneObj: { aNpcList }, guardcpital: { GetNpcIdList: () => [] }, mainPlayer: {} });
  new NpcModMgr().TurnToMainplayer();
  expect(turned).toEqual([person]);
});
