import * as armor from '#game/module/armor/armorMessages';
import * as backpack from '#game/module/backpack/backpackMessages';
import * as buff from '#game/module/buff/buffMessages';
import * as client from '#game/module/client/clientMessages';
import * as cross from '#game/module/cross/crossMessages';
import * as dazzling from '#game/module/dazzling/dazzlingMessages';
import * as disguise from '#game/module/disguise/disguiseMessages';
import * as equipRefine from '#game/module/equiprefine/equipRefineMessages';
import * as gem from '#game/module/gem/gemMessages';
import * as godarm from '#game/module/godarm/godarmMessages';
import * as illusion from '#game/module/illusion/illusionMessages';
import * as login from '#game/module/login/loginMessages';
import * as map from '#game/module/map/mapMessages';
import * as mapRecords from '#game/module/map/mapRecords';
import * as player from '#game/module/player/playerMessages';
import * as playerRecords from '#game/module/player/playerRecords';
import * as resline from '#game/module/resline/reslineMessages';
import * as server from '#game/module/server/serverMessages';
import * as skill from '#game/module/skill/skillMessages';
import { RegisterMessages } from './messagePool';

/** One line for each module's message file: what is named here can be received, served and listed. */
for (const file of [
  armor,
  backpack,
  buff,
  client,
  cross,
  dazzling,
  disguise,
  equipRefine,
  gem,
  godarm,
  illusion,
  login,
  map,
  mapRecords,
  player,
  playerRecords,
  resline,
  server,
  skill,
])
  RegisterMessages(file);
