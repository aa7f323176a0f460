import { MAnimationObject } from '#engine/animation/animationObject';
import { ToolMap } from '#engine/common/toolMap';
import { EffectUtil } from '#game/base/effect/effectUtil';
import type { Q_map_transfer } from '#game/data/bean/maps';
import { Q_monster } from '#game/data/bean/monsters';
import { Mgr } from '#game/main/mgr';
import { CreateBarText } from './control/sceneNameBar';
import { SceneEffectObject } from './obj/sceneEffectObject';

/** A boss that comes back on a fixed cell. `alive` is 1 while it is there. */
export interface RespawningBoss {
  modeldId: number;
  x: number;
  y: number;
  alive: number;
}

/** `q_tran_type` of jump points. */
const jumpPointType = 1;
/** The effect that marks the place of a dead boss. */
const deadBossEffectId = 8;
const standAction = 'stand5';
const respawnTextColor = 0x01ab25;

/** Marks that the client puts on the ground: at exits, and where bosses will come back. */
export const MapMarks = {
  aSceneTransportEff: [] as SceneEffectObject[],
  /** The exits of this map. */
  transferArr: [] as Q_map_transfer[],
  /** Those of them that are jump points, which throw the player to another place. */
  jumpTransferArr: [] as Q_map_transfer[],
  bossDieEffect: [] as MAnimationObject[],

  CreateSceneTransport(): void {
    const map = Mgr.sceneMap;
    map.transferArr = map.GetTranferListByMapId(map.nMapId);
    map.jumpTransferArr = map.transferArr.filter((way) => way.q_tran_type === jumpPointType);
    for (const exit of map.transferArr) {
      const mark = new SceneEffectObject();
      const pt = ToolMap.GridPt2PixPt(exit.q_tran_from_x, exit.q_tran_from_y, true);
      const effecttype = EffectUtil.ENUM_TYPE_OTHER;
      mark.SetData({ type: 0, effectid: exit.q_tran_icon ?? '', effecttype, actionname: standAction, dir: 0, pt });
      Mgr.sceneLayer.AddBottom(mark);
      map.aSceneTransportEff.push(mark);
    }
  },

  RemoveSceneTransport(): void {
    const map = Mgr.sceneMap;
    for (const mark of map.aSceneTransportEff) mark.Dispose();
    map.aSceneTransportEff = [];
    map.transferArr = [];
    map.jumpTransferArr = [];
  },

  /** The first list on a map sets the marks; later ones show and hide them. */
  RefreshbossDieEffect(bossInfos: readonly RespawningBoss[]): void {
    const marks = Mgr.sceneMap.bossDieEffect;
    bossInfos.forEach((boss, i) => {
      marks[i] ??= CreateBossMark(boss);
      marks[i].visible = boss.alive !== 1;
    });
  },

  RemovebossDieEffect(): void {
    for (const mark of Mgr.sceneMap.bossDieEffect) mark.Dispose();
    Mgr.sceneMap.bossDieEffect = [];
  },
};

function CreateBossMark({ modeldId, x, y }: RespawningBoss): MAnimationObject {
  const mark = new MAnimationObject();
  mark.SetPixPt(ToolMap.GridPt2PixPt(x, y, true));
  Mgr.sceneLayer.AddBottom(mark);
  const AddLabels = () => {
    [Q_monster.Get(modeldId)?.q_name ?? '', '等待刷新'].forEach((text, row) => {
      const label = CreateBarText(respawnTextColor);
      label.text = text;
      label.setPosition(mark.width / 2, (mark.height - mark.GetHeight()) / 2 - row * label.height);
      mark.addChild(label);
    });
  };
  mark.loadCallback = AddLabels;
  mark.SetResUrlBase(EffectUtil.GetEffectUrl(EffectUtil.ENUM_TYPE_OTHER, deadBossEffectId));
  mark.DoAction(standAction, 0);
  // If the animation was loaded already, `loadCallback` isn't called.
  if (mark.frame) AddLabels();
  return mark;
}
