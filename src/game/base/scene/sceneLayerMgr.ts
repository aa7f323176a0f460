import { Node } from '#platform/node';
import type { Scene } from '#platform/scene';

const Layer = (name: string) => {
  const layer = new Node();
  layer.name = name;
  return layer;
};

/** The layers of the world, from the ground up, under one root that the camera moves. */
export const SceneLayerMgr = {
  oSceneRoot: null as unknown as Node,
  oMapLayer: null as unknown as Node,
  oDebugLayer: null as unknown as Node,
  oBottomLayer: null as unknown as Node,
  oMiddleLayer: null as unknown as Node,
  oTopLayer: null as unknown as Node,
  oNameLayer: null as unknown as Node,

  Init(stage: Scene) {
    const root = Layer('sceneRoot');
    root.isRenderGroup = true;
    SceneLayerMgr.oSceneRoot = root;
    root.addChild((SceneLayerMgr.oMapLayer = Layer('map')));
    root.addChild((SceneLayerMgr.oDebugLayer = Layer('debug')));
    root.addChild((SceneLayerMgr.oBottomLayer = Layer('bottom')));
    root.addChild((SceneLayerMgr.oMiddleLayer = Layer('middle')));
    root.addChild((SceneLayerMgr.oTopLayer = Layer('top')));
    root.addChild((SceneLayerMgr.oNameLayer = Layer('name')));
    stage.addChild(root);
    return SceneLayerMgr;
  },

  OnWinResize(w: number, h: number): void {
    SceneLayerMgr.oSceneRoot.setContentSize(w, h);
  },

  OnFrame(): void {},
};
