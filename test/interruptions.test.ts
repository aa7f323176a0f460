import { expect, test, vi } from 'vitest';
import { Mgr } from '#game/main/mgr';
import { giveRedPacket } from '../world/features/redpackets.ts';
import { dealDamage } from '../world/ground/combat.ts';
import { rewardWithNotice } from '../world/ground/post.ts';
import { item } from '../world/tables/items.ts';
import { mainQuestSteps } from '../world/tables/story.ts';
import { network, type TestGame, testGame } from './game.ts';
import { playNewcomer } from './newcomer.ts';
import { randomFrom } from './sessions.ts';
import { trainRole } from './trainRole.ts';

/** Longer than the countdown after a defeat in a dungeon. */
const maxIdleSeconds = 20;

/** What may happen to a player on the main quest, who then has to go on without a tap. */
const interruptions: Record<string, (game: TestGame) => void> = {
  'a lost connection': ({ server }) => server.dropAllPeers(),
  'a defeat': ({ player, role }) => {
    const [monster] = player.line?.monsters ?? [];
    if (monster && role.hp) dealDamage(player, monster, role.hp);
  },
  midnight({ world, skipTime }) {
    vi.setSystemTime(new Date(world.date).setHours(24, 0, 0, 0) - 1000);
    skipTime(0);
  },
  'the day’s limit of bosses': ({ world, player }) => world.bossLimitReached.emit(player),
  'a minute of sleep': ({ skipTime }) => skipTime(60_000),
  'an invitation': () => Mgr.tips.ShowInvitation('白露邀请你加入队伍', vi.fn(), vi.fn(), 20),
  'a red packet': ({ world }) => giveRedPacket(world, '华灯初上', 300),
  'a gift': ({ player }) => rewardWithNotice(player, [{ model: item.levelGift, num: 1 }], '谢礼'),
};

/** Random seeds. Each decides the player's level and all that happens. */
const seeds = [4, 11, 12];

test.each(seeds)('the main quest goes on after all that interrupts it, %i', async (seed) => {
  const chance = randomFrom(seed);
  const level = 10 + chance(20);
  const last = mainQuestSteps.findLast((step) => step.level < level)!.id;
  const game = await testGame({ level, kept: { tasks: { held: [], last, lastId: 0, branches: [] } } });
  trainRole(game.role);
  game.logInAgain();
  network.latencyMs = () => 40;
  const story: string[] = [];
  const { pass } = game;
  game.pass = (milliseconds) => {
    pass(milliseconds);
    if (chance(200)) return;
    const [name, interrupt] = Object.entries(interruptions)[chance(Object.keys(interruptions).length)];
    story.push(name);
    interrupt(game);
  };
  expect(playNewcomer(game, level + 2, maxIdleSeconds), story.join()).toEqual([]);
});
