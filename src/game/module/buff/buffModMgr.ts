import type { Long } from '#engine/net/long';
import { Fq } from '#engine/tool/fq';
import type { SceneFightObject } from '#game/base/scene/obj/sceneFightObject';
import { BuffVo } from '#game/data/buffVo';
import { Mgr } from '#game/main/mgr';
import {
  type BuffInfo,
  ReqBuffInfoMessage,
  ReqShowBuffInfoMessage,
  type ResAddBuffMessage,
  type ResBuffInfoMessage,
  type ResBuffsMessage,
  type ResChangeBuffMessage,
  type ResRemoveBuffMessage,
  type ResShowBuffInfoMessage,
} from './buffMessages';
import { BuffUtil } from './buffUtil';

const hidden = 0;

const Find = (id: Long) => Mgr.sceneObj.FindObject<SceneFightObject>(id.toGID());

/** Puts the buffs that the server tells of on those who have them. */
export class BuffModMgr {
  RecvResBuffsMessage({ fightState, buff }: ResBuffsMessage): void {
    const player = Mgr.mainPlayer;
    if (!player) return;
    player.RemoveAllBuff();
    player.nBuffState = fightState;
    for (const info of buff) this._Put(player, info);
  }

  /** Some work in secret. */
  private _Put(object: SceneFightObject, info: BuffInfo): void {
    const vo = new BuffVo(info);
    if ((vo.Model()?.q_cast_type ?? hidden) !== hidden) object.AddBuff(vo);
  }

  RecvResAddBuffMessage(message: ResAddBuffMessage): void {
    this._Change(message);
  }

  RecvResChangeBuffMessage(message: ResChangeBuffMessage): void {
    this._Change(message);
  }

  private _Change({ personId, fightState, buff }: ResAddBuffMessage | ResChangeBuffMessage): void {
    const object = Find(personId);
    if (!object) return;
    object.nBuffState = fightState;
    this._Put(object, buff);
    Mgr.map.UpdateBuff(object);
  }

  RecvResRemoveBuffMessage({ personId, fightState, buffId }: ResRemoveBuffMessage): void {
    const object = Find(personId);
    if (!object) return;
    object.nBuffState = fightState;
    object.DelBuff(buffId);
    Mgr.map.UpdateBuff(object);
  }

  RecvResBuffInfoMessage({ remain, value }: ResBuffInfoMessage): void {
    Fq.Log(`buff ${remain} ${value}`);
  }

  RecvResShowBuffInfoMessage({ personId, buffs }: ResShowBuffInfoMessage): void {
    const object = Find(personId);
    if (object) for (const vo of BuffUtil.BuffInfoToVo(buffs)) object.AddBuff(vo);
  }

  SendReqBuffInfoMessage(buffId: Long): void {
    Mgr.msgMgr.Send(new ReqBuffInfoMessage({ buffId }));
  }

  SendReqShowBuffInfoMessage(personId: Long): void {
    Mgr.msgMgr.Send(new ReqShowBuffInfoMessage({ personId }));
  }
}
