import { MAnimationGroup } from '#engine/animation/animationGroup';
import { DisplayNode } from '#engine/common/displayNode';
import type { LoadOwner } from '#engine/loader/loadCell';
import { LoadMgr, LoadPriority_Preload } from '#engine/loader/loadMgr';
import { EnumResline } from '#game/data/enumResline';
import { Extra } from '#game/data/extras';
import { type WindowFigure, WindowFigureUrl } from '#game/data/windowFigures';
import { Mgr } from '#game/main/mgr';
import { fadeIn } from '#platform/action';
import type { Point } from '#platform/point';
import { SceneObjUtil } from '../scene/sceneObjUtil';

const { PLAYER, HORSE, GUANGWU, SHUTONG, BAOQI, DRAGON, WUXUE, ZHAOSHI } = EnumResline;
const partsFolder = 'res/animation/effect/ui/roleshow/part/';
/** In seconds. */
const fadeInSeconds = 0.25;
/** Art of the simplest weapon, by sex. */
const plainWeaponBySex = [1, 1, 3];
/** Kinds whose idle action has this name. */
const stand5ModelTypes: readonly number[] = [DRAGON, GUANGWU, WUXUE, ZHAOSHI];
const IdleActionOf = (type: number): string => (stand5ModelTypes.includes(type) ? 'stand5' : 'stand');
const useStand5Action = { stand: 'stand5' };

const mountOffsets: Record<number, readonly [x: number, y: number]> = { 4: [0, 50], 6: [-30, 30], 10: [-50, 50] };
const wuxueOffsets = [-20, -60, -50, -35, -20, -25, -50, -30, -30, -40, -50];

/** Moves pictures that aren't drawn in the middle. A coordinate that isn't returned stays as it is. */
function OffsetOf(type: number, id: number): Partial<Point> {
  if (!id) return {};
  if (type === GUANGWU || type === SHUTONG) return { y: -80 };
  if (type === BAOQI) return id > 3 ? { x: 40, y: -30 } : { x: 0, y: -80 };
  if (type === WUXUE) return wuxueOffsets[id - 1] === undefined ? {} : { y: wuxueOffsets[id - 1] };
  if (type !== HORSE) return {};
  const [x, y] = mountOffsets[id] ?? [0, 0];
  return { x, y };
}

const UrlOf = (id: number | WindowFigure, type: number, job?: number): string | undefined =>
  typeof id === 'string' ? WindowFigureUrl(id) : SceneObjUtil.GetUIModelUrl(id, type, job);

/**
 * An animated figure, or the art of a growth line, on a screen. Models have numbers, figures that only decorate a window
 * have names. The screen has to dispose of it.
 */
export class UIModel extends DisplayNode {
  _animGroup!: MAnimationGroup;
  _bodyId!: number | WindowFigure;
  /** The model that this one replaces. It stays until this one has loaded. */
  private _replacedModel: UIModel | null = null;

  constructor(
    id: number | WindowFigure,
    readonly _modelType: number = PLAYER,
    private readonly _job?: number,
  ) {
    super();
    this.name = 'UIModel';
    this.scale = _modelType === PLAYER ? 1.1 : 1.2;
    this.SetModelId(id);
    this._HideUntilLoaded();
  }

  override Init(): void {
    super.Init();
    this._animGroup = new MAnimationGroup();
    this.addChild(this._animGroup);
  }

  /** Hides the model until its body has loaded, so that no weapon floats in the air. */
  private _HideUntilLoaded(): void {
    this._animGroup.visible = false;
    this.scheduleUpdate();
    this.update();
  }

  override update(elapsed?: number): void {
    const group = this._animGroup;
    if (this._replacedModel ? !group.isFullyLoaded : group.oBaseAnimObj?.isLoading) return;
    // It fades in, unless it replaces another model.
    if (elapsed !== undefined && !this._replacedModel) {
      this.opacity = 0;
      this.runAction(fadeIn(fadeInSeconds));
    }
    this._replacedModel?.Dispose();
    this._replacedModel = null;
    group.visible = true;
    this.unscheduleUpdate();
  }

  /** Replaces another model, which stays until this one has loaded completely. */
  ReplaceWhenLoaded(oldModel: UIModel | null): void {
    this._replacedModel = oldModel;
    this._HideUntilLoaded();
  }

  /** Loads a model's animation before it is shown. */
  static Preload(id: number | WindowFigure, type: number, owner: LoadOwner): void {
    const url = UrlOf(id, type);
    const action = IdleActionOf(type);
    if (url) LoadMgr.LoadAnimation(`${url}/${action}/${action}`, owner, LoadPriority_Preload);
  }

  SetModelId(id: number | WindowFigure, type = this._modelType): void {
    this._bodyId = id;
    const group = this._animGroup;
    const url = UrlOf(id, type, this._job) ?? null;
    group.SetResUrlNoAction(url);
    if (url) group.DoAction(IdleActionOf(type), 0);
    else {
      group.oBaseAnimObj!.ClearCCAnimation();
      group.oBaseAnimObj!.frame = null;
    }
    const { x = group.x, y = group.y } = OffsetOf(type, Number(id));
    group.setPosition(x, y);
  }

  /** Adds the simplest weapon to the figure of a disguise. */
  AddPlainWeapon(): void {
    if (!Extra('outfitPreviews')) return;
    const sex = this._SexOf(Mgr.player.mainPlayer.job);
    this.AddWeapon(plainWeaponBySex[sex] ?? 1, sex);
  }

  /** Sex of the body's art, else the job, which has the same number. */
  private _SexOf(job: number): number {
    return SceneObjUtil.MODEL_SEX_HASH.get(Number(this._bodyId)) || job;
  }

  /** Adds a light weapon in the hand. Each sex has its own art. */
  AddWeapon(id: number, job = 1): void {
    this._animGroup.AddBindPart(`${partsFolder}flashweapon/${this._SexOf(job) * 100 + id}`);
  }

  /** Adds a cloak, with a clasp on the shoulders. Each sex has its own art. */
  AddCloak(id: number, job = 1): void {
    const artId = this._SexOf(job) * 1000 + id;
    this._animGroup.AddBindPart(`${partsFolder}pifeng/${artId}`, [-1]);
    this._animGroup.AddBindPart(`${partsFolder}pifengkou/${artId}`, [1]);
  }

  /** On the back. */
  AddWing(id: number): void {
    this._animGroup.AddBindPart(`${partsFolder}wing/${id}`, [-1], null, { x: 0, y: 135 });
  }

  /** Adds a circle around the figure: one half behind it, one before it. */
  AddTaiChi(id: number): void {
    this._animGroup.AddBindPart(`${partsFolder}taichi/${id}`, [-1], useStand5Action);
    this._animGroup.AddBindPart(`${partsFolder}taichi/${1000 + id}`, [1], useStand5Action);
  }

  /** Removes everything but the body. */
  RemoveAll(): void {
    this._animGroup.RemoveAllBindPart();
  }

  override Dispose(): void {
    if (this.bDispose) return;
    this._replacedModel?.Dispose();
    this._animGroup.Dispose();
    super.Dispose();
  }
}
