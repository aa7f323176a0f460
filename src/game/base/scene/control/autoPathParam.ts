import { Mgr } from '#game/main/mgr';
import type { SceneNpc } from '../obj/sceneNpc';

/** The action at the end of a walk. It has no state: several walks may share it, and it may run more than once. */
export class AutoPathParam {
  static readonly ENDDO_NORMAL_ATTACK = 1;
  static readonly ENDDO_TRY_MOVE_ATTACK = 2;
  static readonly ENDDO_SELECT_NPC = 3;
  static readonly ENDDO_AUTO_FIGHT = 4;
  static readonly ENDDO_CALLBACK = 5;
  static readonly ENDDO_SELECT_NPCINFO = 6;

  /** `nGid` of the NPC in `data`. If it leaves meanwhile, the pooled object may show another one. */
  private readonly _npcGid: number | undefined;

  constructor(
    public nType = 0,
    public data: unknown = null,
  ) {
    if (nType === AutoPathParam.ENDDO_SELECT_NPCINFO) this._npcGid = (data as SceneNpc).nGid;
  }

  static CreateSelectNpc = (modelId: number): AutoPathParam =>
    new AutoPathParam(AutoPathParam.ENDDO_SELECT_NPC, modelId);
  static CreateSelectNpcInfo = (npc: SceneNpc): AutoPathParam =>
    new AutoPathParam(AutoPathParam.ENDDO_SELECT_NPCINFO, npc);
  /** Against monsters of this model first. */
  static CreateAutoFight = (modelId = 0): AutoPathParam => new AutoPathParam(AutoPathParam.ENDDO_AUTO_FIGHT, modelId);
  static CreateCallBack = (func: () => void, target: unknown = null): AutoPathParam =>
    new AutoPathParam(AutoPathParam.ENDDO_CALLBACK, { func, target });

  Execute(): void {
    switch (this.nType) {
      case AutoPathParam.ENDDO_SELECT_NPC:
        Mgr.npc.SelectNpcByMid(this.data as number);
        break;
      case AutoPathParam.ENDDO_SELECT_NPCINFO: {
        const npc = this.data as SceneNpc;
        // The NPC may have left meanwhile.
        if (npc.parent && npc.nGid === this._npcGid) Mgr.npc.SelectNpc(npc);
        break;
      }
      case AutoPathParam.ENDDO_AUTO_FIGHT:
        Mgr.player.FightHere((this.data as number | null) ?? 0);
        break;
      case AutoPathParam.ENDDO_CALLBACK: {
        const { func, target } = this.data as { func: () => void; target: unknown };
        func.call(target);
      }
    }
  }

  /** How many cells before its target the walk may end. */
  GetNearDis(): number {
    if (this.nType === AutoPathParam.ENDDO_SELECT_NPC) return Mgr.npc.GetNpcTalkDis(this.data as number);
    if (this.nType === AutoPathParam.ENDDO_SELECT_NPCINFO)
      return Mgr.npc.GetNpcTalkDis((this.data as SceneNpc).nBodyModelId);
    return 0;
  }
}

export const AutoPathParamNONE = new AutoPathParam();
