import { gainExperience } from '../server/growth.ts';
import { module } from '../server/module.ts';

const byFight = 125;

export default module(({ world }) => {
  world.slain.add((monster) => {
    const all = [...monster.wounds.values()].reduce((sum, part) => sum + part, 0);
    for (const [player, part] of monster.wounds) {
      if (!player.line) continue;
      gainExperience(player, (monster.row.q_carry_exp * part) / all, byFight);
      world.deeds.tell(player, 'kill', monster.row.q_id, 1);
    }
  });
});
