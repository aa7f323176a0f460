import { chestNpcId, type SceneNpc } from '#game/base/scene/obj/sceneNpc';
import { Q_npc } from '#game/data/bean/npcs';
import { Mgr } from '#game/main/mgr';

/** From this distance the player can talk to NPCs whose row has no other. */
const talkDistanceCells = 5;

/** Chests of the siege. */
const IsSiegeChest = ({ nBodyModelId }: SceneNpc): boolean => Mgr.guardcpital.GetNpcIdList().includes(nBodyModelId);

/** Functions about NPCs. */
export const NpcUtil = {
  NpcTalkDis: talkDistanceCells,
  BAO_XIANG_ID: chestNpcId,

  GetNpcTalkDis: (modelId: number): number => Q_npc.Get(modelId)?.q_Interactive || talkDistanceCells,

  /** Returns the nearest NPC of that model in sight. */
  GetNpcInfoByMid(modelId: number): SceneNpc | null {
    const player = Mgr.mainPlayer;
    if (!player) return null;
    const playerCell = player.GetGridPt();
    let nearest: SceneNpc | null = null;
    let nearestDistance = Number.POSITIVE_INFINITY;
    for (const npc of Mgr.sceneObj.aNpcList) {
      const { x, y } = npc.GetGridPt();
      const distance = Math.hypot(x - playerCell.x, y - playerCell.y);
      if (npc.nBodyModelId !== modelId || distance >= nearestDistance) continue;
      nearest = npc;
      nearestDistance = distance;
    }
    return nearest;
  },

  /** True for chests and plants. */
  IsNpcNoNeedTurnToPlayer: (npc: SceneNpc): boolean =>
    npc.nBodyModelId === chestNpcId || (Q_npc.Get(npc.nBodyModelId)?.q_collecttime ?? 0) > 0 || IsSiegeChest(npc),

  IsNpcShowName: ({ nBodyModelId }: SceneNpc): boolean => nBodyModelId !== chestNpcId,
};
