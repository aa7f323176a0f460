import { GameConfig } from '../../gameConfig';

export const GoldOf = (yuan: number): number => yuan * GameConfig.goldPerYuan;
export const YuanOf = (gold: number): number => gold / GameConfig.goldPerYuan;

/** The game doesn't offer recharges before this level. */
export const firstRechargeLevel = 9;

/** The wheel of fortune opens at this level. */
export const wheelLevel = 32;
