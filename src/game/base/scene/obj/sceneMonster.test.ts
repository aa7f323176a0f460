import { patch } from '../../../../../test/patch.ts';
import '#platform/headless';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { EnumActionType } from '#engine/animation/animationDefine';
import { LoadMgr } from '#engine/loader/loadMgr';
import { Long } from '#engine/net/long';
import { UIRes } from '#engine/ui/base/uiRes';
import { Q_extra } from '#game/data/bean/global';
import { Q_monster } from '#game/data/bean/monsters';
import { Q_npc } from '#game/data/bean/npcs';
import { Mgr } from '#game/main/mgr';
import { MonsterInfo, NpcInfo, PetInfo } from '#game/module/map/mapRecords';
import { Scene } from '#platform/scene';
import { SceneMonster } from './sceneMonster';
import { SceneNpc } from './sceneNpc';
import { ScenePet } from './scenePet';

const own = new Long('00000000000000ab');

beforeEach(() => {
  vi.spyOn(LoadMgr, 'LoadAnimation').mockImplementation((() => {}) as never);
  patch(Mgr, {
    sceneMap: { IsGridCover: () => false },
    sceneObj: {},
    map: {},
    guardcpital: { GetNpcIdList: () => [] },
    task: { aCurTaskId: 12, GetTaskState: () => 2, UpdateSpecialTaskState: () => false },
    gameSoundMgr: { PlaySound: vi.fn() },
    mainPlayer: { oSid: own, nGid: own.toGID() },
  });
});

afterEach(() => vi.restoreAllMocks());

function Row(type: { Get(id: number): unknown }, row: object | null): void {
  vi.spyOn(type, 'Get').mockReturnValue(row as never);
}

const Monster = (record: object, monster = new SceneMonster()) => {
  const info = { monsterId: new Long(7), monsterModelId: 9, dir: 3, hp: 5, maxHp: 9, x: 110, y: 60, ...record };
  monster.SetDataWithBean(Object.assign(new MonsterInfo(), info));
  return monster;
};

const Npc = (record: object, npc = new SceneNpc()) => {
  const info = { npcId: new Long(8), npcModelId: 5, dir: 3, x: 110, y: 60, ...record };
  npc.SetDataWithBean(Object.assign(new NpcInfo(), info));
  return npc;
};

test('a monster looks as its row says, or like a player if the record has a job, also from the pool', () => {
  Row(Q_monster, { q_name: '雪狼', q_monster_type: 1, q_sculpt_resid: '21', q_exchange: 1, q_is_direction_fixed: -2 });
  const monster = Monster({ monsterName: '' });
  expect(monster).toMatchObject({ sBaseName: '雪狼', sBodyResUrl: 'res/animation/monster/21', nCurDirection: 0 });
  expect(monster.oAnimGroup.scaleX).toBe(-1);
  monster.OnRecycle();
  monster.OnRevert();
  Row(Q_monster, { q_monster_type: 2, q_sculpt_resid: '22' });
  Monster({ monsterName: '剑客', monsterRes: '{"JOB":"2","WEAPONRIDE":"0"}' }, monster);
  expect(monster).toMatchObject({ sBaseName: '剑客', sBodyResUrl: 'res/animation/player/2', nCurDirection: 3 });
  expect(monster.oAnimGroup.scaleX).toBe(1);
  Monster({ monsterRes: 'broken' }, monster);
  expect(monster.sBodyResUrl).toBe('res/animation/monster/22');
});

test.each([
  [1, true, 0],
  [2, false, 20001],
])('without HP, a monster of type %i is dead at once: %s', (q_monster_type, isDead, order) => {
  Row(Q_monster, { q_monster_type });
  const monster = Monster({ x: 60, y: 110 });
  monster.UpdateHp(0);
  monster.CalcZOrder();
  expect([monster.IsDeadState(), monster.z]).toEqual([isDead, order]);
  expect(monster.CheckState(EnumActionType.STAND)).toBe(true);
});

test('a boss repeats its sound until it is dead', () => {
  Row(Q_monster, { q_monster_type: 3, q_tosay_timeinterval: 30_000, q_say_condition: 1 });
  const boss = Monster({});
  boss.OnFrame(boss.nextTalkTime + 1);
  boss.DoDeadState();
  boss.OnFrame(boss.nextTalkTime + 1);
  expect(Mgr.gameSoundMgr.PlaySound).toHaveBeenCalledTimes(2);
});

test('the pictures of a boss fight load once, when the player comes near the boss', () => {
  const load = vi.spyOn(UIRes, 'LoadOtherRes').mockImplementation(() => {});
  vi.spyOn(Q_extra, 'Get').mockReturnValue({ q_value: '{"21":150}' } as Q_extra);
  Row(Q_monster, { q_monster_type: 3 });
  const boss = Monster({});
  const MovePlayer = (x: number) => {
    patch(Mgr.mainPlayer!, { x, y: boss.y });
    boss.OnFrame(0);
    const animations = vi.mocked(LoadMgr.LoadAnimation).mock.calls.map(([url]) => url);
    return [...load.mock.calls.map(([name]) => name), ...animations.filter((url) => url.includes('/effect/'))];
  };
  expect(MovePlayer(boss.x + 1200)).toEqual([]);
  const pictures = ['other/shijieboss', 'other/danrenfuben', 'res/animation/effect/other/21/stand/stand'];
  expect(MovePlayer(boss.x + 500)).toEqual(pictures);
  expect(MovePlayer(boss.x + 400)).toEqual(pictures);
});

test.each([
  ['a monster', 1, 150, ['injured', 'death', 'walk', 'attack']],
  ['a gate', 1, 0, ['injured', 'death']],
])(
  'the actions of %s are loaded when the player comes near, and released when it leaves',
  (_, type, speed, actions) => {
    Row(Q_monster, { q_monster_type: type, q_sculpt_resid: '21' });
    const monster = Monster({ speed });
    const load = vi.mocked(LoadMgr.LoadAnimation).mockClear();
    patch(Mgr.mainPlayer!, { x: monster.x + 500, y: monster.y });
    for (let frame = 0; frame < 2; frame++) monster.OnFrame(frame);
    expect(load.mock.calls.map(([url]) => url)).toEqual(
      actions.map((action) => `res/animation/monster/21/${action}/${action}`),
    );
    const [[, owner]] = load.mock.calls;
    expect(owner).toHaveProperty('bDispose', false);
    monster.OnRecycle();
    expect(owner).toHaveProperty('bDispose', true);
  },
);

test.each([
  [0, '', false, false],
  [1, '', true, false],
  [3, 'ab', true, true],
  [3, 'ac', false, false],
])('friend %i of %s', (friend, friendPara, isFriend, isShadow) => {
  const monster = Monster({ friend, friendPara });
  expect([monster.IsFriend(), monster.IsMyShadow()]).toEqual([isFriend, isShadow]);
});

test('NPCs have the look, direction and name of their row, and a mark for a finished quest', () => {
  const row = { q_name: '陆听雨', q_direction: 6, q_resources: 2, q_resource: '4', q_isturn: 1, q_task: '11;12' };
  Row(Q_npc, row);
  const npc = Npc({ npcName: 'x' });
  expect(npc).toMatchObject({ nCurDirection: 6, sBodyResUrl: 'res/animation/parts/attendant/4' });
  expect([npc.oNameBar?.oNameShow?.text, npc.oAnimGroup.scaleX, npc.taskImage?.y]).toEqual(['陆听雨', -1, 200]);
  npc.OnRecycle();
  npc.OnRevert();
  Row(Q_npc, null);
  Npc({ npcRes: '305' }, npc);
  expect(npc).toMatchObject({
    nCurDirection: 3,
    sBodyResUrl: 'res/animation/npc/305',
    taskImage: null,
    oNameBar: null,
  });
  expect(npc.oAnimGroup.scaleX).toBe(1);
});

test('a second record changes the look and the direction of the same object', () => {
  Row(Q_monster, { q_sculpt_resid: '21' });
  const monster = Monster({});
  Row(Q_npc, { q_resource: '1', q_direction: 4 });
  const npc = Npc({});
  npc.SetDirection(2);
  Row(Q_monster, { q_sculpt_resid: '22' });
  Monster({ dir: 4 }, monster);
  Npc({ npcRes: '2' }, npc);
  for (const [{ oAnimGroup }, url] of [
    [monster, 'monster/22'],
    [npc, 'npc/2'],
  ] as const)
    expect(oAnimGroup.oBaseAnimObj).toMatchObject({
      nCurDirection: 4,
      oDataDir: { sUrl: `res/animation/${url}/stand/stand` },
    });
});

test('the chest is large, has no name, and is grey while it is being opened', () => {
  Row(Q_npc, { q_name: '宝箱', q_direction: 4, q_resource: '1' });
  const chest = Npc({ npcModelId: 1021 });
  expect([chest.oAnimGroup.scaleX, chest.oAnimGroup.scaleY, chest.oNameBar?.visible]).toEqual([1.5, 1.5, false]);
  chest.SetState(2);
  expect(chest.oAnimGroup._isGray).toBe(true);
});

test('a companion stands beside its player, can ride, and fights only for the local player', () => {
  const scene = new Scene();
  scene.enter();
  const Pet = (ownerId: Long) => {
    const pet = new ScenePet();
    const record = { petId: new Long(9), petModelId: 2, nType: 3, ownerId, x: 1000, y: -2000, dir: 4 };
    pet.SetDataWithBean(Object.assign(new PetInfo(), record));
    return pet;
  };
  const [mine, theirs] = [Pet(own), Pet(new Long(3))];
  expect(mine.GetGridPt()).toEqual({ x: 22, y: 42 });
  expect([mine.checkFightTimeId > 0, theirs.checkFightTimeId]).toEqual([true, -1]);
  mine.nHorseModelId = 1;
  expect(mine.GetCurActionName()).toBe('ridestand');
  mine.OnRecycle();
  expect(mine.checkFightTimeId).toBe(-1);
});
