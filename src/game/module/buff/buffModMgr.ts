/*
 * Turns buff messages into changes on the scene objects they concern. Objects are looked up by id,
 * and a message about one that isn't found is dropped silently. When a single buff begins, changes
 * or ends, the fight state is set first, then the buff is added or removed, then the map updates
 * that object. The fight state is taken whole from the message and is not worked out from the
 * buffs.
 */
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

/** The value of `q_cast_type` for buffs that aren't shown. */
const hiddenCastType = 0;

const FindObject = (id: Long) => Mgr.sceneObj.FindObject<SceneFightObject>(id.toGID());

/** Adds, updates and removes buffs of the objects on the map, as the server says. */
export class BuffModMgr {
  RecvResBuffsMessage({ fightState, buff }: ResBuffsMessage): void {
    const player = Mgr.mainPlayer;
    if (!player) return;
    // The message holds the full list, so the old buffs go first; otherwise ended ones would stay
    // beside the new.
    player.RemoveAllBuff();
    player.SetBuffState(fightState);
    for (const info of buff) this._AddBuff(player, info);
  }

  /** Adds the buff, unless its kind isn't shown. */
  private _AddBuff(object: SceneFightObject, info: BuffInfo): void {
    const vo = new BuffVo(info);
    // A buff without a model counts as hidden. Only the buff itself is skipped: the callers have
    // already set the fight state, which applies all the same.
    if ((vo.Model()?.q_cast_type ?? hiddenCastType) !== hiddenCastType) object.AddBuff(vo);
  }

  RecvResAddBuffMessage(message: ResAddBuffMessage): void {
    this._UpdateBuff(message);
  }

  RecvResChangeBuffMessage(message: ResChangeBuffMessage): void {
    this._UpdateBuff(message);
  }

  private _UpdateBuff({ personId, fightState, buff }: ResAddBuffMessage | ResChangeBuffMessage): void {
    const object = FindObject(personId);
    if (!object) return;
    object.SetBuffState(fightState);
    this._AddBuff(object, buff);
    Mgr.map.UpdateBuff(object);
  }

  RecvResRemoveBuffMessage({ personId, fightState, buffId }: ResRemoveBuffMessage): void {
    const object = FindObject(personId);
    if (!object) return;
    object.SetBuffState(fightState);
    object.DelBuff(buffId);
    Mgr.map.UpdateBuff(object);
  }

  RecvResBuffInfoMessage({ remain, value }: ResBuffInfoMessage): void {
    Fq.Log(`buff ${remain} ${value}`);
  }

  /**
   * Adds each buff in the message without the `q_cast_type` test, and leaves the fight state
   * alone, since the message carries none.
   */
  RecvResShowBuffInfoMessage({ personId, buffs }: ResShowBuffInfoMessage): void {
    const object = FindObject(personId);
    if (object) for (const vo of BuffUtil.BuffInfoToVo(buffs)) object.AddBuff(vo);
  }

  SendReqBuffInfoMessage(buffId: Long): void {
    Mgr.msgMgr.Send(new ReqBuffInfoMessage({ buffId }));
  }

  SendReqShowBuffInfoMessage(personId: Long): void {
    Mgr.msgMgr.Send(new ReqShowBuffInfoMessage({ personId }));
  }
}
