import { patch } from '../../../../test/patch.ts';
import '#platform/headless';
import { afterEach, expect, test, vi } from 'vitest';
import { MAnimationObject } from '#engine/animation/animationObject';
import { LoadMgr } from '#engine/loader/loadMgr';
import { Q_extra } from '#game/data/bean/global';
import { EnumResline } from '#game/data/enumResline';
import { Mgr } from '#game/main/mgr';
import { SceneObjUtil } from '../scene/sceneObjUtil';
import { UIModel } from './uiModel';

const { PLAYER, HORSE, GUANGWU, BAOQI, DRAGON, WUXUE } = EnumResline;

afterEach(() => vi.restoreAllMocks());

function Model(id: number, kind: number): UIModel {
  vi.spyOn(LoadMgr, 'LoadAnimation').mockImplementation((() => {}) as never);
  vi.spyOn(SceneObjUtil, 'GetUIModelUrl').mockImplementation((art) => (art ? `res/${art}` : undefined));
  return new UIModel(id, kind);
}

const Place = ({ _animGroup: { x, y } }: UIModel) => [x, y];

test.each([
  [HORSE, 6, [-30, 30], 4, [0, 50]],
  [HORSE, 10, [-50, 50], 2, [0, 0]],
  [BAOQI, 3, [0, -80], 4, [40, -30]],
  [WUXUE, 2, [0, -60], 99, [0, -60]],
  [GUANGWU, 1, [0, -80], 0, [0, -80]],
])('a model of type %i has the offset of its rank', (kind, rank, place, next, nextPlace) => {
  const model = Model(rank, kind);
  expect(Place(model)).toEqual(place);
  model.SetModelId(next);
  expect(Place(model)).toEqual(nextPlace);
});

test('weapon and cloak depend on the body’s sex or the job, and can be removed', () => {
  vi.spyOn(SceneObjUtil.MODEL_SEX_HASH, 'get').mockImplementation((art) => (art === 7 ? 1 : undefined));
  vi.spyOn(Q_extra, 'Get').mockReturnValue({ q_value: 'true' } as Q_extra);
  patch(Mgr, { player: { mainPlayer: { job: 1 } } as typeof Mgr.player });
  const model = Model(7, PLAYER);
  model.AddWeapon(3, 2);
  model.SetModelId(8);
  model.AddWeapon(3, 2);
  model.AddPlainWeapon();
  model.AddTaiChi(5);
  model.AddCloak(1);
  const Parts = () => model._animGroup.aPartList;
  const names = Parts().map(({ sResUrlBase, sCurActionName, z }) => [
    sResUrlBase!.split('/').slice(-2).join('/'),
    sCurActionName,
    Math.sign(z),
  ]);
  expect(names).toEqual([
    ['flashweapon/103', 'stand', 1],
    ['flashweapon/203', 'stand', 1],
    ['flashweapon/101', 'stand', 1],
    ['taichi/5', 'stand5', -1],
    ['taichi/1005', 'stand5', 1],
    ['pifeng/1001', 'stand', -1],
    ['pifengkou/1001', 'stand', 1],
  ]);
  model.RemoveAll();
  expect([Parts().length, model._animGroup.oBaseAnimObj!.sResUrlBase]).toEqual([0, 'res/8']);
  model.Dispose();
  model.Dispose();
});

test('a rank without art shows nothing', () => {
  const model = Model(2, DRAGON);
  expect(model._animGroup.oBaseAnimObj!.sCurActionName).toBe('stand5');
  model.SetModelId(0);
  expect(model._animGroup.oBaseAnimObj!.sCurActionName).toBeNull();
});

test('a model shows when its body has loaded, a replacement only when all of it has', () => {
  const waiting = new Set<string>();
  vi.spyOn(MAnimationObject.prototype, 'isLoading', 'get').mockImplementation(function (this: MAnimationObject) {
    return waiting.has(this.sResUrlBase ?? '');
  });
  const isSeen = ({ _animGroup }: UIModel) => _animGroup.visible;
  const Arrives = (url: string, model: UIModel) => {
    waiting.delete(url);
    model.update();
    return isSeen(model);
  };
  waiting.add('res/7');
  const first = Model(7, PLAYER);
  expect([isSeen(first), Arrives('res/7', first)]).toEqual([false, true]);
  const next = Model(8, PLAYER);
  next.AddWeapon(3, 1);
  const weapon = next._animGroup.aPartList[0].sResUrlBase!;
  waiting.add(weapon);
  next.ReplaceWhenLoaded(first);
  expect([isSeen(next), first.bDispose]).toEqual([false, false]);
  expect([Arrives(weapon, next), first.bDispose]).toEqual([true, true]);
});
