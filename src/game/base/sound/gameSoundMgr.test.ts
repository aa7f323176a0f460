/*
 * Drives a real GameSoundMgr over a faked audio platform. The fakes write each started clip to
 * `plays`, and later calls change that record, so a test reads what would be heard from `heard()`.
 * Files load at once unless a test holds them back. Time moves mostly through `TimerUtil.OnFrame`,
 * given seconds, which fires silences, steps and background sounds. `beforeEach` renews the
 * manager and the record, but replaced fakes stay, so a test that swaps one for good puts it back.
 */
import { patch } from '../../../../test/patch.ts';
import '#platform/headless';
import { beforeEach, expect, test, vi } from 'vitest';
import { audioLoader } from '#engine/loader/kinds';
import type { LoadArgs } from '#engine/loader/loadCell';
import { LoadMgr } from '#engine/loader/loadMgr';
import { BinStream } from '#engine/net/binStream';
import { TimerUtil } from '#engine/utils/timerUtil';
import { GlobalParse } from '#game/data/globalParse';
import { Mgr } from '#game/main/mgr';
import { audio } from '#platform/audio';
import { files } from '#platform/files';
import { GameSoundMgr } from './gameSoundMgr';
import { SoundType } from './soundType';

interface Play {
  name: string;
  loop: boolean;
  volume: number;
  state: 'plays' | 'pauses' | 'stopped' | 'ended';
  onEnded?: (() => void) | null;
}

/** All sounds that were started. Their ids count from 1. */
let plays: Play[];
const heard = () => plays.filter(({ state }) => state === 'plays').map(({ name }) => name);
/**
 * A clip that was stopped or has ended stays so: a late resume or volume change can't bring it
 * back.
 */
const Change = (id: number, change: Partial<Play>) => {
  const play = plays[id - 1];
  if (play?.state === 'plays' || play?.state === 'pauses') Object.assign(play, change);
};
/** A track or an effect plays to its end. */
const End = (name: string) => {
  // Takes the newest clip of that name, since a track that was started twice is in the list twice.
  const play = plays.findLast((each) => each.name === name)!;
  play.state = 'ended';
  play.onEnded?.();
};

vi.spyOn(files, 'exists').mockReturnValue(true);
vi.spyOn(audio, 'preload').mockImplementation((_url, done) => done?.(true, true));
vi.spyOn(audio, 'play').mockImplementation((url, options) => {
  // The url is cut down to folder and name: '/res/sound/map/101.mp3' becomes 'map/101'.
  plays.push({ name: url.replace('/res/sound/', '').replace('.mp3', ''), state: 'plays', ...(options as any) });
  return plays.length;
});
vi.spyOn(audio, 'stop').mockImplementation((id) => Change(id, { state: 'stopped' }));
vi.spyOn(audio, 'pause').mockImplementation((id) => Change(id, { state: 'pauses' }));
vi.spyOn(audio, 'resume').mockImplementation((id) => Change(id, { state: 'plays' }));
vi.spyOn(audio, 'setVolume').mockImplementation((id, volume) => Change(id, { volume }));
vi.spyOn(audio, 'isPlaying').mockImplementation((id) => ['plays', 'pauses'].includes(plays[id - 1]?.state));
vi.spyOn(console, 'log').mockImplementation(() => {});

let sound: GameSoundMgr;
beforeEach(() => {
  plays = [];
  sound = new GameSoundMgr();
  sound.musicArr = GlobalParse.DecodeMapMusic('100_15');
  // The weights add up in units of 1/10000: land_1 is picked up to 0.3, land_2 up to 0.5, and
  // above that no sound.
  sound.soundHash = GlobalParse.DecodeSound('[["land",[3000,1],[2000,2]],["inless",[10000,7]]]');
  // With 0 every random choice falls on its first option, such as track 100, scene 1 or 25
  // seconds.
  vi.spyOn(Math, 'random').mockReturnValue(0);
});

test('a sound that can’t be found is reported, so that it is downloaded again', () => {
  vi.mocked(audio.preload).mockImplementationOnce((_url, done) => done?.(false, false));
  const [done, fail] = [vi.fn(), vi.fn()];
  audioLoader.load('res/sound/replaced.mp3', null, done, fail);
  expect([done, fail].map(({ mock }) => mock.calls.length)).toEqual([0, 1]);
});

test('effects wait for the settings, music does not', () => {
  expect(sound.PlaySound('button_click', SoundType.UI)).toBeNull();
  // The refused click returned before it took a number, so the music gets 1.
  expect(sound.PlaySound('101', SoundType.BGM)).toBe(1);
  sound.StartSound(true);
  expect(sound.PlaySound('button_click', SoundType.UI)).toBe(2);
  expect(heard()).toEqual(['map/101', 'ui/button_click']);
  sound.StartSound(false);
  expect(heard()).toEqual(['map/101']);
});

test('a map’s music goes on after a reconnection, and begins again after a map change', () => {
  sound.PlayMap(1001);
  sound.PlayMap(1001);
  expect(plays.length).toBe(1);
  // Forgets the map's number; without that the next PlayMap would return early, as the second call
  // above did.
  sound.CleanAllSound();
  sound.PlayMap(1001);
  expect([plays.length, heard()]).toEqual([2, ['map/100']]);
});

test('volumes are set as fractions or percentages, separately for music and effects', () => {
  sound.StartSound(true);
  sound.PlaySound('101', SoundType.BGM);
  sound.PlaySound('panel', SoundType.UI);
  const volumes = () => plays.map(({ volume }) => volume);
  expect(volumes()).toEqual([0.5, 0.5]);
  // Values up to 1 are fractions, greater ones percentages, so 1 is full volume and not one
  // percent.
  for (const [value, share] of [
    [50, 0.5],
    [0.3, 0.3],
    [1, 1],
    [100, 1],
    [0, 0],
  ]) {
    sound.SetBackgroundVolume(value);
    expect(volumes()).toEqual([share, 0.5]);
  }
  sound.SetEffectVolume(20);
  // Switched off, music goes on at volume 0. The 80 set meanwhile is kept and holds once music is
  // on again.
  sound.StartMusic(false);
  sound.SetBackgroundVolume(80);
  expect(volumes()).toEqual([0, 0.2]);
  sound.PlaySound('panel', SoundType.UI);
  sound.StartMusic(true);
  expect(volumes()).toEqual([0.8, 0.2, 0.2]);
});

test('the next track begins after the last one and its silence', () => {
  sound.PlayBGM();
  sound.PlaySound('106', SoundType.BGM, true);
  expect(heard()).toEqual(['map/106']);
  sound.PlayBGM();
  expect(heard()).toEqual(['map/100']);
  // The track that plays already begins again, as a new clip.
  sound.PlayBGM();
  // In order: 100, replaced by 106, replaced by 100, replaced by a new clip of 100.
  expect(plays.map(({ state }) => state)).toEqual(['stopped', 'stopped', 'stopped', 'plays']);
  End('map/100');
  // The silence is 15 seconds: nothing after 14, the track again after 16.
  TimerUtil.OnFrame(14);
  expect(heard()).toEqual([]);
  TimerUtil.OnFrame(2);
  expect(heard()).toEqual(['map/100']);
  // A stopped clip doesn't call `onEnded`, so no new silence begins that could start a track.
  sound.CleanAllSound();
  TimerUtil.OnFrame(20);
  expect(heard()).toEqual([]);
});

test('after a logout no music begins, neither after a silence nor when a track has loaded', () => {
  sound.PlayBGM();
  End('map/100');
  sound.Reset();
  TimerUtil.OnFrame(20);
  let OnLoaded = () => {};
  // Holds the load back, so that the logout comes between request and clip.
  vi.mocked(audio.preload).mockImplementationOnce((_url, done) => void (OnLoaded = () => done?.(true, true)));
  sound.PlaySound('late', SoundType.BGM);
  // Clears the wanted url; the clip that arrives then no longer matches it and is dropped.
  sound.Reset();
  OnLoaded();
  expect(plays).toHaveLength(1);
});

test('a missing track is followed by the next', () => {
  TimerUtil.Init();
  // Only the first load fails; the second goes through to the real loader. It comes after the 15
  // seconds for a missing track, within the 20 that the loop runs.
  const load = vi
    .spyOn(LoadMgr, 'LoadSound')
    .mockImplementationOnce(((_url: string, _owner: unknown, _priority: number, args: LoadArgs) =>
      args?.error?.(null)) as never);
  sound.PlayBGM();
  expect(heard()).toEqual([]);
  for (let i = 0; i < 200; i++) TimerUtil.OnFrame(0.1);
  expect(load).toHaveBeenCalledTimes(2);
  load.mockRestore();
});

test('the main player’s steps, cries and skills have their own sounds', () => {
  sound.StartSound(true);
  let inWater = false;
  const player = { nJobId: 1, GetGridPt: () => ({ x: 1, y: 2 }) };
  patch(Mgr, { mainPlayer: player, sceneMap: { IsInWater: () => false, IsInWaterless: () => inWater } });
  // Empties the record, so each check sees only the sounds since the last one.
  const names = () => plays.splice(0).map(({ name }) => name);
  sound.PlaySoundAction(2);
  // The first call plays a step at once and starts the timer; this one finds it running and adds
  // nothing.
  sound.PlaySoundAction(2);
  expect(names()).toEqual(['foot/land_1']);
  inWater = true;
  TimerUtil.OnFrame(0.2);
  // Only now are 0.36 seconds over: 0.4 in all, hence one step.
  TimerUtil.OnFrame(0.2);
  expect(names()).toEqual(['foot/inless_7']);
  // A jump ends the run, so the second that follows brings no step.
  sound.PlaySoundAction(3);
  TimerUtil.OnFrame(1);
  sound.PlaySoundAction(19);
  player.nJobId = 2;
  sound.PlaySoundAction(31);
  sound.PlaySoundAction(1);
  expect(names()).toEqual(['action/jump_1', 'action/male_1', 'action/female_1']);

  // 10041 and 10042 have fixed sounds. Otherwise the last digit counts, at most 5: 10019 gives
  // 5_1.
  for (const id of [10041, 10042, 10011, 10013, 10019, 10020]) sound.PlaySoundSkill(id);
  expect(names()).toEqual(['6', '7', '1_1', '3_1', '5_1', '0_1'].map((name) => `skill/${name}`));

  const picked = [0.3, 0.31, 0.51].map((luck) => {
    vi.mocked(Math.random).mockReturnValueOnce(luck);
    return sound.GetSoundIdByType('land');
  });
  expect(picked).toEqual([1, 2, 0]);
  expect(sound.GetSoundIdByType('snow')).toBe(0);

  // Without a player there are no more steps.
  sound.PlaySoundAction(2);
  // The timer still runs; its next step finds no player and ends it.
  patch(Mgr, { mainPlayer: null });
  names();
  for (let i = 0; i < 3; i++) TimerUtil.OnFrame(0.4);
  expect([names(), sound.walkTimeId]).toEqual([[], 0]);
});

test('speech and background sounds pause while the player records speech, and end with the map', () => {
  sound.StartSound(true);
  sound.PlaySound(12, SoundType.BossTalk);
  sound.PlaySound('12', SoundType.NpcTalk);
  sound.PlaySoundScene();
  expect(heard()).toEqual(['talk/boss/boss_12', 'talk/npc/npc_12', 'scene/1']);
  sound.PlayBGM();
  sound.PauseSound();
  // A step asked for during a pause is dropped, while speech is started and paused at once, so
  // only boss_13 is heard after resuming.
  sound.PlaySound(1, SoundType.Foot);
  sound.PlaySound(13, SoundType.BossTalk);
  expect(heard()).toEqual([]);
  sound.ResumeSound();
  expect(heard().slice(3)).toEqual(['map/100', 'talk/boss/boss_13']);
  TimerUtil.OnFrame(25);
  expect(heard().filter((name) => name === 'scene/1')).toHaveLength(2);
  sound.StopAllSound();
  expect(heard()).toEqual(['map/100']);
  sound.CleanAllSound();
  TimerUtil.OnFrame(60);
  expect(heard()).not.toContain('scene/1');
});

test('speech is heard however late it loads, but no click', () => {
  const now = vi.spyOn(TimerUtil, 'GetTimer').mockReturnValue(1000);
  const loaded: (() => void)[] = [];
  vi.spyOn(audio, 'preload').mockImplementation((_url, done) => void loaded.push(() => done?.(true, true)));
  sound.StartSound(true);
  sound.PlaySound('late', SoundType.NpcTalk);
  sound.PlaySound('late', SoundType.UI);
  // Both clips arrive 2000 ms after their request, beyond the 800 allowed for clicks; speech has
  // no such limit.
  now.mockReturnValue(3000);
  for (const finish of loaded) finish();
  expect(heard()).toEqual(['talk/npc/npc_late']);
  now.mockRestore();
  vi.mocked(audio.preload).mockImplementation((_url, done) => done?.(true, true));
});

test('sounds that have ended are removed', () => {
  sound.StartSound(true);
  for (let i = 0; i < 100; i++) {
    sound.PlaySound('land_1', SoundType.Foot);
    End('foot/land_1');
  }
  const id = sound.PlaySound('land_1', SoundType.Foot)!;
  expect([...sound._soundMap.values()].flat()).toHaveLength(1);
  // Takes the number that PlaySound returned, not the platform's id.
  sound.CleanSound(id);
  expect(heard()).toEqual([]);
});

test('a sound with a place gets louder as the player comes nearer', () => {
  sound.StartSound(true);
  const section = new BinStream();
  section.endian = BinStream.LITTLE_ENDIAN;
  section.WriteString('瀑布');
  // Number 3, radius 10 cells, point 1000, 500. The focus counts y downwards as negative, so -1100
  // is 600 away and silent, -750 is 250 away and heard.
  for (const value of [3, 10, 1000, 500]) section.WriteInt(value);
  const focus = { x: 1000, y: -1100 };
  sound.SetBindFocus(focus);
  sound.SetSceneSound(new BinStream(section.Bytes()));
  expect(heard()).toEqual([]);
  focus.y = -750;
  TimerUtil.OnFrame(0.5);
  expect(plays).toMatchObject([{ name: 'scene/3', loop: true, volume: 0.5 }]);
  focus.y = -1001;
  TimerUtil.OnFrame(0.5);
  expect(heard()).toEqual([]);
  // Right at the source, where it would be heard, had CleanAllSound not removed it.
  focus.y = -500;
  TimerUtil.OnFrame(0.5);
  sound.CleanAllSound();
  TimerUtil.OnFrame(0.5);
  expect(heard()).toEqual([]);
});
