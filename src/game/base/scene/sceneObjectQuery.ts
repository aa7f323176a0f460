import { Q_npc } from '#game/data/bean/npcs';
import { Mgr } from '#game/main/mgr';
import type { Point } from '#platform/point';
import { sightCells } from './inWindow';
import type { SceneActiveObject } from './obj/sceneActiveObject';
import type { SceneBaseObject } from './obj/sceneBaseObject';
import type { SceneMonster } from './obj/sceneMonster';
import { chestNpcId, type SceneNpc } from './obj/sceneNpc';
import type { ScenePlayer } from './obj/scenePlayer';

// Like `sightCells`, for monsters in dungeons and for players:
const dungeonSightCells = 99;
const playerSightCells = 30;
/** Model of the guild flag, a monster that can only be attacked in the city war. */
const guildFlagModelId = 6000;

/** The object nearest to the local player, if it is closer than the limit. */
function FindNearest<T extends SceneBaseObject>(
  objects: readonly T[],
  limit: number,
  isCandidate: (object: T) => boolean,
): T | null {
  const player = Mgr.mainPlayer;
  if (!player) return null;
  const playerCell = player.GetGridPt();
  let nearest: T | null = null;
  let nearestDistance = limit;
  for (const object of objects) {
    if (!isCandidate(object)) continue;
    const objectCell = object.GetGridPt();
    const distance = Math.hypot(objectCell.x - playerCell.x, objectCell.y - playerCell.y);
    if (distance >= nearestDistance) continue;
    nearest = object;
    nearestDistance = distance;
  }
  return nearest;
}

/** True for NPCs with a quest mark, chests and things to gather. */
const IsInteractive = (object: SceneBaseObject): boolean =>
  Mgr.sceneObj.aNpcList.some(
    (npc) =>
      npc === object &&
      (!!npc.taskImage || npc.nBodyModelId === chestNpcId || !!Q_npc.Get(npc.nBodyModelId)?.q_collecttime),
  );

const CanBeFought = (monster: SceneMonster) =>
  (monster.nBodyModelId !== guildFlagModelId || Mgr.kingguild.isOnWarMap) &&
  !monster.IsFriend() &&
  !monster.IsDeadState();

/** False for monsters that can't be fought, or that the server doesn't let the player attack any more. */
const CanBeHunted = (monster: SceneMonster) =>
  CanBeFought(monster) && !Mgr.mainPlayer?.oCtrlAutoFight?.refusedTargetGids.has(monster.nGid);

/** Finds objects near the player, and under a touch. */
export const SceneObjectQuery = {
  GetNearestNpc: (modelIds?: readonly number[] | null): SceneNpc | null =>
    FindNearest(Mgr.sceneObj.aNpcList, sightCells, (npc) => !modelIds || modelIds.includes(npc.nBodyModelId)),

  GetNearestMonster: (
    filter?: ((monster: SceneMonster) => boolean) | null,
    modelId?: number | null,
  ): SceneMonster | null =>
    FindNearest(
      Mgr.sceneObj.aMonsterList,
      Mgr.zone.IsInZoneMap() ? dungeonSightCells : sightCells,
      (monster) =>
        (!modelId || monster.nBodyModelId === modelId) && CanBeHunted(monster) && (!filter || filter(monster)),
    ),

  GetNearestPlayer: (filter?: ((player: ScenePlayer) => boolean) | null): ScenePlayer | null =>
    FindNearest(
      Mgr.sceneObj.aPlayerList,
      playerSightCells,
      (player) => !player.IsDeadState() && (!filter || filter(player)),
    ),

  /** Returns the next nearest monster at each call, until all have been chosen once. */
  SelNeerMonster(): SceneMonster | null {
    const { _selectedMonsterHash: chosen, aMonsterList: monsters } = Mgr.sceneObj;
    let lastMonster: SceneMonster | null = null;
    const nextMonster = FindNearest(
      monsters,
      sightCells,
      (monster) => CanBeFought(monster) && !chosen.has(monster.nGid),
    );
    if (!nextMonster) {
      chosen.clear();
      for (const monster of monsters) if (FindNearest([monster], sightCells, CanBeFought)) lastMonster = monster;
    }
    const monster = nextMonster ?? lastMonster;
    if (monster) chosen.add(monster.nGid);
    return monster;
  },

  /** Lets `SelNeerMonster` choose the monster again. */
  ForgetSelected(gid: number): void {
    Mgr.sceneObj._selectedMonsterHash.delete(gid);
  },

  /** The object at a point in map pixels. Hidden ones are ignored, as is the local player if there is anything else. */
  FindMouseObj(point: Point): SceneBaseObject | null {
    const objectsAtPoint = Mgr.sceneObj.oAllObjectHashList.aList.filter(
      (object) => !object.bNonMouseHit && !(object as SceneActiveObject).bHided && object.CheckLocalBounding(point),
    );
    const others = objectsAtPoint.filter((object) => object !== Mgr.mainPlayer);
    // A useful object can be tapped behind other players, but not behind a monster.
    const isMonsterOnTop = Mgr.sceneObj.aMonsterList.some((monster) => monster === others[0]);
    return (isMonsterOnTop ? null : others.find(IsInteractive)) ?? others[0] ?? objectsAtPoint[0] ?? null;
  },

  CheckMouseObj: (point: Point): SceneBaseObject | null =>
    SceneObjectQuery.SetMouseObj(SceneObjectQuery.FindMouseObj(point)),

  SetMouseObj(object: SceneBaseObject | null): SceneBaseObject | null {
    const { sceneObj } = Mgr;
    if (object === sceneObj.oMouseObj) return object;
    sceneObj.oMouseObj?.OnMouseOut();
    sceneObj.oMouseObj = object;
    object?.OnMouseIn();
    return object;
  },

  GetMouseObj: (): SceneBaseObject | null => Mgr.sceneObj.oMouseObj,
};
