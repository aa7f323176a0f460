import { MCachePool } from '#engine/common/mCachePool';
import { SceneObjUtil } from '../scene/sceneObjUtil';
import { PooledEffect } from './pooledEffect';

/** An effect with the look of a growth line: the footprints that a player leaves. */
export class PlayerEffect extends PooledEffect {
  static readonly pool = new MCachePool<PlayerEffect>();

  override Init(): void {
    super.Init();
    this.name = 'PlayerEffect';
  }

  static Create(
    id: number,
    type: number | null | undefined,
    isStand5 = true,
    dir = 0,
    lifetime = isStand5 ? -1 : 0,
  ): PlayerEffect | null {
    if (type == null) return null;
    const effect = PlayerEffect.pool.Gain() ?? new PlayerEffect();
    effect._SetOptions(id, type, isStand5, dir, lifetime);
    effect._StartAnimation(SceneObjUtil.GetUIModelUrl(id, type) ?? null);
    return effect;
  }

  static Delete(effect: PlayerEffect | null | undefined): void {
    if (effect?.isInUse) PlayerEffect.pool.Recycle(effect);
  }

  protected override _ReturnToPool(): void {
    PlayerEffect.Delete(this);
  }
}

PlayerEffect.pool.SetSize(200);
