import { patch } from '../../../../test/patch.ts';
import '#platform/headless';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { MAnimationMgr } from '#engine/animation/animationMgr';
import { WebFiles } from '#engine/loader/webFiles';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import { files } from '#platform/files';
import { Node } from '#platform/node';
import { Scene } from '#platform/scene';
import type { Sprite } from '#platform/sprite';
import { updates } from '#platform/updates';
import { MapDetailsLayer } from './mapDetails';

const loop = { layer: 'air', grown: 1, time: 1000, rest: 0 };
const place = {
  loops: {
    ...{ smoke: loop, bird: loop, sparrows: loop, sparrowsUp: loop },
    porter: { ...loop, layer: 'among', hasShadow: true },
  },
  lives: [
    { loop: 'smoke', at: [300, 200], phase: 0 },
    { loop: 'smoke', at: [5000, 200], phase: 0 },
    { loop: 'porter', at: [600, 400], phase: 0 },
    { loop: 'sparrows', at: [500, 300], phase: 0, flees: 'sparrowsUp' },
    {
      loop: 'bird',
      at: [0, 100],
      phase: 0,
      path: {
        line: [
          [0, 100],
          [400, 100],
        ],
        time: 4000,
      },
    },
  ],
};

let now = 0;
const air = new Node();
const street = new Node();
const asked: string[] = [];

beforeEach(() => {
  const scene = new Scene();
  const oSceneRoot = new Node();
  // The window's upper left corner is that of the map.
  oSceneRoot.setPosition(0, 750);
  scene.enter();
  for (const layer of [air, street]) {
    layer.removeFromParent();
    scene.addChild(layer);
  }
  patch(Mgr, {
    sceneMap: { ZoneType: 0 },
    mainPlayer: { x: 2000, y: -300 },
    sceneLayer: { oSceneRoot, oLayerTop: air, oLayerMiddle: street, AddBottom: (node: Node) => scene.addChild(node) },
  });
  vi.spyOn(WebFiles, 'LoadCdnFile').mockImplementation((_path, done) => done());
  vi.spyOn(files, 'exists').mockReturnValue(true);
  vi.spyOn(files, 'readBytes').mockImplementation((_path, done) =>
    done(new TextEncoder().encode(JSON.stringify(place))),
  );
  vi.spyOn(TimerUtil, 'GetTimer').mockImplementation(() => now);
  vi.spyOn(MAnimationMgr, 'GetActionData').mockImplementation((sUrl) => {
    asked.push(sUrl.split('/').at(-3)!);
    return { sUrl, nNumdir: 1, nBlend: 0, GetDirAnim: () => ({ frames: [null], delay: 1 }), ReleaseData() {} } as never;
  });
});
afterEach(() => vi.restoreAllMocks());

const Pass = (time: number) => {
  now = time;
  updates.step(1);
  return air.children.filter(({ visible }) => visible).map((node) => [Math.round((node as Sprite).x), node.opacity]);
};

test('details in view are animated, follow their paths, flee from the player, and are removed with the map', () => {
  MapDetailsLayer.Show(1001);
  expect(Pass(1000)).toEqual([
    [300, 255],
    [500, 255],
    [100, 255],
  ]);
  // A passer-by and the shadow.
  expect(street.children).toHaveLength(2);
  expect(Pass(2000).at(-1)).toEqual([200, 255]);
  Mgr.mainPlayer!.x = 520;
  Pass(2500);
  expect(asked.at(-1)).toBe('sparrowsUp');
  Pass(2600);
  // They stay away for a while, though the player has left.
  Mgr.mainPlayer!.x = 2000;
  expect(Pass(9000).map(([x]) => x)).toEqual([300, 100]);
  expect(Pass(30_000).map(([x]) => x)).toContain(500);
  MapDetailsLayer.Clear();
  expect([...air.children, ...street.children]).toEqual([]);
});

test('details that the server hasn’t answered are requested again, until the map is left', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(WebFiles, 'IsUnanswered').mockReturnValue(true);
  const hasFile = vi.spyOn(files, 'exists').mockReturnValue(false);
  const requestAgain = () => TimerUtil.OnFrame(3);
  MapDetailsLayer.Show(1002);
  requestAgain();
  expect(Pass(1000)).toEqual([]);
  hasFile.mockReturnValue(true);
  requestAgain();
  expect(Pass(2000)).toHaveLength(3);
  MapDetailsLayer.Clear();
  hasFile.mockReturnValue(false);
  MapDetailsLayer.Show(1003);
  MapDetailsLayer.Clear();
  hasFile.mockReturnValue(true);
  requestAgain();
  expect(Pass(3000)).toEqual([]);
});
