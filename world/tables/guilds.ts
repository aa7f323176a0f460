import { Q_guild, Q_guild_skill } from '../../src/game/data/bean/guilds.ts';
import { guildBoss } from './bosses.ts';
import { attribute, attributes, goods } from './cells.ts';
import { guildBossPay } from './eventPay.ts';
import { item } from './items.ts';
import { range, rows, tidy } from './rows.ts';

const topLevel = 10;

export const guildLevels = rows(
  Q_guild,
  range(1, topLevel).map((level) => ({
    q_id: level,
    q_gold: 100,
    q_member: 20 + 5 * level,
    q_exp: tidy(1000 * level ** 2.2),
    q_time_offline: 3600 * (1 + level),
    q_reward: goods([item.guildGift], [item.freeGold, 2 * level]),
    q_monster_boss: guildBoss(level),
    q_monster_time: 600,
    q_item_show: goods(...guildBossPay),
    q_attribute_member: attributes({
      attack: 12 * level,
      defence: 8 * level,
      life: 150 * level,
      damageReduce: 10 * level,
    }),
    q_attribute_leader: attributes({ attack: 30 * level }),
  })),
);

const skills = [
  { name: '众志', attribute: attribute.attack },
  { name: '铁壁', attribute: attribute.defence },
  { name: '同心', attribute: attribute.life },
  { name: '破阵', attribute: attribute.attack },
  { name: '联步', attribute: attribute.defence },
  { name: '合围', attribute: attribute.life },
];

export const guildSkills = rows(
  Q_guild_skill,
  skills.flatMap((skill, i) =>
    range(0, 20).map((level) => ({
      q_id: `${i + 1}_${level}`,
      q_skill_id: i + 1,
      q_level: level,
      q_name: skill.name,
      q_levelup: tidy(50 * (level + 1) ** 1.6),
      q_attribute: skill.attribute,
      q_attribute_rate: 50 * level,
    })),
  ),
);
