import { Id, Int, Str } from '#engine/net/codec';
import { table } from '../table';

/** One character level. */
export class Q_character extends table('q_character', 'q_level', {
  q_level: Int,
  q_exp: Id,
  q_attribute: Str,
  q_auto_recover_hp: Int, // hit points regained by themselves every 5 seconds
  q_auto_addskill: Str,
}) {}

/** One type of role. */
export class Q_character_attribute extends table('q_character_attribute', 'q_modelID', {
  q_modelID: Int,
  q_job: Str,
  q_sex: Int, // 1 male, 2 female
  q_actionID: Int,
  q_soundID: Int,
  q_skillID: Str,
}) {}

/** With what a new role begins. */
export class Q_newrole_defaultvalue extends table('q_newrole_defaultvalue', 'q_sex', {
  q_sex: Int,
  q_skills: Str, // the skills learned at the start: items separated by semicolons, each a skill id and a level joined by a comma
  q_body1: Str,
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
  q_bageitems: Str, // the starting bag: items separated by colons, each the item model id
  q_short_cut: Str,
}) {}
