/*
 * Gives the layout the behaviour of BossCell, as BossWheel needs for its heads.
 */
import { ErenguBossFrame } from '#game/ui/timeactivities/erengu';
import { BossCell } from './bossCell';

export class ErenguBossFrameExt extends BossCell(ErenguBossFrame) {}
