import { UIMgr } from '#engine/ui/base/uiMgr';
import { UIRes } from '#engine/ui/base/uiRes';
import { Mgr } from '#game/main/mgr';
import { Scene } from '#platform/scene';
import { layouts } from './layouts.ts';

/** A stage with all layouts and no pictures: on it screens open in Node as they do in the game. */
export async function testStage(): Promise<{ scene: Scene; uiMgr: UIMgr }> {
  for (const [path, node] of Object.entries(await layouts())) UIRes.uiPanelJsonMap.set(path, node as never);
  UIRes.LoadOtherRes = () => {};
  UIRes.LoadBundle = (done) => done();
  // What will never come needn't be waited for.
  UIRes.IsLoadingWithin = () => false;
  const scene = new Scene();
  scene.enter();
  Mgr.uiMgr = new UIMgr().Init(scene);
  return { scene, uiMgr: Mgr.uiMgr };
}
