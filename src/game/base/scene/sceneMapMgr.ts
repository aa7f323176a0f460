import { LoadMgr, LoadPriority_Prior } from '#engine/loader/loadMgr';
import { WebFiles } from '#engine/loader/webFiles';
import { Inflate } from '#engine/net/inflate';
import { MMapChunk } from '#engine/scene/mapChunk';
import { MMapGrid } from '#engine/scene/mapGrid';
import { Fq } from '#engine/tool/fq';
import { ErrorText } from '#engine/tool/toolBase';
import { TimeTaskMgr } from '#engine/utils/timeTaskMgr';
import { Q_map } from '#game/data/bean/maps';
import { Mgr } from '#game/main/mgr';
import type { Point } from '#platform/point';
import type { Texture } from '#platform/texture';
import { EngineCost } from '../../../gameConfig';
import { EnterMap } from './enterMap';
import { MapLife } from './mapLife';
import { MapMarks } from './mapMarks';
import { MapQuery } from './mapQuery';

const chunkSize = 1024;
const firstMap = -1;
/** With the last one it is seen. */
const changeSteps = 4;
const footLight = 'res/other/foot.png';

const DataUrl = (mapRes: number) => `res/data/map/${mapRes}.res`;
const ThumbnailsUrl = (mapRes: number) => `res/map/${mapRes}/thumbnails.jpg`;

/** One change of map: the loads that belong to it come to nothing once another has begun. */
interface MapChange {
  bDispose: boolean;
}

/** Which map the player is on, and the way from one to another. */
export const SceneMapMgr = {
  ...MapQuery,
  ...MapMarks,
  EnterMap,

  /** 0 while there is no map. */
  nMapId: 0,
  /** All of the map is there: coming to it again loads nothing. */
  bMapLoaded: false,
  nMapResId: 0,
  sMapName: '',
  nCurSceneW: 0,
  nCurSceneH: 0,
  /** The whole map is safe. */
  bMapSelf: false,
  sUrlData: '',
  sUrlThumbnails: '',
  line: 0,
  /** The player is on his way to another map: nobody else appears, and nothing begins by itself. */
  bChangingState: false,
  nChangeMapType: firstMap,
  bMapResObject: { bDispose: false } as MapChange,
  oMapGrid: MMapGrid,
  oMapShow: MMapChunk,
  /** Further milliseconds until the player lands; the dungeon's countdown sets it. */
  enterMapTime: 0,

  Init() {
    MMapGrid.Init().NO_BLOCK = false;
    MMapChunk.Init(Mgr.sceneLayer.oLayerMap, Mgr.sceneLayer.oLayerTop);
    return SceneMapMgr;
  },

  OnFrame(): void {
    MMapChunk.OnFrame();
  },

  /** Whom, or which place of the scene, the camera follows. */
  SetLookMapMiddle(target?: Point | null): void {
    MMapChunk.SetLookTarget(target ?? null);
  },

  /** The kind of dungeon that the map is; 0 for a field. */
  get ZoneType(): number {
    return SceneMapMgr.GetZoneTypeByMapId(SceneMapMgr.nMapId);
  },

  GetSceneWidth: (): number => SceneMapMgr.nCurSceneW,
  GetSceneHeight: (): number => SceneMapMgr.nCurSceneH,

  /** Type -1 after the login, -2 after a reconnection on the same map, else what the server calls it. */
  DoChangeMap(mapId: number, type: number): void {
    Mgr.map.CancelMapTimers();
    LoadMgr.Hurry(true);
    // What was refused on the last map may be there by now.
    LoadMgr.ForgetFailures();
    if (type >= 0) Mgr.login.ShowLogin().ShowProgress(changeSteps);
    Mgr.uiMgr.HidePanelByType('TaskNpcTalkMainExt');
    TimeTaskMgr.RemoveTaskByType(TimeTaskMgr.TYPE_SCENE);
    Mgr.sceneObj.RemoveAllRoundObject();
    SceneMapMgr.RemoveSceneTransport();
    SceneMapMgr.RemovebossDieEffect();
    SceneMapMgr.nChangeMapType = type;
    // A login ends the way on which the last connection was lost: the player's record places him and his companions.
    if (type < 0) SceneMapMgr.bChangingState = false;
    Mgr.map.SelTarget(null);
    // Nobody comes along whom he has fought.
    Mgr.mainPlayer?.oCtrlAutoFight?.ClearLockAutoAttackTarget();
    Mgr.sceneAction.oCtrlObject = null;
    if (mapId === SceneMapMgr.nMapId && SceneMapMgr.bMapLoaded) SceneMapMgr.OnChangeMapEnd();
    else SceneMapMgr.ChangeMap(mapId);
  },

  ChangeMap(mapId: number): void {
    SceneMapMgr.ClearCurMap();
    SceneMapMgr.bMapResObject = { bDispose: false };
    SceneMapMgr.nMapId = mapId;
    const row = Q_map.Get(mapId);
    if (!row) {
      Mgr.tips.Tell(`Q_map isNull !!!!!!!  ${mapId}`);
      return;
    }
    SceneMapMgr.sMapName = row.q_map_name ?? '';
    SceneMapMgr.nCurSceneW = row.q_map_width;
    SceneMapMgr.nCurSceneH = row.q_map_height;
    SceneMapMgr.nMapResId = row.q_mapresid;
    SceneMapMgr.bMapSelf = row.q_map_safe === 1;
    SceneMapMgr.sUrlData = DataUrl(row.q_mapresid);
    SceneMapMgr.sUrlThumbnails = ThumbnailsUrl(row.q_mapresid);
    Mgr.gameSoundMgr.StopAllSound();
    SceneMapMgr.PrepareMapRes(SceneMapMgr.bMapResObject);
  },

  /** A map that will be entered as soon as the rest is there. */
  Foresee(mapId: number): void {
    const resId = Q_map.Get(mapId)?.q_mapresid;
    if (resId) LoadMgr.PreloadFiles([DataUrl(resId), ThumbnailsUrl(resId), footLight]);
  },

  // One after the other. What the cache has comes within the call, so a whole change can happen inside `DoChangeMap`.

  PrepareMapRes(change: MapChange): void {
    LoadMgr.LoadBinary(SceneMapMgr.sUrlData, change, LoadPriority_Prior, {
      complete: (bytes: Uint8Array) => !change.bDispose && SceneMapMgr.OnMapResLoaded(change, bytes),
      error: () => !change.bDispose && SceneMapMgr.OnMapResMissing(),
      patient: true,
    });
  },

  /** Whoever has read it has it tried once more: there is nothing else that he could do. */
  OnMapResMissing(): void {
    const { nMapId, nMapResId } = SceneMapMgr;
    Mgr.tips.Tell(`缺少地图资源 : ${nMapId}  resId: ${nMapResId}`, () => {
      if (SceneMapMgr.nMapId !== nMapId || SceneMapMgr.bMapLoaded) return;
      LoadMgr.ForgetFailures();
      // What has come may be damaged: the next one comes from the server again.
      LoadMgr.ReleaseCacheRes(SceneMapMgr.sUrlData, null, true);
      WebFiles.Discard(SceneMapMgr.sUrlData);
      SceneMapMgr.ChangeMap(nMapId);
    });
  },

  OnMapResLoaded(change: MapChange, bytes: Uint8Array | null): void {
    Mgr.login.AddProgress();
    if (!bytes?.length) {
      Fq.Error('map grids is null');
      SceneMapMgr.OnMapResMissing();
      return;
    }
    const Next = (texture?: Texture) => {
      if (change.bDispose) return;
      MMapChunk.SetThumbnails(texture ?? null);
      SceneMapMgr.PrepareMapFootLight(change, bytes);
    };
    LoadMgr.LoadImage(SceneMapMgr.sUrlThumbnails, change, LoadPriority_Prior, { complete: Next, error: () => Next() });
  },

  /** The same on all maps, so it is kept for good. */
  PrepareMapFootLight(change: MapChange, bytes: Uint8Array): void {
    const Next = (texture?: Texture) => {
      if (change.bDispose) return;
      if (!texture) Fq.Error(`FootImageError Load Error : ${SceneMapMgr.nMapId}`);
      MMapChunk.SetFootLight(texture ?? null);
      SceneMapMgr.PrepareMapResComplete(bytes);
    };
    LoadMgr.LoadImage(footLight, SceneMapMgr, LoadPriority_Prior, { complete: Next, error: () => Next() });
  },

  PrepareMapResComplete(bytes: Uint8Array): void {
    Mgr.login.AddProgress();
    let cells: Uint8Array;
    try {
      cells = Inflate(bytes);
    } catch (error) {
      Fq.Error(ErrorText(`map ${SceneMapMgr.nMapId}`, error));
      SceneMapMgr.OnMapResMissing();
      return;
    }
    const { nMapResId, nCurSceneW, nCurSceneH } = SceneMapMgr;
    MMapGrid.LoadMap(nMapResId, nCurSceneW, nCurSceneH, cells);
    MMapChunk.isWeb = EngineCost.engieType === EngineCost.TYPE_WEB;
    MMapChunk.ChangeMap(nMapResId, nCurSceneW, nCurSceneH, chunkSize, chunkSize);
    SceneMapMgr.bMapLoaded = true;
    MapLife.Show(nMapResId);
    SceneMapMgr.OnChangeMapEnd();
    Mgr.login.AddProgress();
  },

  /** From here on it is the server's turn: it tells where the player enters. */
  OnChangeMapEnd(): void {
    // The server has sent the player on meanwhile: it would take this word for the next map's.
    if (Mgr.map.waitChangeMapTimer) return;
    if (SceneMapMgr.nChangeMapType === firstMap) Mgr.login.SendReqLoadFinishMessage();
    else Mgr.map.SendReqLoadFinishForChangeMapMessage();
  },

  ClearCurMap(): void {
    SceneMapMgr.bMapResObject.bDispose = true;
    if (!SceneMapMgr.nMapId) return;
    MapLife.Clear();
    MMapGrid.Clear();
    MMapChunk.Clear();
    Mgr.gameSoundMgr.CleanAllSound();
    SceneMapMgr.nMapId = 0;
    SceneMapMgr.bMapLoaded = false;
  },
};
