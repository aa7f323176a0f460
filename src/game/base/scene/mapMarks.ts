import { MAnimationObject } from '#engine/animation/animationObject';
import { ToolMap } from '#engine/common/toolMap';
import { EffectUtil } from '#game/base/effect/effectUtil';
import type { Q_map_transfer } from '#game/data/bean/maps';
import { Q_monster } from '#game/data/bean/monsters';
import { Mgr } from '#game/main/mgr';
import { CreateBarText } from './control/sceneNameBar';
import { SceneEffectObject } from './obj/sceneEffectObject';

/** A boss that respawns on a fixed cell. `alive` is 1 while it lives. */
export interface RespawningBoss {
  modeldId: number;
  x: number;
  y: number;
  alive: number;
}

/** `q_tran_type` of jump points. */
const jumpPointType = 1;
/** Number of the effect that is shown where a dead boss will respawn. */
const deadBossEffectId = 8;
const standAction = 'stand5';
const respawnTextColor = 0x01ab25;

/** The part of `Mgr.sceneMap` that shows ground marks: effects at exits, and where bosses will respawn. */
export const MapMarks = {
  /** The marks of `transferArr`, in the same order. */
  aSceneTransportEff: [] as SceneEffectObject[],
  /** The exits of this map. */
  transferArr: [] as Q_map_transfer[],
  /** The exits that are jump points: the player jumps from them to another cell of the map. */
  jumpTransferArr: [] as Q_map_transfer[],
  /** The marks of bosses that respawn. They are visible while the boss is dead. */
  bossDieEffect: [] as MAnimationObject[],

  /** Finds the exits of the current map, and puts a mark on each. */
  CreateSceneTransport(): void {
    const map = Mgr.sceneMap;
    map.transferArr = map.GetTranferListByMapId(map.nMapId);
    map.jumpTransferArr = map.transferArr.filter((exit) => exit.q_tran_type === jumpPointType);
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

  /**
   * Shows the marks of dead bosses, and hides the others. Until the map changes, `bossInfos` must always have the same
   * bosses in the same order.
   */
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

/** Creates the mark of a boss, with its name and the text that it will respawn. */
function CreateBossMark({ modeldId, x, y }: RespawningBoss): MAnimationObject {
  const mark = new MAnimationObject();
  mark.SetPixPt(ToolMap.GridPt2PixPt(x, y, true));
  Mgr.sceneLayer.AddBottom(mark);
  const AddLabels = () => {
    // Labels count from the lower left corner of the mark, whose middle is on the cell.
    const [cellX, cellY] = [mark.width / 2, mark.height / 2];
    // How far the flames rise above the cell, while `height` is that of the whole picture.
    const flamesRisePx = mark.GetHeight();
    // The labels begin at the lower edge of the burning ring, half as far below the cell as its flames rise above it.
    const firstRowY = cellY - flamesRisePx / 2;
    [Q_monster.Get(modeldId)?.q_name ?? '', '等待刷新'].forEach((text, row) => {
      const label = CreateBarText(respawnTextColor);
      label.text = text;
      label.setPosition(cellX, firstRowY - row * label.height);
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
