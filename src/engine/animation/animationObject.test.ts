/*
 * Tests sprites, groups of parts and the shared action data without real loading or real time.
 * Requested loads wait in `pendingLoads` until a test completes them, so the state before and
 * after loading can both be checked. Time is the variable `now`, which the mocked timers return;
 * `AdvanceTime` moves it together with the running actions, while tests of expiry or of a late
 * callback move it alone. Pictures are named by stored direction and number, so a name such as
 * `2.3` tells what a sprite shows.
 */
import '#platform/headless';
import { createCanvas } from '@napi-rs/canvas';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { LoadArgs } from '#engine/loader/loadCell';
import { LoadMgr } from '#engine/loader/loadMgr';
import { UIRes } from '#engine/ui/base/uiRes';
import { TimerUtil } from '#engine/utils/timerUtil';
import { actions } from '#platform/actionRunner';
import { Scene } from '#platform/scene';
import { SpriteFrame } from '#platform/spriteFrame';
import { textureFromCanvas } from '#platform/texture';
import { EnumActionType, EnumDefaultResType, MAnimationDefine } from './animationDefine';
import { MAnimationGroup } from './animationGroup';
import { MAnimationMgr } from './animationMgr';
import { MAnimationObject } from './animationObject';

const { SCENE_OBJ } = EnumDefaultResType;
const texture = textureFromCanvas(createCanvas(64, 64) as never);
// The tests share this texture, so one reference is held here that no test gives back.
texture.retain();

/** Frames named by stored direction and number. */
const CreateFrames = (directions: number, count: number) =>
  Array.from(
    { length: directions * count },
    (_, i) => new SpriteFrame(texture, { name: `${Math.floor(i / count)}.${i % count}` }),
  );

interface Sheet {
  directions?: number;
  count?: number;
  loops?: string;
  missing?: boolean;
}

let scene: Scene;
let now: number;
let pendingLoads: (() => void)[];
/** Atlases by the action's name. Others have five directions of four frames, 0.1 s each, and loop. */
let sheets: Record<string, Sheet>;

// Starts each test with an entered scene, an empty load queue and the clock at 1000 ms.
beforeEach(() => {
  scene = new Scene();
  scene.enter();
  now = 1000;
  pendingLoads = [];
  sheets = {};
  vi.spyOn(TimerUtil, 'GetTimer').mockImplementation(() => now);
  vi.spyOn(TimerUtil, 'GetGameTimer').mockImplementation(() => now);
  vi.spyOn(LoadMgr, 'LoadAnimation').mockImplementation(((url: string, target: object, _: number, args: LoadArgs) => {
    // The key is the last part of the URL: `res/man/walk/walk` looks up `walk`, whatever the model
    // is. `minterval` is in milliseconds, so 100 means 0.1 s a picture.
    const { directions = 5, count = 4, loops = '1', missing } = sheets[url.split('/').at(-1)!] ?? {};
    const animjson = { mdirnum: directions, mloop: loops, minterval: 100, blendMode: 0 };
    if (!missing)
      pendingLoads.push(() => args.complete!.call(target, { frames: CreateFrames(directions, count), animjson }));
  }) as never);
});

// The manager is a single object for all tests, so cached data or a placeholder left in it would
// change which loads the next test sees.
afterEach(() => {
  scene.destroy();
  MAnimationMgr.oActionDataMap.clear();
  MAnimationMgr.waitDisposeData = [];
  MAnimationMgr.defaultActionData = null;
  vi.restoreAllMocks();
});

const CompleteLoads = () => {
  // `splice(0)` empties the queue first, so a load requested during a completion waits for the
  // next call.
  for (const complete of pendingLoads.splice(0)) complete();
};

/** Time passes in frames of 50 ms. */
function AdvanceTime(seconds: number): void {
  // Rounded, since quotients such as 0.3 / 0.05 are not exact; this one gives 6 steps.
  for (let left = Math.round(seconds / 0.05); left > 0; left--) {
    // The clock moves before the actions do, so a callback within the step reads the time that the
    // step has reached.
    now += 50;
    actions.step(0.05);
  }
}

function CreateSprite(url = 'res/man'): MAnimationObject {
  const sprite = new MAnimationObject();
  scene.addChild(sprite);
  sprite.SetResUrlBase(url);
  return sprite;
}

function CreateGroup(): MAnimationGroup {
  const group = new MAnimationGroup();
  scene.addChild(group);
  group.SetResUrlNoAction('res/man');
  return group;
}

// Directions above 4 are mirrored and use 8 minus the direction, so 5 shows 3. The result is then
// limited to the last stored direction: with only one, 6 becomes 2 and then 0, but stays mirrored.
// Eight stored directions change nothing, and 6 still shows 2.
test.each([
  [5, 0, '0.0', false],
  [5, 3, '3.0', false],
  [5, 4, '4.0', false],
  [5, 5, '3.0', true],
  [5, 6, '2.0', true],
  [5, 7, '1.0', true],
  [1, 2, '0.0', false],
  [1, 6, '0.0', true],
  [8, 6, '2.0', true],
])('an action with %i directions shows direction %i as %s, mirrored: %s', (directions, dir, frame, isMirrored) => {
  sheets.walk = { directions };
  const sprite = CreateSprite();
  sprite.DoAction('walk', dir);
  expect(sprite.frame).toBeNull();
  CompleteLoads();
  expect([sprite.frame?.name, sprite.flipX]).toEqual([frame, isMirrored]);
});

test('each pass calls back; an action that does not loop stays on its last picture', () => {
  sheets.attack = { loops: '0' };
  const sprite = CreateSprite();
  const ended = vi.fn();
  sprite.SetData({ CallbackAnimationPlayEnd: ended });
  sprite.DoAction('walk', 0);
  CompleteLoads();
  // Playing lags one step behind: six steps of 50 ms play 0.25 s, which is picture 2 at 0.1 s
  // each.
  AdvanceTime(0.3);
  expect(sprite.frame?.name).toBe('0.2');
  AdvanceTime(1);
  // By now 1.25 s have been played, and passes of 0.4 s ended at 0.4, 0.8 and 1.2 s.
  expect(ended).toHaveBeenCalledTimes(3);
  sprite.DoAction('attack');
  CompleteLoads();
  AdvanceTime(2);
  // Only one more call in 2 s, since `attack` does not begin a second pass.
  expect(ended).toHaveBeenCalledTimes(4);
  expect([sprite._playEnd, sprite.frame?.name]).toEqual([true, '0.3']);
});

test('sprites share the data of an action, but each has its own speed', () => {
  const [slow, quick] = [CreateSprite(), CreateSprite()];
  // The scale multiplies the delay of a picture, so this sprite shows each for 0.05 s.
  quick.SetPlaySpeedScale(0.5);
  slow.DoAction('walk', 0);
  quick.DoAction('walk', 0);
  expect(LoadMgr.LoadAnimation).toHaveBeenCalledTimes(1);
  CompleteLoads();
  expect(slow.oDataDir).toBe(quick.oDataDir);
  AdvanceTime(0.2);
  // After 0.15 s of play, delays of 0.1 s and 0.05 s give pictures 1 and 3.
  expect([slow.frame?.name, quick.frame?.name]).toEqual(['0.1', '0.3']);
});

test('unused data is kept for a while, and reused if it is needed in that time', () => {
  const [one, other] = [CreateSprite(), CreateSprite()];
  one.DoAction('walk', 0);
  other.DoAction('walk', 0);
  CompleteLoads();
  const data = one.oDataDir!;
  one.Dispose();
  // Far beyond the 8 s for unused data, but `other` still uses it, so it must survive the sweep.
  now += 20000;
  MAnimationMgr.CheckRelease();
  expect(data.bDispose).toBe(false);
  other.Dispose();
  // Within the 8 s, so the data is still in the map and `late` shows its picture without another
  // load.
  now += 5000;
  MAnimationMgr.CheckRelease();
  const late = CreateSprite();
  late.DoAction('walk', 0);
  expect(late.oDataDir).toBe(data);
  expect(late.frame?.name).toBe('0.0');
  late.Dispose();
  // One millisecond more than the limit, since data whose time is exactly reached is kept.
  now += 8001;
  MAnimationMgr.CheckRelease();
  expect(data.bDispose).toBe(true);
  expect(MAnimationMgr.oActionDataMap.size).toBe(0);
});

test('frames that do not fill their directions show nothing, not even the placeholder', () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(UIRes, 'GetResByUrl').mockReturnValue(CreateFrames(1, 1)[0]);
  MAnimationMgr.PrepareDefualtAnimationRes();
  const sprite = CreateSprite();
  sprite.DoAction('walk', 0, SCENE_OBJ);
  expect(sprite.frame?.name).toBe('0.0');
  // Removes the placeholder's picture, so that a picture seen below could only have been set
  // afterwards.
  sprite.frame = null;
  const data = sprite.oDataDir!;
  // 41 frames cannot be divided among 5 directions. The data then counts as loaded but has no
  // animations, and loaded data is preferred to the placeholder even when it is empty.
  data.CallbackFrameLoaded(CreateFrames(41, 1), { mdirnum: 5 } as never);
  sprite.ForceDoAction('walk', 1);
  expect([data.IsLoaded(), data.GetDirAnim(0), sprite.frame]).toEqual([true, null, null]);
  expect(error.mock.calls.join()).toContain('方向和帧数不一致>res/man/walk/walk');
});

test('a figure shows the placeholder until its pictures have loaded; other sprites keep their last picture', () => {
  vi.spyOn(UIRes, 'GetResByUrl').mockReturnValue(new SpriteFrame(texture, { name: 'anybody' }));
  MAnimationMgr.PrepareDefualtAnimationRes();
  const [body, effect] = [CreateSprite(), CreateSprite()];
  body.DoAction('walk', 6, SCENE_OBJ);
  effect.DoAction('walk', 6);
  // Only the sprite that asked for `SCENE_OBJ` gets the placeholder; the other stays empty.
  expect([body.frame?.name, effect.frame]).toEqual(['anybody', null]);
  CompleteLoads();
  expect([body.frame?.name, effect.frame?.name]).toEqual(['2.0', '2.0']);
  // `death` has not loaded. Stopping the old animation leaves its picture in place, so the effect
  // does not vanish meanwhile.
  effect.DoAction('death');
  expect(effect.frame?.name).toBe('2.0');
});

test('the callback at the end of a pass may start another action, pool the sprite or dispose of it', () => {
  sheets.attack = { loops: '0' };
  const deeds: ((sprite: MAnimationObject) => void)[] = [
    (sprite) => sprite.DoAction('stand', 5),
    (sprite) => sprite.ForceDoAction('attack', 6),
    (sprite) => sprite.OnRecycle(),
    (sprite) => sprite.Dispose(),
  ];
  const after = deeds.map((deed) => {
    const sprite = CreateSprite();
    // Requests `stand` beforehand, so that its data is loaded and still cached when the first deed
    // switches to it.
    sprite.DoAction('stand', 0);
    sprite.DoAction('attack', 2);
    CompleteLoads();
    // `SetData` returns undefined, so `??` goes on to the deed. The receiver is removed first, so
    // the deed runs only once even if it starts another action.
    sprite.SetData({ CallbackAnimationPlayEnd: () => sprite.SetData(null) ?? deed(sprite) });
    AdvanceTime(0.5);
    return sprite;
  });
  AdvanceTime(0.1);
  // Compares only the direction part of the name, as the picture number depends on how long the
  // new action has played.
  const seen = after.map(({ frame, flipX }) => [frame?.name.slice(0, 2) ?? null, flipX]);
  expect(seen.slice(0, 3)).toEqual([
    ['3.', true],
    ['2.', true],
    [null, false],
  ]);
  expect(after[3].bDispose).toBe(true);
});

test('sprites that were destroyed with their scene load no pictures any more', () => {
  const group = CreateGroup();
  const sprite = CreateSprite();
  // Destroys the sprites without `Dispose`. An action started after that must request no data,
  // because nothing would release it.
  scene.destroy();
  sprite.DoAction('walk', 0);
  group.AddBindPart('res/wing');
  group.DoAction('walk', 0);
  expect([MAnimationMgr.oActionDataMap.size, group.aPartList.length]).toEqual([0, 0]);
});

// Half the width is 20, so the left edge is 3 - 20 = -17, or -3 - 20 = -23 when the mirror flips
// the offset. The top is 40 + 30 = 70 above the standing point; the height grows from 60 to 70 to
// reach down to it.
test.each([
  [2, -17],
  [6, -23],
])('the hit rectangle in direction %i is that of the picture', (dir, left) => {
  const sprite = CreateSprite();
  sprite.DoAction('walk', dir);
  sprite.frame = new SpriteFrame(texture, { rect: { x: 0, y: 0, width: 40, height: 60 }, offset: { x: 3, y: 40 } });
  expect(sprite.GetHitRect()).toEqual({ x: left, y: -70, width: 40, height: 70 });
});

test('a sprite that leaves the scene and comes back goes on where it stopped', () => {
  const sprite = CreateSprite();
  sprite.DoAction('walk', 0);
  CompleteLoads();
  AdvanceTime(0.2);
  sprite.removeFromParent();
  AdvanceTime(0.3);
  scene.addChild(sprite);
  // The two spells in the scene add up to picture 3. Starting over, or counting the 0.3 s of
  // absence, would show an earlier one.
  AdvanceTime(0.2);
  expect(sprite.frame?.name).toBe('0.3');
});

test('a part plays its own action for that of the body, in step with it, and hides if it has none', () => {
  const group = CreateGroup();
  // The map gives this part `walk` for the body's `ridewalk`. It has no entry for `stand`, so the
  // horse hides during that.
  group.AddBindPart('res/horse', [2], { ridewalk: 'walk' });
  const [horse] = group.aPartList;
  group.DoAction('stand', 2);
  CompleteLoads();
  expect(horse.visible).toBe(false);
  group.DoAction('ridewalk');
  CompleteLoads();
  expect([horse.visible, horse.frame?.name, group.oBaseAnimObj?.frame?.name]).toEqual([true, '2.0', '2.0']);
  AdvanceTime(0.2);
  group.AddBindPart('res/wing', null, { ridewalk: 'walk' });
  CompleteLoads();
  // The wing loads 0.2 s into the action and takes its start from the group's clock, so it begins
  // with picture 2 instead of 0.
  expect(group.aPartList[1].frame?.name).toBe('2.2');
  // Turning restarts each animation at the clock's 0.2 s, so both parts show picture 2 of
  // direction 8 - 7 = 1, mirrored.
  group.SetDirection(7);
  expect(group.aPartList.map(({ frame, flipX }) => [frame?.name, flipX])).toEqual([
    ['1.2', true],
    ['1.2', true],
  ]);
});

test('a figure that turns in the callback of an attack turns with all its parts', () => {
  sheets.attack = { loops: '0' };
  const group = CreateGroup();
  group.AddBindPart('res/wing');
  group.DoAction('attack', 2);
  CompleteLoads();
  group.SetData({ OnAnimationPlayEnd: () => group.SetData(null) ?? group.SetDirection(6) });
  // Moves only the clock, without a step, so the 0.4 s attack is over but its animation has not
  // noticed yet.
  now += 1000;
  // The attack has ended by now, so the callback comes within this call.
  group.SetDirection(4);
  // The callback turns the group to 6 while the turn to 4 is still under way. The outer call must
  // not put the wing back to 4 afterwards.
  expect([group.oBaseAnimObj!, ...group.aPartList].map(({ nCurDirection }) => nCurDirection)).toEqual([6, 6]);
});

test('parts are before or behind the body, depending on its direction', () => {
  const group = CreateGroup();
  const body = group.oBaseAnimObj!;
  // One level for each direction from 0 to 7: positive is in front of the body, negative behind
  // it.
  const wing = [1, 1, 1, -1, -1, -1, 1, 1];
  group.AddBindPart('res/horse/up', Array(8).fill(2));
  group.AddBindPart('res/horse/down', Array(8).fill(-2));
  group.AddBindPart('res/wing', wing);
  const [up, down, back] = group.aPartList;
  group.DoAction('walk', 0);
  CompleteLoads();
  for (let dir = 0; dir < 8; dir++) {
    group.SetDirection(dir);
    // Children are listed from back to front. The levels -2 and 2 stay outermost, and only the
    // wing changes sides with the body.
    expect(group.children).toEqual(wing[dir] > 0 ? [down, body, back, up] : [down, back, body, up]);
  }
});

test('a pooled group plays nothing; its next figure begins with the first picture', () => {
  sheets.death = { loops: '0' };
  const group = CreateGroup();
  group.AddBindPart('res/wing');
  group.DoAction('death', 6);
  CompleteLoads();
  AdvanceTime(1);
  group.OnRecycle();
  // Ignored, since the group is pooled: it has no parts and shows no picture.
  group.DoAction('death', 0);
  expect([group.aPartList.length, group.oBaseAnimObj?.frame]).toEqual([0, null]);
  group.OnRevert();
  group.DoAction('death', 0);
  // Leaving the pool does not bring back the old model, so there is nothing to play until a URL is
  // set.
  expect(group.oBaseAnimObj?.frame).toBeNull();
  group.SetResUrlNoAction('res/man');
  group.DoAction('death', 0);
  // The first `death` ended long ago. The new figure must take neither its elapsed time, which
  // would show the last picture, nor its mirroring from direction 6.
  expect([group.oBaseAnimObj?.frame?.name, group.oBaseAnimObj?.flipX]).toEqual(['0.0', false]);
});

test('a random jump differs from the one before; actions have names', () => {
  let last = 'jump';
  // Three names drawn without regard to the last would almost surely repeat within 50 draws.
  for (let i = 0; i < 50; i++) {
    const name = MAnimationDefine.GetRandomJump();
    expect(['jump2', 'jump3', 'jump4']).toContain(name);
    expect(name).not.toBe(last);
    last = name;
  }
  const { SING, MOVEMOMENT, DOWNHILL } = EnumActionType;
  // Types without a name give undefined. `map` calls the method detached from its object and
  // passes the index as a second argument, so neither may affect the result.
  expect([SING, MOVEMOMENT, DOWNHILL, 1].map(MAnimationDefine.GetActionName)).toEqual([
    'stand',
    'attack5',
    undefined,
    undefined,
  ]);
});
