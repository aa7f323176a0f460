import { AutoPathParam } from '#game/base/scene/control/autoPathParam';
import { chestId, type SceneNpc } from '#game/base/scene/obj/sceneNpc';
import { Q_npc } from '#game/data/bean/npcs';
import { Mgr } from '#game/main/mgr';

/** From how many cells away people are spoken to, unless their row says otherwise. */
const talkDistance = 5;

/** The people of the map. */
export class NpcModMgr {
  GetNpcTalkDis(modelId: number): number {
    return Q_npc.Get(modelId)?.q_Interactive || talkDistance;
  }

  /** The nearest of that model in sight. */
  GetNpcInfoByMid(modelId: number): SceneNpc | null {
    const player = Mgr.mainPlayer;
    let nearest: SceneNpc | null = null;
    let least = Number.POSITIVE_INFINITY;
    if (!player) return null;
    for (const npc of Mgr.sceneObj.aNpcList) {
      const distance = Math.hypot(npc.x - player.x, npc.y - player.y);
      if (npc.nBodyModelId !== modelId || distance >= least) continue;
      nearest = npc;
      least = distance;
    }
    return nearest;
  }

  SelectNpcByMid(modelId: number): void {
    this.SelectNpc(this.GetNpcInfoByMid(modelId));
  }

  ClickSceneNpc(npc: SceneNpc): void {
    this.SelectNpc(npc);
  }

  /** Who is too far away is walked to first. */
  SelectNpc(npc: SceneNpc | null): void {
    Mgr.map.SelTarget(npc);
    const player = Mgr.mainPlayer;
    if (!npc || !player) return;
    const [at, there] = [player.GetGridPt(), npc.GetGridPt()];
    if (Math.hypot(at.x - there.x, at.y - there.y) >= this.GetNpcTalkDis(npc.nBodyModelId))
      player.oCtrlAutoPath?.RunToPt(there, AutoPathParam.CreateSelectNpcInfo(npc));
    else player.TurnToObj(npc);
  }

  /** Everybody looks at who passes. */
  TurnToMainplayer(): void {
    for (const npc of Mgr.sceneObj.aNpcList) if (!this.IsNpcNoNeedTurnToPlayer(npc)) npc.TurnToObj(Mgr.mainPlayer);
  }

  /** Chests and herbs look at nobody. */
  IsNpcNoNeedTurnToPlayer({ nBodyModelId }: SceneNpc): boolean {
    return nBodyModelId === chestId || (Q_npc.Get(nBodyModelId)?.q_collecttime ?? 0) > 0;
  }
}
