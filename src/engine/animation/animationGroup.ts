/*
 * Keeps a body and its attached parts in the same action, direction, transparency and grayness. An
 * action goes to the body first; the parts then follow with the body's direction, each translated
 * by its own action map or hidden. `sActionkey` holds the current action and also tells a running
 * loop that a callback has replaced it. A figure can be recycled and reverted for another use,
 * while disposing of it is final. In both states it ignores new actions and parts.
 */
import { DisplayNode } from '#engine/common/displayNode';
import { Fq } from '#engine/tool/fq';
import { ToolBase } from '#engine/tool/toolBase';
import { TimerUtil } from '#engine/utils/timerUtil';
import type { Point, Rect } from '#platform/point';
import { EnumDefaultResType } from './animationDefine';
import { type ActionMap, MAnimationObject } from './animationObject';

const white = 0xffffff;

/** A figure: a body and what it wears, rides and holds, all in the same action. */
export class MAnimationGroup extends DisplayNode {
  /**
   * Told when an animation ends. Recycling leaves it in place; `Dispose` clears it.
   */
  oSceneObjRef!: { OnAnimationPlayEnd(): void } | null;
  oBaseAnimObj!: MAnimationObject | null;
  aPartList!: MAnimationObject[];
  /**
   * True from `OnRecycle` until `OnRevert`.
   */
  bCahce!: boolean;
  nAlpha!: number;
  defaultType!: number;
  _isGray!: boolean;
  /**
   * Null while no action has begun, and again after `Clear`.
   */
  sActionkey!: string | null;
  /**
   * Game time in milliseconds at which the current action began, or null.
   */
  nRecordTime!: number | null;

  override Init(): void {
    super.Init();
    this.name = 'MAnimationGroup';
    this.oSceneObjRef = null;
    this.aPartList = [];
    this.bCahce = false;
    this.nAlpha = 1;
    this.defaultType = EnumDefaultResType.NONE;
    this._isGray = false;
    this.sActionkey = null;
    this.nRecordTime = null;
    const body = new MAnimationObject();
    this.oBaseAnimObj = body;
    body.SetData(this);
    this.addChild(body, 0);
    body.OnBound(this);
  }

  private get _isUnused(): boolean {
    return this.bCahce || this.bDispose || this.destroyed;
  }

  SetData(owner: { OnAnimationPlayEnd(): void } | null): void {
    if (!this.bDispose) this.oSceneObjRef = owner;
  }

  SetResUrlNoAction(url: string | null): void {
    this.oBaseAnimObj?.SetResUrlBase(url);
  }

  /** Also stores the time at which it begins. Returns false if it is the current one already. */
  private _SetCurrentAction(actionKey: string | null): boolean {
    // Repeating an action leaves its start time alone, so its clock runs on.
    if (actionKey === this.sActionkey) return false;
    this.sActionkey = actionKey;
    this.nRecordTime = TimerUtil.GetGameTimer();
    return true;
  }

  /**
   * Starts an action, or passes a repeated one on to the body and parts. A negative direction
   * names none; the parts take theirs from the body in either case.
   */
  DoAction(actionKey: string, direction = -1, defaultType: number = EnumDefaultResType.NONE): void {
    if (this._isUnused) return;
    this.defaultType = defaultType;
    const body = this.oBaseAnimObj!;
    // Returns before the action is stored, so the same action still counts as new once the body
    // has a URL.
    if (!body.sResUrlBase) return;
    const isNew = this._SetCurrentAction(actionKey);
    // Must be compared before the body's `DoAction`, which may change its direction.
    const hasTurned = direction < 0 || direction !== body.nCurDirection;
    body.DoAction(actionKey, direction, defaultType);
    // The call may have reached the end of an animation, whose callback may have started another action or removed the
    // figure.
    for (let i = 0; i < this.aPartList.length && this.sActionkey === actionKey; i++) {
      const part = this.aPartList[i];
      // With a map `{ attack: 'stand' }`, the body's `attack` makes the part play `stand`, and its
      // `walk` hides the part. Without a map the part plays the body's action.
      const key = PartActionKey(part.actionChangeMap, actionKey);
      part.visible = key !== undefined;
      if (key) part.DoAction(key, body.nCurDirection);
    }
    if (isNew || hasTurned) this.CheckPartZOrder();
  }

  /**
   * Applies an action even if it is the current one, for example to turn the figure. The clock
   * restarts only if the action differs. Null hides all parts.
   */
  ForceDoAction(actionKey: string | null, direction?: number): void {
    if (this._isUnused) return;
    this._SetCurrentAction(actionKey);
    // Held in a local variable, because a callback may dispose of the figure and set the field to
    // null.
    const body = this.oBaseAnimObj!;
    body.ForceDoAction(actionKey, direction, this.defaultType);
    for (let i = 0; i < this.aPartList.length && this.sActionkey === actionKey; i++) {
      const part = this.aPartList[i];
      const key = PartActionKey(part.actionChangeMap, actionKey);
      part.visible = key !== undefined;
      if (key) part.ForceDoAction(key, body.nCurDirection);
      else part.ClearCCAnimation();
    }
    this.CheckPartZOrder();
  }

  /**
   * Replays the body's current action in the new direction. Without an action there is nothing to
   * turn, so the parts are cleared and hidden.
   */
  SetDirection(direction: number): void {
    const body = this.oBaseAnimObj;
    if (!body || this._isUnused) return;
    if (body.sCurActionName) this.ForceDoAction(body.sCurActionName, direction);
    else
      for (const part of this.aPartList) {
        part.ClearCCAnimation();
        part.visible = false;
      }
  }

  /**
   * In seconds: an action begun at 2000 gives 1.5 when the timer shows 3500. Zero if none has
   * begun.
   */
  GetActionElaspsed(): number {
    return this.nRecordTime === null ? 0 : (TimerUtil.GetGameTimer() - this.nRecordTime) / 1000;
  }

  /** Restarts the current action's clock, so that the next `ForceDoAction` plays the action from the beginning. */
  Rewind(): void {
    this.nRecordTime = TimerUtil.GetGameTimer();
  }

  /**
   * With levels `[5, -1]`, direction 1 gives -1, which is below the body's 0, and direction 3
   * falls back to the first level, 5. Without levels, parts stack in the order they were added:
   * the third one gets 3.
   */
  private _ZOrderOf(levels: readonly number[] | null, index: number): number {
    return levels ? (levels[this.oBaseAnimObj!.nCurDirection] ?? levels[0] ?? 1) : 1 + index;
  }

  /**
   * Attaches a part, which is identified by its URL, so the same URL can't be attached twice. The
   * part takes over the figure's present transparency and grayness.
   */
  AddBindPart(
    partUrl: string | null | undefined,
    sortLevels?: readonly number[] | null,
    actionChangeMap?: ActionMap | null,
    offset?: Point | null,
  ): void {
    if (this._isUnused || !partUrl) return;
    if (this._FindPart(partUrl)) {
      ToolBase.LogError(`添加挂件重复！！！${partUrl}`);
      return;
    }
    const part = new MAnimationObject();
    part.SetResUrlBase(partUrl);
    part.aPartSortLevelArr = sortLevels ?? null;
    part.actionChangeMap = actionChangeMap ?? null;
    part.SetAlpha(this.nAlpha);
    part.SetGray(this._isGray);
    // Computed before the part joins the list, so the length is its future index and
    // `CheckPartZOrder` later arrives at the same value.
    const z = this._ZOrderOf(part.aPartSortLevelArr, this.aPartList.length);
    this.aPartList.push(part);
    this.addChild(part, z);
    part.OnBound(this);
    if (offset) part.setPosition(offset.x, offset.y);
    const body = this.oBaseAnimObj!;
    // The part joins in the middle of the body's action. If the body has none, the part stays
    // hidden until one starts.
    const key = PartActionKey(part.actionChangeMap, body.sCurActionName);
    part.visible = key !== undefined;
    if (key) part.DoAction(key, body.nCurDirection);
  }

  private _FindPart(partUrl: string): MAnimationObject | undefined {
    return this.aPartList.find(({ sResUrlBase }) => sResUrlBase === partUrl);
  }

  RemoveBindPart(partUrl: string | null | undefined): void {
    if (!partUrl) return;
    const part = this._FindPart(partUrl);
    if (!part) {
      Fq.Error(`删除挂件没有找到！！！${partUrl}`);
      return;
    }
    this.aPartList.splice(this.aPartList.indexOf(part), 1);
    part.Dispose();
  }

  RemoveAllBindPart(): void {
    // `splice(0)` empties the list before the first part is disposed of.
    for (const part of this.aPartList.splice(0)) part.Dispose();
  }

  /** Takes effect until the next action. */
  ShowAndHideBindPart(partUrl: string | null | undefined, show: boolean): void {
    if (!partUrl) return;
    const part = this._FindPart(partUrl);
    if (part) part.visible = show;
    else Fq.Error(`挂件没有找到！！！${partUrl}`);
  }

  /** Sorts the parts for the current direction: wings are behind a body that faces the player, otherwise before it. */
  CheckPartZOrder(): void {
    const { aPartList, oBaseAnimObj } = this;
    if (!oBaseAnimObj || !aPartList.length) return;
    for (let i = 0; i < aPartList.length; i++) aPartList[i].z = this._ZOrderOf(aPartList[i].aPartSortLevelArr, i);
    oBaseAnimObj.z = 0;
  }

  /**
   * Limits the value to 0 to 1, so 1.4 becomes 1, and keeps it for parts that are added later.
   */
  SetAlpha(value: number): void {
    this.nAlpha = Math.min(1, Math.max(0, value));
    this.oBaseAnimObj?.SetAlpha(this.nAlpha);
    for (const part of this.aPartList) part.SetAlpha(this.nAlpha);
  }

  SetGray(flag: boolean): void {
    if (flag === this._isGray) return;
    this._isGray = flag;
    this.oBaseAnimObj?.SetGray(flag);
    for (const part of this.aPartList) part.SetGray(flag);
  }

  /** Whether the pictures of the body and of all visible parts have loaded. */
  get isFullyLoaded(): boolean {
    // Hidden parts don't count, since they may have no pictures for this action. Without a body
    // the result is true.
    return !this.oBaseAnimObj?.isLoading && !this.aPartList.some((part) => part.visible && part.isLoading);
  }

  LoadIntoView(): void {
    this.oBaseAnimObj?.LoadIntoView();
    for (const part of this.aPartList) part.LoadIntoView();
  }

  /**
   * The owner may start another action or dispose of the figure in this call, which is why the
   * loops over the parts compare `sActionkey` each time.
   */
  CallbackAnimationPlayEnd(): void {
    this.oSceneObjRef?.OnAnimationPlayEnd();
  }

  GetWidth(): number {
    return this.oBaseAnimObj?.GetWidth() ?? 0;
  }

  GetHeight(): number {
    return this.oBaseAnimObj?.GetHeight() ?? 0;
  }

  GetHitRect(): Rect {
    return this.oBaseAnimObj?.GetHitRect() ?? { x: 0, y: 0, width: 0, height: 0 };
  }

  /**
   * Removes what belongs to one use of the figure but keeps the body, so both recycling and
   * disposal can begin with it.
   */
  Clear(): void {
    this.SetGray(false);
    this.RemoveAllBindPart();
    this.oBaseAnimObj?.OnRecycle();
    // Otherwise the next figure's first action would not start if it has the same name.
    this.sActionkey = null;
    this.nRecordTime = null;
  }

  /** Also resets what an unfinished attack has changed. */
  override OnRecycle(): void {
    this.Clear();
    this.stopAllActions();
    this.setPosition(0, 0);
    this.color = white;
    this.bCahce = true;
  }

  /**
   * Ends the recycled state, so that actions and parts are accepted again. A disposed body isn't
   * revived.
   */
  override OnRevert(): void {
    if (this.oBaseAnimObj && !this.oBaseAnimObj.bDispose) this.oBaseAnimObj.OnRevert();
    this.bCahce = false;
  }

  /** The owner still has to remove the node. */
  override Dispose(): void {
    // Comes first because it still needs the body. Once the body is null, the size methods return
    // zeros.
    this.Clear();
    this.oBaseAnimObj?.Dispose();
    this.oBaseAnimObj = null;
    this.oSceneObjRef = null;
    this.bDispose = true;
    this.defaultType = EnumDefaultResType.NONE;
  }
}

/** The part's action for an action of the body; undefined if it has none and is hidden. */
const PartActionKey = (map: ActionMap | null, key: string | null): string | undefined =>
  (map && key !== null ? map[key] : key) || undefined;
