import { Q_boss_world } from '../../src/game/data/bean/battles.ts';
import { EnumZoneActiveType as kinds } from '../../src/game/module/majorevents/enumZoneActiveType.ts';
import { module } from '../server/module.ts';

/** What needs no rules but its hour. */
export default module(({ world }) => {
  // Whoever fights learns twice as much: see the rewards of fights.
  world.timetable.hold(kinds.TYPE_DOUBLEGUAJI);

  world.timetable.hold(kinds.TYPE_WORLDBOSS, {
    begins() {
      const bosses = new Set(Q_boss_world.GetList().map(({ q_boss_id }) => q_boss_id));
      for (const line of world.lines)
        for (const monster of line.monsters)
          if (!monster.hp && bosses.has(monster.row.q_id)) monster.returns = world.now;
    },
  });
});
