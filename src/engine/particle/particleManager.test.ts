/*
 * Drives the particle manager through whole effects with a clock and a loader that the tests
 * control. Load requests wait in a map by their url until a test answers them, so a test decides
 * in which order configuration, picture and frames arrive. RunFrame moves the clock before it runs
 * the manager's frame. Errors in the console are captured, so that refusals and stopped systems
 * can be counted line by line, and Init empties the manager before each test.
 */
import '#platform/headless';
import { zlibSync } from 'fflate';
import { beforeEach, expect, test, vi } from 'vitest';
import type { LoadArgs } from '#engine/loader/loadCell';
import { LoadMgr } from '#engine/loader/loadMgr';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Node } from '#platform/node';
import { configOf, pictureOf } from '../../../test/particles.ts';
import { ParticleManager } from './particleManager';

const logged = vi.spyOn(console, 'error').mockImplementation(() => {});
/**
 * The manager takes a last time of 0 to mean that no frame has run yet, so the clock stays above
 * 0.
 */
let now = 1000;
vi.spyOn(TimerUtil, 'GetTimer').mockImplementation(() => now);

/** What has been asked for, to be answered when the test likes. */
const pendingLoads = new Map<string, (data: unknown) => void>();
/**
 * A second request for the same url replaces the first in the map. One answer is enough for both,
 * since the manager stores files by name and not by system.
 */
const AddPendingLoad = (url: string, target: unknown, _priority?: number, args?: LoadArgs) =>
  void pendingLoads.set(url, (data) => args!.complete!.call(target, data)) as never;
vi.spyOn(LoadMgr, 'LoadBinary').mockImplementation(AddPendingLoad);
vi.spyOn(LoadMgr, 'LoadImage').mockImplementation(AddPendingLoad);

/**
 * The reverse of what the manager does: it inflates the bytes and makes one character of each.
 */
const CompleteConfig = (name: string, text: string) =>
  pendingLoads.get(`res/particle/xml/${name}`)!(zlibSync(Buffer.from(text, 'latin1')));
const CompletePicture = () => pendingLoads.get('res/particle/image/glow.png')!(pictureOf(8));

/**
 * 17 ms is just over the step of 16 ms, so each frame takes a step, except the first after Init,
 * for which no time has passed.
 */
function RunFrame(milliseconds = 17): void {
  now += milliseconds;
  ParticleManager.OnFrame();
}

function StartEffect(name: string, parent = new Node(), reference = parent) {
  const system = ParticleManager.CreateAParticle(name, reference);
  parent.addChild(system);
  system.Start();
  return system;
}

/**
 * The emitter's life counts tenths of a second, so births end after 0.1 s. The 30 frames in the
 * first test play up to 0.48 s, enough for the last particles to die as well.
 */
const shortEffect = { emitterLifeSpan: 1, emitterParticleLifeSpan: 1, emitterEmitRate: 100 };

beforeEach(() => {
  ParticleManager.Init('res/particle/');
  pendingLoads.clear();
  logged.mockClear();
});

test('a system plays when its files have loaded, and is removed at its end', () => {
  const system = StartEffect('short.pex');
  RunFrame();
  CompleteConfig('short.pex', configOf(shortEffect));
  RunFrame();
  // The configuration alone is not enough: its picture is still missing, so the system keeps
  // waiting.
  expect(system.isInit).toBe(false);
  CompletePicture();
  RunFrame();
  expect([system.isInit, system.GetEmitters()[0].numParticles > 0]).toEqual([true, true]);
  for (let i = 0; i < 30; i++) RunFrame();
  // At its end the system has left both its parent node and the manager's list.
  expect([system.parent, ParticleManager.GetASystem(system.id)]).toEqual([null, undefined]);
});

test('a frame takes at most one step of 16 ms', () => {
  const system = StartEffect('steps.pex');
  CompleteConfig('steps.pex', configOf({ emitterParticleLifeSpan: 100, emitterEmitRate: 1 }));
  CompletePicture();
  // This frame sets up the system and notes the time, but takes no step, so the age is still 0.
  RunFrame();
  const { particles } = system.GetEmitters()[0];
  const Age = () => Math.round(particles.currentTime[0] * 1000);
  expect(Age()).toBe(0);
  RunFrame(500);
  // Of the 500 ms only one step counts; the rest is dropped and not caught up later.
  expect(Age()).toBe(16);
  // Exactly one step's time is not yet enough.
  RunFrame(16);
  expect(Age()).toBe(16);
  RunFrame(16);
  // The 16 ms kept from the frame before and these 16 make 32 ms, which is over the limit but
  // again gives a single step.
  expect(Age()).toBe(32);
});

test('particles stay behind in the coordinates of the reference node', () => {
  const scene = new Node();
  const walker = new Node();
  scene.addChild(walker);
  walker.setPosition(100, 50);
  walker.setScale(2);
  const system = StartEffect('trail.pex', walker, scene);
  system.SetEmitterPos(5, 5);
  CompleteConfig('trail.pex', configOf({ emitterParticleLifeSpan: 100, emitterEmitRate: 50 }));
  CompletePicture();
  for (let i = 0; i < 3; i++) RunFrame();
  walker.setPosition(300, 50);
  for (let i = 0; i < 3; i++) RunFrame();
  const [{ particles, numParticles, renderNode }] = system.GetEmitters();
  // The walker's scale doubles the emitter's offset of 5: the first particle was born at 100 + 2 *
  // 5 = 110 and 50 + 2 * 5 = 60, the last one at 300 + 10 = 310.
  expect([particles.x[0], particles.y[0], particles.x[numParticles - 1]]).toEqual([110, 60, 310]);
  // Where the walker has gone makes no difference to where they are drawn.
  const drawn = renderNode.toWorld(110, 60);
  expect([Math.round(drawn.x), Math.round(drawn.y)]).toEqual([110, 60]);
});

test('a system removed while it loads never starts, and one whose scene was destroyed is removed', () => {
  const removed = StartEffect('late.pex');
  const scene = new Node();
  const orphan = StartEffect('late.pex', scene);
  // Removal takes the system off the manager's list, and waiting systems that are not on it are
  // dropped when the files arrive.
  ParticleManager.RemoveASystem(removed.id);
  scene.destroy();
  CompleteConfig('late.pex', configOf());
  CompletePicture();
  RunFrame();
  RunFrame();
  expect([removed.isInit, ParticleManager.GetASystem(orphan.id)]).toEqual([false, undefined]);
});

// Each row gives a title, the text of the configuration and a part of the reason expected in the
// log.
test.each([
  ['a key is missing', configOf().replace(/<emitterSpeed .*/, ''), 'emitterSpeed is missing'],
  ['a number has no end', configOf({ emitterWidth: '0,Infinity' }), 'emitterWidth "0,Infinity" is not finite'],
  ['a number is too long', configOf({ emitterLifeSpan: '1e999' }), 'emitterLifeSpan "1e999" is not finite'],
  ['a rate would never end', configOf({ emitterEmitRate: 1e12 }), 'emitterEmitRate 1000000000000 is more than'],
  ['there are too many points', configOf({ emitterEmitProxy: 1, emitterPointW: 1e9 }), '1000000000 emit points'],
  ['the blending is unknown', configOf({ emitterBlendFuncSource: '0x308' }), 'unsupported blending function: 776'],
  ['its picture lies elsewhere', configOf().replace('glow.png', '../../../../secret.png'), 'lies outside "res"'],
  ['its picture lies on another host', configOf().replace('glow.png', 'http://host/image/a.png'), 'lies outside "res"'],
  ['it has no picture', configOf().replace(/<particleTexture.*/, ''), 'an emitter has no texture'],
  ['it is torn', configOf().slice(0, 900), 'an emitter has no texture'],
])('a configuration is refused with one line in the log if %s', (_, text, reason) => {
  // A good effect runs beside the bad one to show that a refusal does not spread.
  const good = StartEffect('good.pex');
  const bad = StartEffect('bad.pex');
  CompleteConfig('good.pex', configOf());
  CompleteConfig('bad.pex', text);
  CompletePicture();
  for (let i = 0; i < 3; i++) RunFrame();
  // The name is already refused, so a second start must neither request the files nor log again.
  StartEffect('bad.pex');
  RunFrame();
  expect([good.isInit, good.GetEmitters()[0].numParticles > 0, bad.isInit]).toEqual([true, true, false]);
  expect(logged.mock.calls).toEqual([[expect.stringContaining(`particle configuration bad.pex is refused: `)]]);
  expect(logged.mock.calls[0][0]).toContain(reason);
  // Paths are checked before pictures are requested, so no such url may have reached the loader.
  expect([...pendingLoads.keys()].filter((url) => url.includes('secret') || url.includes('host'))).toEqual([]);
});

test('a file that is no configuration at all is refused, too', () => {
  StartEffect('noise.pex');
  // The error arises inside the load's own callback, which has to catch it and turn it into a
  // refusal.
  pendingLoads.get('res/particle/xml/noise.pex')!(new Uint8Array([1, 2, 3]));
  expect(logged.mock.calls).toEqual([[expect.stringContaining('noise.pex is refused')]]);
});

test('a system that throws while it plays is stopped with one line in the log, and the others go on', () => {
  const failing = StartEffect('failing.pex');
  const good = StartEffect('good.pex');
  // The first keyframe has no life, so there is no way from it to the second.
  CompleteConfig('failing.pex', configOf({ emitterSpeed: ';1,5' }));
  CompleteConfig('good.pex', configOf());
  CompletePicture();
  for (let i = 0; i < 5; i++) RunFrame();
  // Five frames have run but the log has one line, so a stopped system does not fail again in each
  // later frame.
  expect([failing.isPlaying, good.GetEmitters()[0].numParticles > 0]).toEqual([false, true]);
  expect(logged.mock.calls).toEqual([['particle system failing.pex stops: particleVariance--->rate NAN!!!!']]);
});
