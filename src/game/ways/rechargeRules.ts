import { GameConfig } from '../../gameConfig';

export const GoldOf = (yuan: number): number => yuan * GameConfig.goldPerYuan;
export const YuanOf = (gold: number): number => gold / GameConfig.goldPerYuan;
