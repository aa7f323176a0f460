import { TimerUtil } from '#engine/utils/timerUtil';
import { AutoPathParam } from '#game/base/scene/control/autoPathParam';
import type { SceneMainPlayer } from '#game/base/scene/obj/sceneMainPlayer';
import { Q_global } from '#game/data/bean/global';
import { Mgr } from '#game/main/mgr';
import { EnumZoneActiveType } from '#game/module/majorevents/enumZoneActiveType';
import type { MajorEventInfo } from '#game/module/majorevents/majoreventsMessages';
import type { ResGuardCpitalInfoToClientMessage, ResGuardCpitalTimeInfoToClientMessage } from './guardcpitalMessages';

const [eastRow, westRow, groundRow, chestRow] = [1018, 1019, 1028, 1023];
/** In milliseconds, and in cells. */
const [lookEach, sight] = [1000, 20];
/** In cells: whoever is no farther from a road's end stands on it. */
const near = 6;
const [begins, over] = [-1, -2];
const { TYPE_GUARDCPITAL } = EnumZoneActiveType;

const ListOf = (row: number): number[][] => JSON.parse(Q_global.Get(row)?.q_string_value ?? '[]');

/** The defence of the town: which wave has come, and how many of it are beaten. */
export class GuardcpitalModMgr {
  __nextRoundTime = 0;
  private __round = 0;
  private __killList: readonly number[] = [];
  private _monsterNumHash: readonly ReadonlyMap<number, number>[] | null = null;
  /** Frame time of the last look for a chest. */
  private nLastTime = Number.NEGATIVE_INFINITY;

  Reset(): void {
    this.__round = this.__nextRoundTime = 0;
    this.__killList = [];
  }

  GetCurrentRound = (): number => this.__round;
  GetKillTargetList = (): readonly number[] => this.__killList;

  /** By wave, how many of each kind must be beaten. */
  GetMonsterConfigHashMap(): readonly ReadonlyMap<number, number>[] {
    this._monsterNumHash ??= this._Waves();
    return this._monsterNumHash;
  }

  private _Waves(): ReadonlyMap<number, number>[] {
    const [east, west] = [ListOf(eastRow), ListOf(westRow)];
    return Array.from({ length: Math.max(east.length, west.length) }, (_, i) => {
      const foes = [east[i], west[i]].filter(Boolean).map(([model, needed]) => [model, needed] as const);
      return new Map(foes.sort(([a], [b]) => a - b));
    });
  }

  CheckPlayerInActivityMap(): boolean {
    return Mgr.sceneMap.nMapId === Q_global.Get(groundRow)?.q_int_value;
  }

  /** Its record, while he is there and it goes on. */
  CheckActivityIsOpen(): MajorEventInfo | false {
    return this.CheckPlayerInActivityMap() && Mgr.majorevents.GetOpen(TYPE_GUARDCPITAL);
  }

  /** To the end of a road, and into the fight. */
  AutoPath2ActivityRange(index: number): void {
    const [, x, y] = ListOf(groundRow)[index] ?? [];
    const map = Q_global.Get(groundRow)?.q_int_value;
    if (!map || x === undefined) return;
    Mgr.mainPlayer?.oCtrlAutoPath?.MoveByCrossMap(map, { x, y }, AutoPathParam.CreateAutoFight(), '');
  }

  /** Whoever comes from elsewhere is needed at either of them. */
  Fly2ActivityArea(): void {
    const roads = ListOf(groundRow);
    const own = Mgr.mainPlayer?.GetGridPt();
    const Far = ([, x, y]: number[]) => Math.hypot(x - own!.x, y - own!.y);
    const isThere = own && this.CheckPlayerInActivityMap();
    const nearest = isThere ? roads.indexOf([...roads].sort((a, b) => Far(a) - Far(b))[0]) : -1;
    this.AutoPath2ActivityRange(isThere ? nearest : Math.floor(Math.random() * roads.length));
  }

  /** Whoever stands here without an aim, as after a reload, has come to fight all the same. */
  OnMapChanged(): void {
    const isUnderWay = !!Mgr.mainPlayer?.oCtrlAutoPath?.targetMapId || Mgr.player.isAutoFight;
    if (this.CheckActivityIsOpen() && !isUnderWay) this.Fly2ActivityArea();
  }

  private _chests: number[] = [];

  /** What rebels leave behind, by the models of the chests; asked of everybody who comes into sight. */
  GetNpcIdList(): number[] {
    if (!this._chests.length) this._chests = ListOf(chestRow).map(([model]) => model);
    return this._chests;
  }

  /** Whoever fights by himself takes what lies near, once the wave is beaten; true if he is on his way. */
  CheckAutoCollectChests(): boolean {
    if (!this.CheckActivityIsOpen() || Mgr.npc.isCollection) return false;
    const now = TimerUtil.GetGameTimer();
    if (this.nLastTime + lookEach > now) return false;
    this.nLastTime = now;
    const player = Mgr.mainPlayer;
    if (!player) return false;
    const chest = Mgr.sceneObj.GetNearestNpc(this.GetNpcIdList());
    const at = player.GetGridPt();
    const place = chest?.GetGridPt();
    if (!chest || !place || Math.hypot(at.x - place.x, at.y - place.y) >= sight) {
      this._SeekRebels(player);
      return false;
    }
    player.oCtrlAutoPath?.RunToPt(place, AutoPathParam.CreateSelectNpcInfo(chest));
    return true;
  }

  /** Nobody is in sight: whoever defends both roads goes where some are still to come. */
  private _SeekRebels(player: SceneMainPlayer): void {
    const foes = [...(this.GetMonsterConfigHashMap()[this.__round] ?? [])];
    const IsMissing = ([model, needed]: [number, number]) => {
      const at = this.__killList.indexOf(model);
      return at >= 0 && this.__killList[at + 1] < needed;
    };
    const [, x, y] = ListOf(groundRow)[foes.findIndex(IsMissing)] ?? [];
    const at = player.GetGridPt();
    if (x !== undefined && Math.hypot(at.x - x, at.y - y) > near) player.oCtrlAutoPath?.RunToPt({ x, y }, null, true);
  }

  RecvResGuardCpitalInfoToClientMessage({ round, killList }: ResGuardCpitalInfoToClientMessage): void {
    this.__round = round;
    this.__killList = killList;
    Mgr.task._taskTrackPanel?.UpdateView();
  }

  RecvResGuardCpitalTimeInfoToClientMessage({ nextRoundTime }: ResGuardCpitalTimeInfoToClientMessage): void {
    if (nextRoundTime === begins) {
      this._Call();
      return;
    }
    if (nextRoundTime !== over) this.__nextRoundTime = nextRoundTime;
    Mgr.task._taskTrackPanel?.UpdateView();
  }

  /** Whoever is elsewhere, and doesn't read it already. */
  private _Call(): void {
    const event = Mgr.majorevents.GetActivityInfoByType(TYPE_GUARDCPITAL);
    if (!event || this.CheckPlayerInActivityMap() || Mgr.activeMark.IsShown(TYPE_GUARDCPITAL)) return;
    Mgr.activeMark.Show(TYPE_GUARDCPITAL, event);
  }
}
