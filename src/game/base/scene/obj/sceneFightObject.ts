import { EnumActionType, EnumDefaultResType } from '#engine/animation/animationDefine';
import type { Long } from '#engine/net/long';
import { TimerUtil } from '#engine/utils/timerUtil';
import { BuffVo } from '#game/data/buffVo';
import { SceneObjectInfoType } from '#game/data/sceneObjectType';
import type { BloodSpr } from '#game/module/fight/bloodSpr';
import type { Point } from '#platform/point';
import type { AutoFightControl } from '../control/autoFightControl';
import type { AutoPathParam } from '../control/autoPathParam';
import { SceneBloodBar } from '../control/sceneBloodBar';
import { SceneActiveObject } from './sceneActiveObject';
import type { SceneRecord } from './sceneBaseObject';

const { STAND, DEAD } = EnumActionType;
/** `q_overlay` of buffs that replace an older one of their kind. */
const replacingOverlayType = 1;
/** Bits of `nBuffState`: the object can't move, or can't attack. */
const [rootedBit, unarmedBit] = [0x1, 0x20];
/** How long `nBuffState` holds the object. After a longer stun, or one whose end isn't reported, the server decides. */
const maxStunMs = 5000;

/** An object that can be fought: it has hit points and buffs, can die and be revived. */
export class SceneFightObject extends SceneActiveObject {
  nMaxHp!: number;
  nCurHp!: number;
  nSexId!: number;
  nCurLevel!: number;
  /** Bits of the server that say what the object can't do. */
  nBuffState!: number;
  private _buffStateHoldsUntil!: number;
  oBloodBar!: SceneBloodBar;
  /** Only the local player has one. */
  oCtrlAutoFight!: AutoFightControl | null;
  bDeadState!: boolean;
  buffs!: BuffVo[];
  /** The last damage number that rises from the object. */
  blood!: BloodSpr | null;
  private _showBodyTimer!: number;
  private _isBodyHidden!: boolean;

  override Init(): void {
    super.Init();
    this.name = 'SceneFightObject';
    this.nMaxHp = 0;
    this.nCurHp = 0;
    this.nSexId = 0;
    this.nCurLevel = 0;
    this.nBuffState = 0;
    this._buffStateHoldsUntil = 0;
    this.oCtrlAutoFight = null;
    this.bDeadState = false;
    this.buffs = [];
    this.blood = null;
    this._showBodyTimer = -1;
    this._isBodyHidden = false;
    this.oBloodBar = new SceneBloodBar();
    this.oCtrlDecor.AddTop(this.oBloodBar);
  }

  override Dispose(): void {
    if (!this.bDispose) {
      this.oCtrlAutoFight?.ReleaseControl();
      this.oCtrlAutoFight = null;
      TimerUtil.ClearTimeout(this._showBodyTimer);
      this.oBloodBar.Dispose();
      this.buffs = [];
    }
    super.Dispose();
  }

  override OnRecycle(): void {
    this.nMaxHp = 0;
    this.nCurHp = 0;
    this.nSexId = 0;
    this.nCurLevel = 0;
    this.nBuffState = 0;
    this.buffs = [];
    this.blood = null;
    this.bDeadState = false;
    this._isBodyHidden = false;
    TimerUtil.ClearTimeout(this._showBodyTimer);
    super.OnRecycle();
  }

  override OnFrame(curTime: number): void {
    super.OnFrame(curTime);
    // The rules for crowded maps set it visible again.
    if (this._isBodyHidden) this.oAnimGroup.visible = false;
    if (!this.bCahce && !this.bDispose) this.oCtrlAutoFight?.OnFrame();
  }

  override SetDataWithBean(record: SceneRecord): void {
    super.SetDataWithBean(record);
    // The buff module keeps those of the local player.
    if (record.objinfotype !== SceneObjectInfoType.MAINPLAYER)
      this.buffs = (record.buffs ?? []).map((info) => new BuffVo(info));
    this.bDeadState = false;
    if (this.CheckState(DEAD)) this.InitAction();
  }

  InitAction(): void {
    this.SetStateShow(STAND);
  }

  /** True while the object lies dead: until it is revived it neither moves by itself nor changes its action. */
  private get _isLyingDead(): boolean {
    return this.bDeadState && this.CheckState(DEAD);
  }

  override SetStateShow(type: number, dir?: number, defaultResType?: number, force?: boolean): boolean {
    return (type === DEAD || !this._isLyingDead) && super.SetStateShow(type, dir, defaultResType, force);
  }

  override SetRunWay(way: Point[] | null): void {
    if (!this._isLyingDead) super.SetRunWay(way);
  }

  override SetJumpWay(way: Point[] | null, isFly?: boolean): void {
    if (!this._isLyingDead) super.SetJumpWay(way, isFly);
  }

  /** The dead are placed there at once, still lying: the server may move them before it revives them. */
  override SetMoveMoment(way: Point[] | null, minTime?: number): void {
    if (!this._isLyingDead) super.SetMoveMoment(way, minTime);
    else if (way?.length) this.SetPixPt({ x: way[0].x, y: -way[0].y });
  }

  SetBuffState(state: number): void {
    this.nBuffState = state;
    this._buffStateHoldsUntil = TimerUtil.GetTimer() + maxStunMs;
  }

  get isRooted(): boolean {
    return (this.nBuffState & rootedBit) !== 0 && TimerUtil.GetTimer() < this._buffStateHoldsUntil;
  }

  get isUnarmed(): boolean {
    return (this.nBuffState & unarmedBit) !== 0 && TimerUtil.GetTimer() < this._buffStateHoldsUntil;
  }

  override IsCanDoRun(ignoreAttack = false): boolean {
    if (this.isRooted) return false;
    if (!super.IsCanDoRun(ignoreAttack) || this.oCtrlAutoFight?.IsAttackLock()) return false;
    return ignoreAttack || !this.IsActionAttacking();
  }

  override OnAutoPathEnd(param: AutoPathParam | null): void {
    super.OnAutoPathEnd(param);
    this.oCtrlAutoFight?.OnMoveEnd(param);
  }

  override CheckLocalBounding(worldPt: Point): boolean {
    return !this.bDeadState && super.CheckLocalBounding(worldPt);
  }

  IsDeadState(): boolean {
    return this.bDeadState;
  }

  /** The action is forced, since `bCantSetState` must not prevent it. */
  DoDeadState(): void {
    this.bDeadState = true;
    this.StopMove(false);
    if (!this.CheckState(DEAD)) this.SetStateShow(DEAD, undefined, EnumDefaultResType.SCENE_OBJ, true);
    this.CalcZOrder();
  }

  DoReviveState(): void {
    this.bDeadState = false;
    this.SetStateShow(STAND, undefined, EnumDefaultResType.SCENE_OBJ, true);
    this.CalcZOrder();
  }

  UpdateHp(cur: number, max?: number): void {
    const maxHp = max || this.nMaxHp;
    if (this.oBloodBar.visible) this.oBloodBar.SetHp(cur, maxHp);
    this.nCurHp = cur;
    this.nMaxHp = maxHp;
  }

  UpdateLevel(level: number): void {
    this.nCurLevel = level;
  }

  AddBuff(vo: BuffVo): void {
    const index = this.buffs.findIndex(
      (buff) =>
        buff.Sid().Equal(vo.Sid()) ||
        (buff.ModelId() === vo.ModelId() && vo.Model()?.q_overlay === replacingOverlayType),
    );
    if (index >= 0) this.buffs.splice(index, 1);
    this.buffs.push(vo);
  }

  UpdateBuff(vo: BuffVo): void {
    this.AddBuff(vo);
  }

  DelBuff(buffId: Long): BuffVo | null {
    const index = this.buffs.findIndex((buff) => buff.Sid().Equal(buffId));
    return index < 0 ? null : this.buffs.splice(index, 1)[0];
  }

  RemoveAllBuff(): void {
    this.buffs.length = 0;
  }

  /** Hides the body for some milliseconds, or until `ShowBody`. */
  HideBody(ms?: number): void {
    this._isBodyHidden = true;
    this.oAnimGroup.visible = false;
    TimerUtil.ClearTimeout(this._showBodyTimer);
    this._showBodyTimer = ms ? TimerUtil.SetTimeout(this, this.ShowBody, ms) : -1;
  }

  ShowBody(): void {
    this._isBodyHidden = false;
    if (!this.bDispose) this.oAnimGroup.visible = !this.bHided;
  }
}
