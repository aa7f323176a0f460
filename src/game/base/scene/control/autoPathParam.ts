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

  /** True if an NPC will speak to the player there. */
  leadsToNpc: boolean;

  constructor(
    public nType = 0,
    public data: unknown = null,
  ) {
    this.leadsToNpc = nType === AutoPathParam.ENDDO_SELECT_NPC || nType === AutoPathParam.ENDDO_SELECT_NPCINFO;
  }

  static CreateSelectNpc = (modelId: number): AutoPathParam =>
    new AutoPathParam(AutoPathParam.ENDDO_SELECT_NPC, modelId);
  /** Keeps the id only: if the NPC leaves meanwhile, its pooled object may show another one. */
  static CreateSelectNpcInfo = ({ nGid }: SceneNpc): AutoPathParam =>
    new AutoPathParam(AutoPathParam.ENDDO_SELECT_NPCINFO, nGid);
  static CreateAutoFight = (): AutoPathParam => new AutoPathParam(AutoPathParam.ENDDO_AUTO_FIGHT);
  static CreateCallBack = (func: () => void, target: unknown = null): AutoPathParam =>
    new AutoPathParam(AutoPathParam.ENDDO_CALLBACK, { func, target });

  Execute(): void {
    switch (this.nType) {
      case AutoPathParam.ENDDO_SELECT_NPC:
        Mgr.npc.SelectNpcByMid(this.data as number);
        break;
      case AutoPathParam.ENDDO_SELECT_NPCINFO: {
        const npc = this._FindNpc();
        if (npc) Mgr.npc.SelectNpc(npc);
        break;
      }
      case AutoPathParam.ENDDO_AUTO_FIGHT:
        Mgr.player.FightHere();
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
    const npc = this.nType === AutoPathParam.ENDDO_SELECT_NPCINFO && this._FindNpc();
    return npc ? Mgr.npc.GetNpcTalkDis(npc.nBodyModelId) : 0;
  }

  private _FindNpc = () => Mgr.sceneObj.FindObject<SceneNpc>(this.data as number);
}

export const AutoPathParamNONE = new AutoPathParam();
