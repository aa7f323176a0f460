import { dungeonBossId } from './dungeon.ts';
import { fieldMonster } from './monsters.ts';
import { firstDungeonBossIds } from './zones.ts';

/** How hard an elite's marked attacks hit a player who stays on the mark. */
export interface MarkedAttacks {
  /**
   * The part of the player's HP that a mark takes at least. A volley has three marks, and some bosses add marks around
   * them.
   */
  hpShares: { plain: number; volley: number; around: number };
  /** By how much that grows for each earlier attack in a row that the player stayed for: 1 doubles it after the first. */
  growthPerStay: number;
  /** True for bosses whose players are still learning to leave marks: a notice says so. */
  isForLearners?: boolean;
}

/** Two in a row kill a player who stays. */
const usualAttacks: MarkedAttacks = { hpShares: { plain: 0.34, volley: 0.2, around: 0.12 }, growthPerStay: 1 };

/** A whole volley takes as much as one other mark. */
const easyAttacks = (hpShare: number, growthPerStay = 0): MarkedAttacks => ({
  hpShares: { plain: hpShare, volley: hpShare / 3, around: hpShare / 3 },
  growthPerStay,
  isForLearners: true,
});

const easyAttacksByBoss = new Map<number, MarkedAttacks>([
  // Auto-fight wins the first dungeons, although it stays on some marks.
  ...firstDungeonBossIds.map((id) => [id, easyAttacks(0.12)] as const),
  // The bosses up to level 30 in their order. The first is beaten without leaving any marks, the others by leaving most.
  [fieldMonster('glutton').id, easyAttacks(0.12)],
  [fieldMonster('chief').id, easyAttacks(0.22, 0.4)],
  ...[11_002, 11_003].map((map) => [dungeonBossId(map), easyAttacks(0.22, 0.4)] as const),
  [dungeonBossId(10_001), easyAttacks(0.25, 0.4)],
  [dungeonBossId(11_004), easyAttacks(0.28, 0.4)],
  [dungeonBossId(11_005), easyAttacks(0.31, 0.4)],
]);

export const markedAttacksOf = (monsterId: number): MarkedAttacks => easyAttacksByBoss.get(monsterId) ?? usualAttacks;
