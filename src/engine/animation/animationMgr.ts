/*
 * Keeps one data object per action URL and shares it among the sprites that play that action. A
 * request takes the object from the map, or creates and registers it before giving it its URL. A
 * released object stays in the map but also joins a waiting list with an expiry time, so a new
 * request can still take it back. A periodic sweep disposes of those whose time has run out.
 */
import type { AnimationJson, LoadedAnimation } from '#engine/loader/kinds';
import { LoadMgr, LoadPriority_Common, LoadPriority_OutOfView } from '#engine/loader/loadMgr';
import { ToolBase } from '#engine/tool/toolBase';
import { UIRes } from '#engine/ui/base/uiRes';
import { TimerUtil } from '#engine/utils/timerUtil';
import type { SpriteFrame } from '#platform/spriteFrame';
import { type AnimationOwner, MAnimationDataDir } from './animationDataDir';

/** Unused actions are kept this long, since a figure that has left the screen often appears again. */
const keepUnusedMs = 8000;
const sweepIntervalSeconds = 2;
const placeholderPath = 'public/image/default_role.png';
const placeholderDirectionCount = 5;

/** The data of all actions in use. Sprites with the same action share it. */
export const MAnimationMgr = {
  oActionDataMap: new Map<string, MAnimationDataDir>(),
  waitDisposeData: [] as MAnimationDataDir[],
  timeId: -1,
  defaultActionData: null as MAnimationDataDir | null,

  /** `canWait` is for figures that may be out of view: those in view have to call `LoadIntoView`. */
  GetActionData(url: string, owner: AnimationOwner, canWait = false): MAnimationDataDir {
    const { oActionDataMap, waitDisposeData } = MAnimationMgr;
    const cached = oActionDataMap.get(url);
    if (cached) {
      // Data in use again has to leave the waiting list, or a sweep after its expiry would dispose
      // of it under its new owner.
      const at = waitDisposeData.indexOf(cached);
      if (at >= 0) waitDisposeData.splice(at, 1);
      cached.SetData(owner);
      return cached;
    }
    const data = new MAnimationDataDir(MAnimationMgr);
    data.SetData(owner);
    // Set before the URL is given, as `GetAnimation` reads it to choose the load priority. A
    // request that finds cached data leaves it unchanged.
    data.canWait = canWait;
    oActionDataMap.set(url, data);
    data.SetResName(url);
    return data;
  },

  ReleaseAnimation(data: MAnimationDataDir): void {
    data.delTime = TimerUtil.GetTimer() + keepUnusedMs;
    MAnimationMgr.waitDisposeData.push(data);
    if (MAnimationMgr.timeId < 0)
      MAnimationMgr.timeId = TimerUtil.TimeUpdate(MAnimationMgr.CheckRelease, null, sweepIntervalSeconds);
  },

  CheckRelease(): void {
    const now = TimerUtil.GetTimer();
    const { oActionDataMap, waitDisposeData } = MAnimationMgr;
    for (let i = waitDisposeData.length - 1; i >= 0; i--) {
      const data = waitDisposeData[i];
      // Data released at 1000 has `delTime` 9000: a sweep at exactly 9000 still keeps it, a later
      // one disposes of it. The loop runs backwards because `splice` then shifts only entries
      // already visited.
      if (data.delTime >= now) continue;
      waitDisposeData.splice(i, 1);
      oActionDataMap.delete(data.sUrl);
      data.Dispose();
    }
  },

  GetAnimation(
    url: string,
    completeCallback: (this: MAnimationDataDir, frames: SpriteFrame[], json: AnimationJson) => void,
    data: MAnimationDataDir,
  ): void {
    LoadMgr.LoadAnimation(url, data, data.canWait ? LoadPriority_OutOfView : LoadPriority_Common, {
      complete: ({ frames, animjson }: LoadedAnimation) => completeCallback.call(data, frames, animjson),
      retry: true,
      error() {
        data.isMissing = true;
      },
    });
  },

  /** Sets the figure that is shown until a figure's own pictures have loaded. */
  PrepareDefualtAnimationRes(): void {
    const frame = UIRes.GetResByUrl(placeholderPath);
    if (!frame) {
      ToolBase.LogError(`no frame ${placeholderPath}`);
      return;
    }
    const data = new MAnimationDataDir(MAnimationMgr);
    data.SetData(MAnimationMgr as object);
    data.nNumdir = placeholderDirectionCount;
    data.nDirFrameNum = 1;
    data.bLoop = true;
    // One frame serves all five stored directions, so a mirrored direction such as 6, stored as 2,
    // finds a picture too.
    for (let i = 0; i < placeholderDirectionCount; i++) data._AddDir([frame], 1);
    MAnimationMgr.defaultActionData = data;
  },

  GetDefaultDataDir: (_actionName?: string | null): MAnimationDataDir | null => MAnimationMgr.defaultActionData,
};
