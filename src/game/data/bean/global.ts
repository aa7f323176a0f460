import { Int, Str } from '#engine/net/codec';
import { table } from '../table';

/** The game's tunable constants: each uses one of its two values. */
export class Q_global extends table('q_global', 'q_id', {
  q_id: Int,
  q_int_value: Int,
  q_string_value: Str, // the value of a text constant; absent when empty
}) {}

/** Texts by id. */
export class Q_lan extends table('q_lan', 'q_id', {
  q_id: Int, // text id
  q_str: Str, // the text
}) {}

/** What only some servers have: see `extras.ts`. */
export class Q_extra extends table('q_extra', 'q_name', {
  q_name: Str, // a name of `extras.ts`
  q_value: Str, // its value as JSON
}) {}
