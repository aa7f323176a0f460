import type { AnimationOwner, DirAnimation, MAnimationDataDir } from '#engine/animation/animationDataDir';
import { MAnimationMgr } from '#engine/animation/animationMgr';
import { ToolMap } from '#engine/common/toolMap';
import { LoadMgr, LoadPriority_Common } from '#engine/loader/loadMgr';
import { UIRes } from '#engine/ui/base/uiRes';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import { Node } from '#platform/node';
import { Sprite } from '#platform/sprite';
import { winSize } from '#platform/winSize';
import { OrderAt } from './mapOrder';
import { shadowOrder, shadowUrl } from './obj/shadow';

type MapPoint = readonly [x: number, y: number];

interface DetailLoop {
  /** On the ground, among the figures, or above them. */
  layer: 'ground' | 'among' | 'air';
  /** Scale of the picture. */
  grown: number;
  /** Milliseconds of one round. */
  time: number;
  /** Milliseconds until the next round, in which nothing shows. */
  rest: number;
  /** Only people have one. */
  hasShadow?: boolean;
}

interface Detail {
  loop: string;
  at: MapPoint;
  /** How much of its first round has passed at the start, from 0 to 1. */
  phase: number;
  path?: { line: readonly MapPoint[]; time: number; rest?: number };
  /** The loop that it plays once when the player comes near. */
  flees?: string;
  tint?: string;
}

interface MapDetails {
  loops: Record<string, DetailLoop>;
  lives: Detail[];
}

const effectFolder = 'res/animation/effect/scene/';
/** Seconds between two checks of what is in view. */
const viewCheckSeconds = 0.4;
/** Things this far outside the window count as in view, in pixels. */
const viewMarginPx = 220;
/** Animals flee when the player comes nearer than this, in pixels. */
const fleePx = 110;
/** Animals that have fled return after this time. */
const returnDelayMs = 25_000;
/** The kind of dungeon in which no people are shown (心魔). */
const innerDemonZoneType = 10;

/** How much of the present round has passed, from 0 to 1; more than 1 during the rest. */
const RoundProgress = (now: number, time: number, rest: number, phase: number) =>
  ((now + phase * (time + rest)) % (time + rest)) / time;

/** An animated detail of the map. Its sprite is in the scene only while it is in view. */
class DetailSprite implements AnimationOwner {
  x = 0;
  y = 0;
  private _facing = 2;
  private _alpha = 1;
  private _fledAt = -returnDelayMs;
  private readonly _sprite = new Sprite();
  private readonly _shadow: Sprite | null = null;
  private _data: MAnimationDataDir | null = null;
  private _loop: DetailLoop;

  constructor(
    private readonly _detail: Detail,
    private readonly _mapDetails: MapDetails,
  ) {
    this._loop = _mapDetails.loops[_detail.loop];
    [this.x, this.y] = _detail.at;
    if (_detail.tint) this._sprite.color = Number.parseInt(_detail.tint.slice(1), 16);
    if (!this._loop.hasShadow) return;
    this._shadow = new Sprite();
    this._shadow.sharePositionWith(this._sprite);
  }

  /** Not needed, since `DrawFrame` looks for the animation in each frame. */
  CallbackResLoaded(): void {}

  /** Sets its place on its path. False during the path's rest. */
  MoveAlongPath(now: number): boolean {
    const { path, phase } = this._detail;
    if (!path) return true;
    const { line, time, rest = 0 } = path;
    const along = RoundProgress(now, time, rest, phase);
    if (along >= 1) return false;
    const steps = line.length - 1;
    const i = Math.min(steps - 1, Math.floor(along * steps));
    const [from, to] = [line[i], line[i + 1]];
    const part = along * steps - i;
    this.x = from[0] + (to[0] - from[0]) * part;
    this.y = from[1] + (to[1] - from[1]) * part;
    const [dx, dy] = [to[0] - from[0], to[1] - from[1]];
    const side = Math.min(4, Math.max(0, Math.round(2 + (Math.atan2(dy, Math.abs(dx)) * 4) / Math.PI)));
    this._facing = dx < 0 ? -side : side;
    const isClosedPath = Math.hypot(line[steps][0] - line[0][0], line[steps][1] - line[0][1]) < 1;
    this._alpha = isClosedPath ? 1 : Math.min(1, Math.min(along, 1 - along) * 9);
    return true;
  }

  SetInView(isInView: boolean): void {
    const sprite = this._sprite;
    if (isInView === (sprite.parent !== null)) return;
    if (!isInView) {
      this._data?.ReleaseData(this);
      this._data = null;
      sprite.frame = null;
      sprite.removeFromParent();
      this._shadow?.removeFromParent();
      return;
    }
    sprite.visible = false;
    this._PlayLoop(this._detail.loop);
    const { oLayerBottom, oLayerMiddle, oLayerTop } = Mgr.sceneLayer;
    ({ ground: oLayerBottom, among: oLayerMiddle, air: oLayerTop })[this._loop.layer].addChild(sprite);
    if (!this._shadow) return;
    this._shadow.frame = UIRes.GetResByUrl(shadowUrl);
    oLayerMiddle.addChild(this._shadow, shadowOrder);
  }

  Clear(): void {
    this.SetInView(false);
    this._sprite.destroy();
    this._shadow?.destroy();
  }

  private _PlayLoop(name: string): void {
    const url = `${effectFolder}${name}/stand/stand`;
    if (this._data?.sUrl === url) return;
    this._data?.ReleaseData(this);
    this._data = MAnimationMgr.GetActionData(url, this);
    this._loop = this._mapDetails.loops[name];
  }

  DrawFrame(now: number): void {
    const sprite = this._sprite;
    const data = this._data;
    if (!data) return;
    const part = this._AnimationProgress(now);
    const animation: DirAnimation | null = data.GetDirAnim(Math.min(Math.abs(this._facing), data.nNumdir - 1));
    sprite.visible = part < 1 && animation !== null && this.MoveAlongPath(now);
    if (!sprite.visible || !animation) return;
    sprite.frame = animation.frames[Math.floor(part * animation.frames.length)];
    sprite.blend = data.nBlend ? 'add' : 'normal';
    sprite.flipX = this._facing < 0;
    sprite.scale = this._loop.grown;
    sprite.opacity = 255 * this._alpha;
    sprite.setPosition(this.x, -this.y);
    if (this._loop.layer === 'among') sprite.z = OrderAt(ToolMap.PixPt2GridPt(this.x, this.y));
  }

  /** How much of the animation has passed, from 0 to 1; 1 or more while it is invisible. */
  private _AnimationProgress(now: number): number {
    const { flees, loop, path, phase } = this._detail;
    if (flees) {
      const player = Mgr.mainPlayer;
      const isNear = player && Math.hypot(player.x - this.x, -player.y - this.y) < fleePx;
      const msSinceFlight = now - this._fledAt;
      if (msSinceFlight < this._mapDetails.loops[flees].time) return msSinceFlight / this._mapDetails.loops[flees].time;
      if (msSinceFlight < returnDelayMs) return 1;
      this._PlayLoop(isNear ? flees : loop);
      if (isNear) {
        this._fledAt = now;
        return 0;
      }
    }
    const { time, rest } = this._loop;
    // Another phase than that of the path, so that birds of one flock don't flap in step.
    return RoundProgress(now, time, rest, path ? (phase * 97) % 1 : phase);
  }
}

/** Water, smoke, flags, birds and people that belong to the current map's picture. */
class MapDetailsNode extends Node {
  private _secondsSinceCheck = viewCheckSeconds;
  private _visibleDetails: DetailSprite[] = [];

  constructor(private readonly _details: readonly DetailSprite[]) {
    super();
  }

  override onEnter(): void {
    super.onEnter();
    this.scheduleUpdate();
  }

  override update(dt: number): void {
    // The ground and the figures are loaded first.
    if (LoadMgr.isPreloadPaused) return;
    const now = TimerUtil.GetTimer();
    this._secondsSinceCheck += dt;
    if (this._secondsSinceCheck >= viewCheckSeconds) {
      this._secondsSinceCheck = 0;
      this._UpdateVisibleDetails(now);
    }
    for (const one of this._visibleDetails) one.DrawFrame(now);
  }

  private _UpdateVisibleDetails(now: number): void {
    const { x, y } = Mgr.sceneLayer.oSceneRoot;
    const { width, height } = winSize;
    this._visibleDetails = this._details.filter((one) => {
      const isSeen =
        one.MoveAlongPath(now) &&
        Math.abs(one.x + x - width / 2) < width / 2 + viewMarginPx &&
        Math.abs(y - one.y - height / 2) < height / 2 + viewMarginPx;
      one.SetInView(isSeen);
      return isSeen;
    });
  }

  Clear(): void {
    for (const one of this._details) one.Clear();
    this.destroy();
  }
}

let shownDetails: MapDetailsNode | null = null;
/** Owner of the request for the details of the current map. */
let requestOwner = { bDispose: true };

export const MapDetailsLayer = {
  /** Loads and shows the details of a map. Nothing waits for them. */
  Show(mapRes: number): void {
    MapDetailsLayer.Clear();
    const owner = { bDispose: false };
    requestOwner = owner;
    LoadMgr.LoadBinary(`res/map/${mapRes}/life.json`, owner, LoadPriority_Common, {
      complete(bytes: Uint8Array) {
        if (owner.bDispose) return;
        const place = JSON.parse(new TextDecoder().decode(bytes)) as MapDetails;
        const isWithoutPeople = Mgr.sceneMap.ZoneType === innerDemonZoneType;
        const lives = place.lives.filter(({ loop }) => !isWithoutPeople || !place.loops[loop].hasShadow);
        shownDetails = new MapDetailsNode(lives.map((life) => new DetailSprite(life, place)));
        Mgr.sceneLayer.AddBottom(shownDetails);
      },
    });
  },

  Clear(): void {
    requestOwner.bDispose = true;
    shownDetails?.Clear();
    shownDetails = null;
  },
};
