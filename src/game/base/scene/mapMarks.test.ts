import { patch } from '../../../../test/patch.ts';
import '#platform/headless';
import { createCanvas } from '@napi-rs/canvas';
import { expect, test, vi } from 'vitest';
import type { LoadArgs } from '#engine/loader/loadCell';
import { LoadMgr } from '#engine/loader/loadMgr';
import { Q_monster } from '#game/data/bean/monsters';
import { Mgr } from '#game/main/mgr';
import { Scene } from '#platform/scene';
import { SpriteFrame } from '#platform/spriteFrame';
import { Text } from '#platform/text';
import { textureFromCanvas } from '#platform/texture';
import { SceneLayerMgr } from './sceneLayerMgr';
import { SceneMapMgr } from './sceneMapMgr';

test('the mark of a dead boss shows its name, whether the animation loads or was cached', () => {
  const scene = new Scene();
  scene.enter();
  patch(Mgr, { sceneLayer: SceneLayerMgr.Init(scene), sceneMap: SceneMapMgr });
  vi.spyOn(Q_monster, 'Get').mockImplementation((id) => ({ q_name: `boss ${id}` }) as Q_monster);
  let Arrive = () => {};
  vi.spyOn(LoadMgr, 'LoadAnimation').mockImplementation(((_url: string, owner: object, _: number, args: LoadArgs) => {
    const frames = [new SpriteFrame(textureFromCanvas(createCanvas(64, 64) as never))];
    const animjson = { mdirnum: 1, mloop: '1', minterval: 100, blendMode: 0 };
    Arrive = () => args.complete!.call(owner, { frames, animjson });
  }) as never);
  const Boss = (modeldId: number, alive: number) => ({ modeldId, x: 3, y: 4, alive });
  const Marks = () =>
    SceneMapMgr.bossDieEffect.map((mark) => [
      mark.visible,
      ...mark.children.map((row) => row instanceof Text && row.text),
    ]);

  SceneMapMgr.RefreshbossDieEffect([Boss(1, 0)]);
  Arrive();
  SceneMapMgr.RefreshbossDieEffect([Boss(1, 1), Boss(2, 0)]);
  expect(Marks()).toEqual([
    [false, 'boss 1', '等待刷新'],
    [true, 'boss 2', '等待刷新'],
  ]);
  SceneMapMgr.RemovebossDieEffect();
  expect(SceneLayerMgr.oLayerBottom.children).toEqual([]);
  scene.destroy();
});
