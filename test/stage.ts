import { UIMgr } from '#engine/ui/base/uiMgr';
import { UIRes } from '#engine/ui/base/uiRes';
import { Mgr } from '#game/main/mgr';
import { Scene } from '#platform/scene';
import { layouts } from './layouts.ts';

/** Creates a stage with all layouts and no pictures, where screens open in Node as they do in the game. */
export async function createTestStage(): Promise<{ scene: Scene; uiMgr: UIMgr }> {
  for (const [path, node] of Object.entries(await layouts())) UIRes.uiPanelJsonMap.set(path, node as never);
  UIRes.LoadOtherRes = () => {};
  UIRes.LoadBundle = (done) => done();
  // Windows open at once, since their files never load here.
  UIRes.IsLoadingWithin = () => false;
  const scene = new Scene();
  scene.enter();
  Mgr.uiMgr = new UIMgr().Init(scene);
  return { scene, uiMgr: Mgr.uiMgr };
}
