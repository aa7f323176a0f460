import { chestNpcId, type SceneNpc } from '#game/base/scene/obj/sceneNpc';
import { Q_npc } from '#game/data/bean/npcs';
import { Mgr } from '#game/main/mgr';

/** From how many cells away people are spoken to, unless their row says otherwise. */
const talkDistance = 5;

/** Those who stand in the middle of an event say nothing and look at nobody. */
const IsOfEvent = ({ nBodyModelId }: SceneNpc): boolean => Mgr.guardcpital.GetNpcIdList().includes(nBodyModelId);

/** What holds of the people of a map. */
export const NpcUtil = {
  NpcTalkDis: talkDistance,
  BAO_XIANG_ID: chestNpcId,

  GetNpcTalkDis: (modelId: number): number => Q_npc.Get(modelId)?.q_Interactive || talkDistance,

  /** The nearest of that model in sight. */
  GetNpcInfoByMid(modelId: number): SceneNpc | null {
    const player = Mgr.mainPlayer;
    if (!player) return null;
    const at = player.GetGridPt();
    let nearest: SceneNpc | null = null;
    let least = Number.POSITIVE_INFINITY;
    for (const npc of Mgr.sceneObj.aNpcList) {
      const { x, y } = npc.GetGridPt();
      const distance = Math.hypot(x - at.x, y - at.y);
      if (npc.nBodyModelId !== modelId || distance >= least) continue;
      nearest = npc;
      least = distance;
    }
    return nearest;
  },

  /** Chests and herbs look at nobody. */
  IsNpcNoNeedTurnToPlayer: (npc: SceneNpc): boolean =>
    npc.nBodyModelId === chestNpcId || (Q_npc.Get(npc.nBodyModelId)?.q_collecttime ?? 0) > 0 || IsOfEvent(npc),

  IsNpcShowName: ({ nBodyModelId }: SceneNpc): boolean => nBodyModelId !== chestNpcId,
};
