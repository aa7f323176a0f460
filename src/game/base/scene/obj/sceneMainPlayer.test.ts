import { patch } from '../../../../../test/patch.ts';
import '#platform/headless';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { EnumActionType } from '#engine/animation/animationDefine';
import { LoadMgr } from '#engine/loader/loadMgr';
import { Long } from '#engine/net/long';
import { Fq } from '#engine/tool/fq';
import { TimerUtil } from '#engine/utils/timerUtil';
import { AttributeData } from '#game/data/attributeData';
import { EnumAttribute, EnumBaseAttribute } from '#game/data/attributeIds';
import { Mgr } from '#game/main/mgr';
import { MainPlayerData } from '#game/module/player/mainPlayerData';
import { actions } from '#platform/actionRunner';
import { Scene } from '#platform/scene';
import { SceneLayerMgr } from '../sceneLayerMgr';
import { SceneMainPlayer } from './sceneMainPlayer';

const { RUN, STAND, ATTACK } = EnumActionType;

let scene: Scene;
let now = 1_000_000;
let player: SceneMainPlayer;
const data = new MainPlayerData();

beforeEach(() => {
  vi.spyOn(TimerUtil, 'GetTimer').mockImplementation(() => now);
  vi.spyOn(LoadMgr, 'LoadAnimation').mockImplementation((() => {}) as never);
  vi.spyOn(LoadMgr, 'LoadCdnFile').mockImplementation((() => {}) as never);
  vi.spyOn(Fq, 'Log').mockImplementation(() => {});
  scene = new Scene();
  scene.enter();
  patch(Mgr, {
    sceneMap: { IsGridCover: () => false, bChangingState: false, SetLookMapMiddle: vi.fn() },
    sceneLayer: SceneLayerMgr.Init(scene),
    sceneObj: { FindObject: () => null },
    map: { UpdatePanelPos() {}, ServerCheck: () => true, CheckJumTransfer: vi.fn() },
    npc: { TurnToMainplayer: vi.fn() },
    team: { followState: false, lastActiveTime: 0 },
    zone: { IsInZoneMap: () => false },
    resline: { MountForLongDistance: vi.fn(), GetMgrByType: () => ({ GetOwnLook: () => 0 }) },
    skill: { PrepareSkills() {} },
    gameSoundMgr: { PlaySoundAction: vi.fn() },
    task: { CheckAutoTask() {} },
    player: { OnAutoFight() {} },
    mainPlayer: null,
  });
  player = new SceneMainPlayer();
  data.attributeData.PutAttribute(EnumAttribute.MOVE_SPEED, 210, AttributeData.Fight);
  data.attributeData.PutAttribute(EnumBaseAttribute.LEVEL, 33, AttributeData.Base);
  patch(data, { sid: new Long(7), job: 2, x: 525, y: 725, nDirection: 3, gossipLevel: 0 });
  player.SetDataWithBean(data);
  SceneLayerMgr.AddMiddle(player);
});

afterEach(() => {
  player.Dispose();
  scene.destroy();
  vi.restoreAllMocks();
});

function Pass(ms: number): void {
  for (let left = ms; left > 0; left -= 50) {
    now += 50;
    player.OnFrame(now);
  }
}

test('the figure shares the attributes of the record, and does not move during a map change', () => {
  expect(Mgr.mainPlayer).toBe(player);
  expect(player.attributeData).toBe(data.attributeData);
  expect([player.nCurLevel, player.nMoveSpeed, player.GetGridPt(), player.nCurActionType]).toEqual([
    33,
    210,
    { x: 10, y: 14 },
    STAND,
  ]);
  Mgr.sceneMap.bChangingState = true;
  player.SetDataWithBean(patch(data, { x: 25, y: 25 }));
  expect(player.GetGridPt()).toEqual({ x: 10, y: 14 });
});

test.each([
  ['after a second of running', [[RUN, 1050]], 1],
  ['not before', [[RUN, 1000]], 0],
  [
    'not after a stop in between',
    [
      [RUN, 800],
      [STAND, 50],
      [RUN, 950],
    ],
    0,
  ],
  [
    'a second after the stop',
    [
      [RUN, 800],
      [ATTACK, 50],
      [RUN, 1050],
    ],
    1,
  ],
  ['once', [[RUN, 3000]], 1],
] as const)('the player mounts automatically %s', (_when, acts, times) => {
  for (const [action, ms] of acts) {
    player.SetStateShow(action);
    Pass(ms);
  }
  expect(Mgr.resline.MountForLongDistance).toHaveBeenCalledTimes(times);
});

test('the player mounts only after leaving a dungeon', () => {
  const { zone } = Mgr;
  zone.IsInZoneMap = () => true;
  player.SetStateShow(RUN);
  Pass(1500);
  expect(Mgr.resline.MountForLongDistance).not.toHaveBeenCalled();
  zone.IsInZoneMap = () => false;
  Pass(50);
  expect(Mgr.resline.MountForLongDistance).toHaveBeenCalledOnce();
});

test('a refused action plays no sound', () => {
  vi.mocked(Mgr.gameSoundMgr.PlaySoundAction).mockClear();
  player.SetCantSetState(true);
  expect(player.SetStateShow(RUN)).toBe(false);
  expect(Mgr.gameSoundMgr.PlaySoundAction).not.toHaveBeenCalled();
});

test('the player’s own input counts for three seconds', () => {
  player.SetActiveState();
  now += 2999;
  expect(player.IsActiveState()).toBe(true);
  now += 1;
  expect(player.IsActiveState()).toBe(false);
});

test('gathering shows one bar until it is full', () => {
  const { children } = SceneLayerMgr.oLayerMap;
  player.StartCollect(2000);
  player.StartCollect(0);
  expect(children.map(({ x, y }) => [x, y])).toEqual([[525, -525]]);
  for (const seconds of [0, 1.9]) actions.step(seconds);
  expect(children.length).toBe(1);
  actions.step(0.2);
  expect([children.length, player._aCollectBg]).toEqual([0, null]);
});
