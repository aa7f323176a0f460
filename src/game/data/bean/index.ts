import type { TableClass } from '../table';
import * as achievements from './achievements';
import * as activities from './activities';
import * as appearance from './appearance';
import * as battles from './battles';
import * as buffs from './buffs';
import * as characters from './characters';
import * as disguise from './disguise';
import * as familyAdvances from './familyAdvances';
import * as familyGrades from './familyGrades';
import * as familyLooks from './familyLooks';
import * as familySkills from './familySkills';
import * as forging from './forging';
import * as functions from './functions';
import * as gems from './gems';
import * as ghosts from './ghosts';
import * as global from './global';
import * as growthLines from './growthLines';
import * as guilds from './guilds';
import * as items from './items';
import * as lotteries from './lotteries';
import * as maps from './maps';
import * as memberships from './memberships';
import * as monsters from './monsters';
import * as npcs from './npcs';
import * as relics from './relics';
import * as screens from './screens';
import * as shops from './shops';
import * as skills from './skills';
import * as storyTasks from './storyTasks';
import * as tasks from './tasks';
import * as timedActivities from './timedActivities';
import * as vip from './vip';
import * as welfare from './welfare';
import * as zones from './zones';

/**
 * Every table there is. In what is said of their columns, an attribute is a number of `EnumAttribute`, a growth line
 * one of `EnumResline`, a currency the negative number of its item; keys of several parts are joined by "_".
 */
export const tables = [
  achievements,
  activities,
  appearance,
  battles,
  buffs,
  characters,
  disguise,
  familyAdvances,
  familyGrades,
  familyLooks,
  familySkills,
  forging,
  functions,
  gems,
  ghosts,
  global,
  growthLines,
  guilds,
  items,
  lotteries,
  maps,
  memberships,
  monsters,
  npcs,
  relics,
  screens,
  shops,
  skills,
  storyTasks,
  tasks,
  timedActivities,
  vip,
  welfare,
  zones,
].flatMap((file) => Object.values(file) as unknown as TableClass[]);
