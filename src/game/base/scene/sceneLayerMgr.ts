import { JxLayer } from '#engine/filter/jxLayer';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import { LiveLayer } from '#platform/liveLayer';
import { Node } from '#platform/node';
import { winSize } from '#platform/winSize';

const CreateLayer = (name: string, layer = new Node()) => {
  layer.name = name;
  return layer;
};

/**
 * The layers of the scene, from the ground up. Their root is the camera: it moves so that the followed object is in the
 * middle of the window, as far as the map reaches. A node's x is the map's, its y the map's negated.
 */
export const SceneLayerMgr = {
  oSceneRoot: null as unknown as JxLayer,
  oLayerMap: null as unknown as Node,
  oDebugLayer: null as unknown as Node,
  oLayerBottom: null as unknown as Node,
  oLayerMiddle: null as unknown as Node,
  oLayerTop: null as unknown as Node,
  oLayerName: null as unknown as Node,

  Init(gameLayer: Node) {
    const root = new JxLayer();
    root.name = 'sceneRoot';
    root.isRenderGroup = true;
    gameLayer.addChild(root);
    SceneLayerMgr.oSceneRoot = root;
    root.addChild((SceneLayerMgr.oLayerMap = CreateLayer('map')));
    root.addChild((SceneLayerMgr.oDebugLayer = CreateLayer('debug')));
    root.addChild((SceneLayerMgr.oLayerBottom = CreateLayer('bottom')));
    root.addChild((SceneLayerMgr.oLayerMiddle = CreateLayer('middle', new LiveLayer())));
    root.addChild((SceneLayerMgr.oLayerTop = CreateLayer('top')));
    root.addChild((SceneLayerMgr.oLayerName = CreateLayer('name')));
    return SceneLayerMgr;
  },

  AddBottom: (node: Node): void => SceneLayerMgr.oLayerBottom.addChild(node),
  AddMiddle: (node: Node): void => SceneLayerMgr.oLayerMiddle.addChild(node),
  AddTop: (node: Node): void => SceneLayerMgr.oLayerTop.addChild(node),
  RemoveBottom: (node: Node): void => SceneLayerMgr.oLayerBottom.removeChild(node),
  RemoveMiddle: (node: Node): void => SceneLayerMgr.oLayerMiddle.removeChild(node),
  RemoveTop: (node: Node): void => SceneLayerMgr.oLayerTop.removeChild(node),

  OnWinResize(w: number, h: number): void {
    SceneLayerMgr.oSceneRoot.OnWinResize(w, h);
  },

  _shakeEnd: 0,
  _shakeStrength: 0,

  /** Shakes the camera by up to `strength` points. */
  Shake(strength: number, seconds: number): void {
    SceneLayerMgr._shakeStrength = strength;
    SceneLayerMgr._shakeEnd = TimerUtil.GetTimer() + seconds * 1000;
  },

  /** Moves the camera, after all objects have moved in this frame. */
  OnFrame(): void {
    const target = Mgr.sceneMap.oMapShow.oLookTarget;
    if (!target) return;
    const { width, height } = winSize;
    // On a map smaller than the window its right and lower edges count.
    const ClampX = (x: number) => Math.max(Math.min(x, 0), width - Mgr.sceneMap.GetSceneWidth());
    const ClampY = (y: number) => Math.min(Math.max(y, height), Mgr.sceneMap.GetSceneHeight());
    const strength = TimerUtil.GetTimer() < SceneLayerMgr._shakeEnd ? SceneLayerMgr._shakeStrength : 0;
    const RandomOffset = () => strength && (Math.random() * 2 - 1) * strength;
    // Clamped again, so that shaking doesn't show what lies beyond the map.
    SceneLayerMgr.oSceneRoot.setPosition(
      ClampX(ClampX(width / 2 - target.x) + RandomOffset()),
      ClampY(ClampY(height / 2 - target.y) + RandomOffset()),
    );
  },
};
