import '#platform/headless';
import { afterEach, expect, test, vi } from 'vitest';
import { Q_disguise } from '#game/data/bean/disguise';
import { Q_extra } from '#game/data/bean/global';
import { Q_resline } from '#game/data/bean/growthLines';
import { EnumResline } from '#game/data/enumResline';
import { HuanhuaType } from '#game/data/huanhuaType';
import { SceneObjUtil } from './sceneObjUtil';

const { HORSE, BAOQI, STEP, GUANGWU, ZHAOSHI, RAZEZ, PLAYER, WUXUE, JIANLING } = EnumResline;
const { TYPE_CLOAK, TYPE_PET, TYPE_HORSE } = HuanhuaType;
const { GetSceneReslineUrl, GetUIModelUrl, GetBodyIdByInfo, GetSceneReslineId, GetPetBodyUrl } = SceneObjUtil;

afterEach(() => {
  SceneObjUtil.MODEL_SEX_HASH = new Map();
  vi.restoreAllMocks();
});

test.each([
  [HORSE, 7, 0, 'mounts/7/up'],
  [HORSE, 7, 1, 'mounts/7/down'],
  [BAOQI, 7, 2, 'attendanthorse/7/down'],
  [STEP, 5, 0, 'zuji/05'],
  [STEP, 12, 0, 'zuji/12'],
  [RAZEZ, 2, 0, 'taichi/2'],
  [TYPE_CLOAK, 2, 0, 'pifeng/1002'],
  [HORSE, 0, 0, ''],
  [WUXUE, 3, 0, ''],
])('growth line %i with art %i, half %i has the path "%s"', (line, art, half, path) => {
  expect(GetSceneReslineUrl(line, art, half)).toBe(path && `res/animation/parts/${path}`);
});

test('a preview’s path comes from the art’s number or the growth line’s row, some with two digits', () => {
  vi.spyOn(Q_resline, 'Get').mockReturnValue({ q_panel_show_id: 4 } as never);
  const shows = 'res/animation/effect/ui/roleshow';
  expect([PLAYER, GUANGWU, STEP, ZHAOSHI, TYPE_PET, TYPE_HORSE, RAZEZ].map((type) => GetUIModelUrl(9, type))).toEqual([
    `${shows}/player/9`,
    `${shows}/part/flashweapon-ui/4`,
    'res/animation/parts/zuji/04',
    `${shows}/part/jianfa/04`,
    `${shows}/part/chongwu/9`,
    undefined,
    undefined,
  ]);
});

test('the preview of a light weapon depends on the job if that has light fans', () => {
  vi.spyOn(Q_resline, 'Get').mockReturnValue({ q_panel_show_id: 4 } as never);
  const PreviewsOf = (job: number) => [GUANGWU, WUXUE].map((type) => GetUIModelUrl(9, type, job)!.split('part/')[1]);
  expect(PreviewsOf(2)).toEqual(['flashweapon-ui/4', 'wuxue/4']);
  vi.spyOn(Q_extra, 'Get').mockReturnValue({ q_value: 'true' } as never);
  expect(PreviewsOf(1)).toEqual(['flashweapon-ui/4', 'wuxue/4']);
  expect(PreviewsOf(2)).toEqual(['flashweapon-ui/204', 'wuxue/4']);
});

test('the art of a light weapon depends on the sex of the body, else on the job', () => {
  vi.spyOn(Q_resline, 'Get').mockReturnValue({ q_scene_show_id: 3 } as never);
  SceneObjUtil.MODEL_SEX_HASH = new Map([[12, 2]]);
  const Weapon = (nBodyResId: number) => SceneObjUtil.GetSceneWepIdAndUrl({ nJobId: 1, nBodyResId, nWeaponModelId: 5 });
  expect([Weapon(12), Weapon(11)]).toEqual([203, 103].map((art) => `res/animation/parts/flashweapon/${art}`));
});

test('the body shows a marriage before a wing model, and that before a disguise', () => {
  vi.spyOn(Q_disguise, 'Get').mockImplementation(((id: number) => (id === 3 ? { q_show: 1001 } : null)) as never);
  const king = { job: 2, wingModel: 31008, disguiseId: 3 };
  expect([
    GetBodyIdByInfo({ ...king, spouseName: '小龙' }),
    GetBodyIdByInfo({ ...king, spouseName: null }),
    GetBodyIdByInfo({ job: 2, disguiseId: 3 }),
    GetBodyIdByInfo({ job: 2, disguiseId: 4 }),
  ]).toEqual([1143, 31008, 1001, 2]);
});

test('the art follows the given rank, else that of the figure', () => {
  vi.spyOn(Q_resline, 'Get').mockImplementation(((key: string) => ({
    q_scene_show_id: key.replace('_', '0'),
  })) as never);
  const figure = { nHorseModelId: 2 };
  expect([
    GetSceneReslineId(HORSE, figure),
    GetSceneReslineId(HORSE, figure, 5),
    GetSceneReslineId(BAOQI, figure),
    GetSceneReslineId(JIANLING, figure),
    GetSceneReslineId(HORSE, null),
  ]).toEqual([102, 105, 402, 0, 0]);
});

test('each kind of companion has its own folder; number 0 has no art', () => {
  expect([GetPetBodyUrl(1, 0), GetPetBodyUrl(1, TYPE_PET), GetPetBodyUrl(1, JIANLING), GetPetBodyUrl(0)]).toEqual([
    'res/animation/parts/attendant/1',
    'res/animation/parts/chongwu/1',
    'res/animation/parts/jingling/1',
    null,
  ]);
});

test('ids of the client’s own objects are outside the server’s range', () => {
  const [first, second] = [SceneObjUtil.CreateSimSID(), SceneObjUtil.CreateSimSID()];
  expect(first.ToNumber()).toBeGreaterThanOrEqual(0x70000001);
  expect(second.ToNumber() - first.ToNumber()).toBe(1);
});
