/*
 * Checks that `TurnToMainplayer` leaves out chests and plants, using a patched `Mgr` and NPCs that
 * record their turning.
 */
import { patch } from '../../../../test/patch.ts';
import '#platform/headless';
import { expect, test, vi } from 'vitest';
import { Q_npc } from '#game/data/bean/npcs';
import { Mgr } from '#game/main/mgr';
import { NpcModMgr } from './npcModMgr';

test('NPCs turn to the player who passes, chests and plants don’t', () => {
  const [person, plant, chest] = [5, 6, 1021];
  // Only the plant has a gathering time. The chest must therefore be recognised by its model id
  // alone, as the siege list is empty.
  vi.spyOn(Q_npc, 'Get').mockImplementation((id) => ({ q_collecttime: id === plant ? 3000 : 0 }) as Q_npc);
  const turned: number[] = [];
  const aNpcList = [person, plant, chest].map((nBodyModelId) => ({
    nBodyModelId,
    TurnToObj: () => turned.push(nBodyModelId),
  }));
  patch(Mgr, { sceneObj: { aNpcList }, guardcpital: { GetNpcIdList: () => [] }, mainPlayer: {} });
  new NpcModMgr().TurnToMainplayer();
  expect(turned).toEqual([person]);
});
