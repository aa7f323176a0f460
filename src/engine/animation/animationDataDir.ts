import type { AnimationJson } from '#engine/loader/kinds';
import { ToolBase } from '#engine/tool/toolBase';
import { log } from '#platform/log';
import type { SpriteFrame } from '#platform/spriteFrame';

/** Shows an action, and is called when its pictures have loaded. */
export interface AnimationOwner {
  CallbackResLoaded?(data: MAnimationDataDir): void;
}

/** One direction of an action, shared by all sprites that play it. */
export interface DirAnimation {
  readonly frames: readonly SpriteFrame[];
  /** Seconds that each frame is shown. */
  readonly delay: number;
}

type AnimationDescription = AnimationJson & { sways?: boolean };

interface AnimationDataManager {
  GetAnimation(
    url: string,
    complete: (this: MAnimationDataDir, frames: SpriteFrame[], json: AnimationDescription) => void,
    data: MAnimationDataDir,
  ): void;
  ReleaseAnimation(data: MAnimationDataDir): void;
}

const logPrefix = ` ${'*'.repeat(53)} `;

/** One action of one model in all directions that are stored. */
export class MAnimationDataDir {
  oOwner: AnimationOwner[] = [];
  sUrl = '';
  nInterval = 0;
  nBlend = 0;
  nNumdir = 0;
  nDirFrameNum = 0;
  bLoop = false;
  /** A single picture that the shader of `Sway` animates. */
  bSways = false;
  bDispose = false;
  aDirAnimList: DirAnimation[] = [];
  nLoadState = 0;
  /** The server has no such action. */
  isMissing = false;
  needCallBack = false;
  /** Its first owner may be out of view. */
  canWait = false;
  /** When the data will be deleted, once it is unused. */
  delTime = 0;

  constructor(private readonly _manager: AnimationDataManager) {}

  SetData(owner: AnimationOwner): void {
    if (this.oOwner.includes(owner)) log(`${logPrefix}oh shit, it's impossible!`);
    else this.oOwner.push(owner);
  }

  ReleaseData(owner: AnimationOwner): void {
    const at = this.oOwner.indexOf(owner);
    if (at < 0) {
      log(`${logPrefix}wtf, it's impossible!`);
      return;
    }
    this.oOwner.splice(at, 1);
    if (!this.oOwner.length) this._manager.ReleaseAnimation(this);
  }

  SetResName(url: string): void {
    if (this.bDispose) return;
    this.sUrl = url;
    this._manager.GetAnimation(url, this.CallbackFrameLoaded, this);
    // From the cache it has loaded within the call, and the caller needs no callback.
    if (!this.IsLoaded()) this.needCallBack = true;
  }

  CallbackFrameLoaded(frames: SpriteFrame[], json: AnimationDescription): void {
    this.nLoadState = 1;
    if (this.bDispose) return;
    this.nNumdir = Number(json.mdirnum);
    this.bLoop = String(json.mloop) === '1';
    this.nInterval = Number(json.minterval) / 1000;
    this.nBlend = json.blendMode;
    this.bSways = json.sways ?? false;
    const count = frames.length / this.nNumdir;
    if (!(this.nNumdir > 0 && Number.isInteger(count))) {
      ToolBase.LogError(`方向和帧数不一致>${this.sUrl}`);
      return;
    }
    this.nDirFrameNum = count;
    for (let i = 0; i < this.nNumdir; i++) this._AddDir(frames.slice(i * count, (i + 1) * count), this.nInterval);
    if (this.needCallBack) for (const owner of [...this.oOwner]) owner.CallbackResLoaded?.(this);
  }

  /** Retains the texture for each direction; `Dispose` releases it as often. */
  _AddDir(frames: readonly SpriteFrame[], delay: number): void {
    frames[0]?.retain();
    this.aDirAnimList.push({ frames, delay });
  }

  Dispose(): void {
    this.oOwner = [];
    for (const { frames } of this.aDirAnimList) frames[0]?.release();
    this.aDirAnimList = [];
    this.bDispose = true;
  }

  IsLoaded(): boolean {
    return this.nLoadState === 1;
  }

  GetDirAnim(dir: number): DirAnimation | null {
    return this.aDirAnimList[dir] ?? null;
  }
}
