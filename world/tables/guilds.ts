import { Q_guild, Q_guild_skill } from '../../src/game/data/bean/guilds.ts';
import { guildBossId } from './bosses.ts';
import { attributeIds, attributeText, goodsText } from './cells.ts';
import { guildBossReward } from './eventPay.ts';
import { item } from './items.ts';
import { range, roundToThreeDigits, rows } from './rows.ts';

const topLevel = 10;

export const guildLevels = rows(
  Q_guild,
  range(1, topLevel).map((level) => ({
    q_id: level,
    q_gold: 100,
    q_member: 20 + 5 * level,
    q_exp: roundToThreeDigits(1000 * level ** 2.2),
    q_time_offline: 3600 * (1 + level),
    q_reward: goodsText([item.guildGift], [item.freeGold, 2 * level]),
    q_monster_boss: guildBossId(level),
    q_monster_time: 600,
    q_item_show: goodsText(...guildBossReward),
    q_attribute_member: attributeText({
      attack: 12 * level,
      defence: 8 * level,
      life: 150 * level,
      damageReduce: 10 * level,
    }),
    q_attribute_leader: attributeText({ attack: 30 * level }),
  })),
);

const skills = [
  { name: '众志', attribute: attributeIds.attack },
  { name: '铁壁', attribute: attributeIds.defence },
  { name: '同心', attribute: attributeIds.life },
  { name: '破阵', attribute: attributeIds.attack },
  { name: '联步', attribute: attributeIds.defence },
  { name: '合围', attribute: attributeIds.life },
];

export const guildSkills = rows(
  Q_guild_skill,
  skills.flatMap((skill, i) =>
    range(0, 20).map((level) => ({
      q_id: `${i + 1}_${level}`,
      q_skill_id: i + 1,
      q_level: level,
      q_name: skill.name,
      q_levelup: roundToThreeDigits(50 * (level + 1) ** 1.6),
      q_attribute: skill.attribute,
      // The first level gives twice as much, so that beginners gain at least 1.
      q_attribute_rate: level && 50 * (level + 1),
    })),
  ),
);
