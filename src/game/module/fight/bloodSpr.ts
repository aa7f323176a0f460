import { DisplayNode } from '#engine/common/displayNode';
import { MCachePool } from '#engine/common/mCachePool';
import { UIRes } from '#engine/ui/base/uiRes';
import { Mgr } from '#game/main/mgr';
import type { PacedAction } from '#platform/action';
import { PictureRow } from '#platform/pictureRow';
import { Sprite } from '#platform/sprite';
import { EnumResultType } from './fightResultInfo';

const { MISS, CRIT, JUMPMISS, HOLYSHIT, RECOVER, PET } = EnumResultType;

/** A damage number that rises from the target. */
export class BloodSpr extends DisplayNode {
  static readonly NORMAL_PATH = 'public/image/num/yellow_shangxue/';
  static readonly CRIT_PATH = 'public/image/num/baoji/';
  static readonly SELF_PATH = 'public/image/num/red_shangxue/';
  static readonly RECOVER_PATH = 'public/image/num/brue_shangxue/';
  static readonly PET_PATH = 'public/image/num/zi_shangxue/';
  static readonly CRIT_BG = 'public/image/num/baoji/bj.png';
  static readonly MISS = 'public/image/num/miss.png';
  static readonly JUMPMISS = 'public/image/num/tiaosan.png';
  static readonly HOLYSHIT = 'public/image/num/wudi.png';

  static readonly pool = new MCachePool<BloodSpr>();

  private _digits!: PictureRow;
  private _badge!: Sprite;
  /** The number's animation. It speeds up when the next number appears. */
  riseAction!: PacedAction | null;

  override Init(): void {
    super.Init();
    this.name = 'BloodSpr';
    this._badge = new Sprite();
    this._digits = new PictureRow();
    this.addChild(this._badge);
    this.addChild(this._digits);
    this.riseAction = null;
  }

  static Create(): BloodSpr {
    return BloodSpr.pool.Gain() ?? new BloodSpr();
  }

  static Delete(number: BloodSpr): void {
    if (!number.destroyed) BloodSpr.pool.Recycle(number);
  }

  override OnRecycle(): void {
    this.stopAllActions();
    this.riseAction = null;
    this.opacity = 255;
    this.scale = 1;
    Mgr.sceneLayer.RemoveTop(this);
  }

  SetData(damage: number, type: number, isOnMainPlayer: boolean): void {
    const hasText = type !== MISS && type !== JUMPMISS && type !== HOLYSHIT;
    this._SetDigits(hasText ? `${type === RECOVER ? '+' : '-'}${damage}` : '', this._PathOf(type, isOnMainPlayer));
    this._ShowBadge(type);
  }

  private _PathOf(type: number, isOnMainPlayer: boolean): string {
    if (type === RECOVER) return BloodSpr.RECOVER_PATH;
    if (type === CRIT) return BloodSpr.CRIT_PATH;
    if (isOnMainPlayer) return BloodSpr.SELF_PATH;
    return type === PET ? BloodSpr.PET_PATH : BloodSpr.NORMAL_PATH;
  }

  private _SetDigits(text: string, path: string): void {
    const frames = [...text].map((sign) => UIRes.GetResByUrl(`${path}${sign}.png`));
    this._digits.frames = frames.filter((frame) => frame !== null);
  }

  private _ShowBadge(type: number): void {
    const urls: Readonly<Record<number, string>> = {
      [CRIT]: BloodSpr.CRIT_BG,
      [MISS]: BloodSpr.MISS,
      [JUMPMISS]: BloodSpr.JUMPMISS,
      [HOLYSHIT]: BloodSpr.HOLYSHIT,
    };
    const url = urls[type];
    this._badge.visible = url !== undefined;
    if (!url) return;
    this._badge.frame = UIRes.GetResByUrl(url);
    if (type === CRIT) this._badge.setPosition(-this._digits.width / 2 - 30, -8);
    else this._badge.setPosition(0, 0);
  }
}

BloodSpr.pool.SetSize(100);
