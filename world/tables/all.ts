import * as achievements from './achievements.ts';
import * as bosses from './bosses.ts';
import * as characters from './characters.ts';
import * as cityWars from './cityWars.ts';
import * as disguises from './disguises.ts';
import * as divine from './divine.ts';
import * as effects from './effects.ts';
import * as experienceDungeons from './experienceDungeons.ts';
import * as extras from './extras.ts';
import * as forging from './forging.ts';
import * as functions from './functions.ts';
import * as gear from './gear.ts';
import * as gems from './gems.ts';
import * as gifts from './gifts.ts';
import * as globals from './global.ts';
import * as growth from './growth.ts';
import * as guilds from './guilds.ts';
import * as items from './items.ts';
import * as looks from './looks.ts';
import * as luck from './luck.ts';
import * as maps from './maps.ts';
import * as monsters from './monsters.ts';
import * as names from './names.ts';
import * as npcs from './npcs.ts';
import { Rows } from './rows.ts';
import * as shops from './shops.ts';
import * as skills from './skills.ts';
import { withSources } from './sources.ts';
import * as swordTrial from './swordTrial.ts';
import * as tasks from './tasks.ts';
import * as timedEvents from './timedEvents.ts';
import * as tower from './tower.ts';
import * as welfare from './welfare.ts';
import * as zones from './zones.ts';

/** All rows. If a table has rows in several files, they are in this order. */
const sourceTables: readonly Rows[] = [
  achievements,
  timedEvents,
  bosses,
  characters,
  cityWars,
  disguises,
  divine,
  effects,
  gear,
  extras,
  forging,
  functions,
  gems,
  gifts,
  globals,
  growth,
  guilds,
  items,
  looks,
  luck,
  maps,
  monsters,
  names,
  npcs,
  shops,
  skills,
  tasks,
  tower,
  experienceDungeons,
  swordTrial,
  welfare,
  zones,
].flatMap((file) => Object.values(file).filter((member) => member instanceof Rows));

export const content = withSources(sourceTables);
