import { TimerUtil } from '#engine/utils/timerUtil';
import { AutoPathParam } from '#game/base/scene/control/autoPathParam';
import { Q_global } from '#game/data/bean/global';
import { KindOfMap } from '#game/data/mapKinds';
import { Mgr } from '#game/main/mgr';
import { EnumZoneActiveType } from '#game/module/majorevents/enumZoneActiveType';
import type { MajorEventInfo } from '#game/module/majorevents/majoreventsMessages';
import { ParseUtil } from '#game/utils/parseUtil';
import type { ResGuardCpitalInfoToClientMessage, ResGuardCpitalTimeInfoToClientMessage } from './guardcpitalMessages';

const eastWavesGlobalId = 1018;
const westWavesGlobalId = 1019;
const roadsGlobalId = 1028;
const chestsGlobalId = 1023;
/** How often auto-fight searches for a chest. */
const chestSearchMs = 1000;
const maxChestCells = 20;
const beginSignal = -1;
const endSignal = -2;
const { TYPE_GUARDCPITAL } = EnumZoneActiveType;

const ReadGlobalList = (row: number): number[][] => ParseUtil.ReadList(Q_global.Get(row)?.q_string_value);

/** The siege (守卫京城): the current wave, and how many of its monsters have been killed. */
export class GuardcpitalModMgr {
  __nextRoundTime = 0;
  private __round = 0;
  private __killList: readonly number[] = [];
  private _monsterNumHash: readonly ReadonlyMap<number, number>[] | null = null;
  /** True once the player has gone to the siege by the event's own buttons, until it ends or the player leaves its map. */
  isGoToActive = false;
  /** Frame time of the last search for a chest. */
  private nLastTime = Number.NEGATIVE_INFINITY;

  Reset(): void {
    this.__killList = [];
  }

  OnMapEntered(): void {
    if (!this.CheckPlayerInActivityMap()) this.isGoToActive = false;
  }

  GetCurrentRound = (): number => this.__round;
  GetKillTargetList = (): readonly number[] => this.__killList;

  /** For each wave: monster models, and how many of each must be killed. */
  GetMonsterConfigHashMap(): readonly ReadonlyMap<number, number>[] {
    this._monsterNumHash ??= this._ReadWaves();
    return this._monsterNumHash;
  }

  private _ReadWaves(): ReadonlyMap<number, number>[] {
    const [eastWaves, westWaves] = [ReadGlobalList(eastWavesGlobalId), ReadGlobalList(westWavesGlobalId)];
    return Array.from({ length: Math.max(eastWaves.length, westWaves.length) }, (_, i) => {
      const monsters = [eastWaves[i], westWaves[i]].filter(Boolean).map(([model, needed]) => [model, needed] as const);
      return new Map(monsters.sort(([a], [b]) => a - b));
    });
  }

  CheckPlayerInActivityMap(): boolean {
    return Mgr.sceneMap.nMapId === Q_global.Get(roadsGlobalId)?.q_int_value;
  }

  /** Returns the event while it is on and the player is on its map, otherwise false. */
  CheckActivityIsOpen(): MajorEventInfo | false {
    return this.CheckPlayerInActivityMap() && Mgr.majorevents.GetRunningEvent(TYPE_GUARDCPITAL);
  }

  /** True if the player defends the town. In an ordinary one players also have quests during the siege. */
  IsTakingPart(): boolean {
    return !!this.CheckActivityIsOpen() && (this.isGoToActive || KindOfMap(Mgr.sceneMap.nMapId) === 'siege');
  }

  /** Sends the player to the end of a road, to fight there. */
  AutoPath2ActivityRange(index: number): void {
    const [, x, y] = ReadGlobalList(roadsGlobalId)[index] ?? [];
    const mapId = Q_global.Get(roadsGlobalId)?.q_int_value;
    if (!mapId || x === undefined) return;
    Mgr.player.StopAll(this.CheckPlayerInActivityMap());
    this.isGoToActive = true;
    Mgr.mainPlayer?.oCtrlAutoPath?.MoveByCrossMap(mapId, { x, y }, AutoPathParam.CreateAutoFight(), '');
  }

  /** Sends the player to the nearest road, or to a random one from another map. */
  Fly2ActivityArea(): void {
    const roads = ReadGlobalList(roadsGlobalId);
    const playerCell = Mgr.mainPlayer?.GetGridPt();
    const DistanceTo = ([, x, y]: number[]) => Math.hypot(x - playerCell!.x, y - playerCell!.y);
    const isOnMap = playerCell && this.CheckPlayerInActivityMap();
    const nearestIndex = isOnMap ? roads.indexOf([...roads].sort((a, b) => DistanceTo(a) - DistanceTo(b))[0]) : -1;
    this.AutoPath2ActivityRange(isOnMap ? nearestIndex : Math.floor(Math.random() * roads.length));
  }

  private _chestModelIds: number[] = [];

  /** Models of the chests that rebels drop. They are cached: every NPC that comes into sight is compared with them. */
  GetNpcIdList(): number[] {
    if (!this._chestModelIds.length) this._chestModelIds = ReadGlobalList(chestsGlobalId).map(([model]) => model);
    return this._chestModelIds;
  }

  /** Collects a near chest during auto-fight, once the wave is beaten. Returns true if the player is sent to one. */
  CheckAutoCollectChests(): boolean {
    if (!this.CheckActivityIsOpen() || Mgr.npc.isCollection) return false;
    const now = TimerUtil.GetGameTimer();
    if (this.nLastTime + chestSearchMs > now) return false;
    this.nLastTime = now;
    const player = Mgr.mainPlayer;
    if (!player) return false;
    const chest = Mgr.sceneObj.GetNearestNpc(this.GetNpcIdList());
    const playerCell = player.GetGridPt();
    const chestCell = chest?.GetGridPt();
    if (!chest || !chestCell || Math.hypot(playerCell.x - chestCell.x, playerCell.y - chestCell.y) >= maxChestCells)
      return false;
    player.oCtrlAutoPath?.RunToPt(chestCell, AutoPathParam.CreateSelectNpcInfo(chest));
    return true;
  }

  RecvResGuardCpitalInfoToClientMessage({ round, killList }: ResGuardCpitalInfoToClientMessage): void {
    this.__round = round;
    this.__killList = killList;
    Mgr.task._taskTrackPanel?.UpdateView();
  }

  RecvResGuardCpitalTimeInfoToClientMessage({ nextRoundTime }: ResGuardCpitalTimeInfoToClientMessage): void {
    if (nextRoundTime === beginSignal) {
      this._ShowCue();
      return;
    }
    if (nextRoundTime === endSignal) this.OnEventEnded();
    else this.__nextRoundTime = nextRoundTime;
    Mgr.task._taskTrackPanel?.UpdateView();
  }

  StopDefending(): void {
    this.isGoToActive = false;
  }

  /** Called for each sign of the siege's end, since a lost connection may hide one of them. */
  OnEventEnded(): void {
    this.StopDefending();
  }

  /** Shows the event's cue to a player who is on another map. */
  private _ShowCue(): void {
    const event = Mgr.majorevents.GetActivityInfoByType(TYPE_GUARDCPITAL);
    if (event && !this.CheckPlayerInActivityMap()) Mgr.activeMark.Show(TYPE_GUARDCPITAL, event);
  }
}
