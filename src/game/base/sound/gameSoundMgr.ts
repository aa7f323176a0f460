import { EnumActionType } from '#engine/animation/animationDefine';
import type { HashMap } from '#engine/common/hashMap';
import { MGameDefine } from '#engine/common/mGameDefine';
import { audioLoader } from '#engine/loader/kinds';
import { LoadMgr, LoadPriority_Preload } from '#engine/loader/loadMgr';
import { BinStream } from '#engine/net/binStream';
import { AudioEx, type SoundEndCallback } from '#engine/sound/audioEx';
import { RoundSound } from '#engine/sound/roundSound';
import { SoundMgr } from '#engine/sound/soundMgr';
import { Fq } from '#engine/tool/fq';
import { ToolBase } from '#engine/tool/toolBase';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Extra } from '#game/data/extras';
import { GlobalParse, GlobalTextOf } from '#game/data/globalParse';
import { Mgr } from '#game/main/mgr';
import { audio } from '#platform/audio';
import { files } from '#platform/files';
import { SoundType, soundPaths } from './soundType';

export interface MusicEntry {
  id: string;
  /** Seconds of silence after the track. */
  delay?: string;
}

/** Sounds of which one is picked, for random numbers up to `chance`. */
export interface SoundGroup {
  chance: number;
  list: number[];
}

interface SoundRequest {
  name: string | number;
  type: number;
  loop: boolean;
  id: number;
  endCB: SoundEndCallback | null;
  /** When it was asked for. */
  time: number;
}

/** Seconds between two steps of a run. */
const footstepSeconds = 0.36;
/** Sounds of clicks, steps and attacks: one that loads later than `maxDelayMs`, or during a pause, isn't played. */
const momentaryTypes: readonly number[] = [SoundType.UI, SoundType.Action, SoundType.Skill, SoundType.Foot];
const maxDelayMs = 800;
/** Silence after a track that is missing. */
const retryAfterMissingTrackMs = 15_000;
const { RUN, JUMP, JUMP_FLY, JUMP_SKY2, ATTACK, ATTACK2, ATTACK3, ATTACK4, ATTACK5, ATTACK6, ATTACK7 } = EnumActionType;
const jumps: readonly number[] = [JUMP, JUMP_FLY, JUMP_SKY2];
const attackActions: readonly number[] = [ATTACK, ATTACK2, ATTACK3, ATTACK4, ATTACK5, ATTACK6, ATTACK7];

/** A random whole number from the first to the last. */
const RandomBetween = (first: number, last: number) => ToolBase.RamdonRangeInt(first, last + 1);

/** Plays the game's music and sounds. */
export class GameSoundMgr extends SoundMgr {
  readonly _sPreUrl = 'res/sound/';
  private _mapSoundUrl: string | null = null;
  /** The map whose music plays; 0 for none. */
  private _mapId = 0;
  musicArr: MusicEntry[] | null = null;
  soundHash: HashMap<SoundGroup[]> | null = null;
  curMusic: MusicEntry | null = null;
  musicTimeId: number | null = null;
  sceneTimeId = -1;
  walkTimeId = 0;
  private _sceneSoundList: RoundSound[] = [];
  private readonly _pausingCallers = new Set<object>();

  constructor() {
    super();
    AudioEx.volumeSource = {
      VolumeOf: (type) => (type === SoundType.BGM ? this.bgmVolume * this.bgmState : this.soundVolume),
    };
    audioLoader.load = (url, args, done, fail) => {
      const clip = new AudioEx(args?.completeParam?.type || 0, url);
      audio.preload(files.urlOf(url), (_hasLoaded, isFound) => (isFound ? done(clip) : fail('no such file')));
    };
    GlobalParse.Bind(4, (row) => {
      this.musicArr = GlobalParse.DecodeMapMusic(GlobalTextOf(row));
    });
    GlobalParse.Bind(1050, (row) => {
      this.soundHash = GlobalParse.DecodeSound(GlobalTextOf(row));
    });
  }

  private _UrlOf(name: string | number, type: number): string {
    return `${this._sPreUrl}${soundPaths[type] ?? ''}${name}.mp3`;
  }

  /** The request's number, or null while effects are switched off. */
  PlaySound(name: string | number, type: number, loop = false, endCB: SoundEndCallback | null = null): number | null {
    const url = this._UrlOf(name, type);
    if (type === SoundType.BGM) this._mapSoundUrl = url;
    else if (!this._isPlaySound) return null;
    const request: SoundRequest = { name, type, loop, id: this._toId++, endCB, time: TimerUtil.GetTimer() };
    LoadMgr.LoadSound(url, this, LoadPriority_Preload, {
      complete: this._LoadSoundComplete,
      completeParam: request,
      error: () => {
        if (endCB && url === this._mapSoundUrl) this._PlayAnotherTrack();
      },
      // Only music is worth waiting for: a late step or click wouldn't be played.
      retry: type === SoundType.BGM,
    });
    return request.id;
  }

  _LoadSoundComplete(clip: AudioEx, request: SoundRequest): void {
    const isPaused = this._pausingCallers.size > 0;
    clip.id = request.id;
    if (request.type === SoundType.BGM) {
      // Another track was asked for while this one was on its way.
      if (clip.url !== this._mapSoundUrl) return;
      this._AddMusic(clip);
    } else if (momentaryTypes.includes(request.type) && (isPaused || TimerUtil.GetTimer() - request.time > maxDelayMs))
      return;
    else this._AddSound(clip);
    clip.Play(clip, request.loop, request.endCB);
    if (isPaused) clip.Pause();
  }

  /** Plays a map's music and background sounds. After a short loss of the connection they go on. */
  PlayMap(mapId: number): void {
    if (mapId === this._mapId) return;
    this._mapId = mapId;
    this.PlayBGM();
    this.PlaySoundScene();
  }

  PlayBGM(): void {
    TimerUtil.ClearTimeout(this.musicTimeId);
    this.musicTimeId = -1;
    if (!this.musicArr?.length) return;
    this.curMusic = this.musicArr[RandomBetween(0, this.musicArr.length - 1)];
    this.PlaySound(this.curMusic.id, SoundType.BGM, false, { cb: this.PlayBGMFinish, target: this });
  }

  /** The track is missing: another one plays after a pause. */
  private _PlayAnotherTrack(): void {
    TimerUtil.ClearTimeout(this.musicTimeId);
    this.musicTimeId = TimerUtil.SetTimeout(this, this.PlayBGM, retryAfterMissingTrackMs);
  }

  PlayBGMFinish(): void {
    if (!this.curMusic) this.PlayBGM();
    else this.musicTimeId = TimerUtil.SetTimeout(this, this.PlayBGM, (Number(this.curMusic.delay) || 0) * 1000);
  }

  PlaySoundScene(): void {
    TimerUtil.ClearTimeout(this.sceneTimeId);
    this.PlaySound(RandomBetween(1, 3), SoundType.Scene);
    this.sceneTimeId = TimerUtil.SetTimeout(this, this.PlaySoundScene, RandomBetween(25, 59) * 1000);
  }

  PlaySoundAction(action: number): void {
    if (action !== RUN) this._StopFootsteps();
    else if (!this.walkTimeId) {
      this.PlaySoundFoot();
      this.walkTimeId = TimerUtil.TimeUpdate(this.PlaySoundFoot, this, footstepSeconds);
    }
    if (jumps.includes(action)) this.PlaySound(`jump_${RandomBetween(1, 5)}`, SoundType.Action);
    else if (attackActions.includes(action)) {
      const voice = Mgr.mainPlayer?.nJobId === 1 ? 'male' : 'female';
      this.PlaySound(`${voice}_${RandomBetween(1, 6)}`, SoundType.Action);
    }
  }

  private _StopFootsteps(): void {
    if (this.walkTimeId) TimerUtil.ClearTimeUpdate(this.walkTimeId);
    this.walkTimeId = 0;
  }

  PlaySoundFoot(): void {
    const player = Mgr.mainPlayer;
    if (!player) {
      this._StopFootsteps();
      return;
    }
    const { x, y } = player.GetGridPt();
    const kind = Mgr.sceneMap.IsInWater(x, y) || Mgr.sceneMap.IsInWaterless(x, y) ? 'inless' : 'land';
    const sound = this.GetSoundIdByType(kind);
    if (sound) this.PlaySound(`${kind}_${sound}`, SoundType.Foot);
  }

  PlaySoundHit(): void {}

  GetSoundIdByType(kind: string): number {
    const luck = Math.random();
    const group = this.soundHash?.Get(kind)?.find(({ chance }) => chance >= luck);
    return group?.list.length ? group.list[RandomBetween(0, group.list.length - 1)] : 0;
  }

  PlaySoundSkill(skillId: number): void {
    this.PlaySound(this._SkillSound(skillId), SoundType.Skill);
  }

  /** The skill's own sound, or one by the last digit of its id. */
  private _SkillSound(skillId: number): string {
    const soundNames = Extra('skillSounds')[skillId];
    if (soundNames) return soundNames[RandomBetween(0, soundNames.length - 1)];
    if (skillId === 10041) return '6';
    if (skillId === 10042) return '7';
    const kind = Math.min(skillId % 10, 5);
    return `${kind}_${RandomBetween(1, kind === 1 ? 2 : 3)}`;
  }

  /** Removes the effect that a request has started. */
  CleanSound(id: number): void {
    this._DelSound(this._FindSound(id));
  }

  /** Sounds with a place, from a map file's section: each a name, its number, its radius in cells and its point. */
  SetSceneSound(data: BinStream): void {
    data.endian = BinStream.LITTLE_ENDIAN;
    while (data.bytesAvailable() > 0) {
      data.ReadString();
      const number = data.ReadInt();
      const radius = data.ReadInt() * MGameDefine.GRID_WIDTH;
      const sound = new RoundSound(true, { x: data.ReadInt(), y: data.ReadInt() }, radius);
      this._sceneSoundList.push(sound);
      LoadMgr.LoadSound(this._UrlOf(number, SoundType.Scene), sound, LoadPriority_Preload, {
        complete: (clip: AudioEx) => {
          if (sound.bDispose) return;
          sound.audio = clip;
          this._AddDynaSound(sound);
        },
        completeParam: { type: SoundType.Scene },
      });
    }
  }

  CleanAllSceneSound(): void {
    for (const sound of this._sceneSoundList.splice(0)) {
      this._DelDynaSound(sound);
      sound.Dispose();
    }
  }

  CleanAllSound(): void {
    this._mapId = 0;
    TimerUtil.ClearTimeout(this.sceneTimeId);
    this.CleanAllSceneSound();
    this._DelAllDynaSound();
    this._DelAllSound();
    Fq.Log('清理所有音频！！！');
  }

  /** The login screen has no music: ends the track, the wait for the next one, and the request for a loading one. */
  Reset(): void {
    TimerUtil.ClearTimeout(this.musicTimeId);
    this._mapSoundUrl = null;
    this._DelAllSound();
  }

  /** Pauses all sound until each caller has called `ResumeSound`. */
  PauseSound(caller: object = this): void {
    this._pausingCallers.add(caller);
    this._bgm?.Pause();
    for (const clip of this._AllEffects()) clip.Pause();
  }

  ResumeSound(caller: object = this): void {
    if (!this._pausingCallers.delete(caller) || this._pausingCallers.size) return;
    this._bgm?.Resume();
    for (const clip of this._AllEffects()) clip.Resume();
  }
}
