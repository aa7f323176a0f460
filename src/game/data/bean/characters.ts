import { Id, Int, ServerOnly, Str } from '#engine/net/codec';
import { table } from '../table';

/** One character level. Needed for experience (each level): otherwise its bar stays empty. */
export class Q_character extends table('q_character', 'q_level', {
  q_level: Int,
  q_exp: Id, // experience from this level to the next
  q_attribute: Str, // {attribute:value,...}: everybody's at this level
  q_auto_recover_hp: ServerOnly(Int), // HP recovered every 5 seconds
  q_auto_addskill: Str, // job|skill,job|skill,...: learnt at this level
}) {}

/** One type of role. */
export class Q_character_attribute extends table('q_character_attribute', 'q_modelID', {
  q_modelID: Int, // the type
  q_job: Str, // its name
  q_sex: Int, // 1 male, 2 female
  q_actionID: Int, // number of its actions
  q_soundID: Int, // number of its sounds
  q_skillID: Str, // basic attack
}) {}

/** With what a new role begins. */
export class Q_newrole_defaultvalue extends table('q_newrole_defaultvalue', 'q_sex', {
  q_sex: Int, // 1 male, 2 female
  q_skills: Str, // skill,level;skill,level;...
  q_body1: Str, // item,bound,strengthening,attribute|value;attribute|value;...: the ten pieces that the role wears
  q_body2: Str,
  q_body3: Str,
  q_body4: Str,
  q_body5: Str,
  q_body6: Str,
  q_body7: Str,
  q_body8: Str,
  q_body9: Str,
  q_body10: Str,
  q_initlevel: Int,
  q_bageitems: Str, // item,count,bound,strengthening,attribute|value;...:item,count,...: the bag
  q_short_cut: Str, // the quick bar
}) {}
