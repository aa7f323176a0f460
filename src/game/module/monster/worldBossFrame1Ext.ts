/*
 * Applies BossCell to another layout and adds nothing to it.
 */
import { WorldBossFrame1 } from '#game/ui/monster';
import { BossCell } from './bossCell';

export class WorldBossFrame1Ext extends BossCell(WorldBossFrame1) {}
