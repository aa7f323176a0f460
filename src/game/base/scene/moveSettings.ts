import { MMoveRule } from '#engine/scene/moveRule';
import { GlobalParse, GlobalTextOf } from '#game/data/globalParse';

const tenThousandth = 0.0001;

/** Reads the value for a jump from the ground, and the one for a second jump in the air, which may be missing. */
function ReadPair(text: string): number[] {
  const [first, second = first] = (JSON.parse(text) as unknown[]).map(Number);
  if (!(first > 0 && second > 0)) throw new Error(`not a pair: ${text}`);
  return [first, second];
}

GlobalParse.Bind(30, (row) => {
  MMoveRule.JUMP_SPEED_RATE = ReadPair(GlobalTextOf(row)).map((rate) => rate * tenThousandth);
});
GlobalParse.Bind(31, (row) => {
  MMoveRule.JUMP_MAX_SPEED = row.q_int_value;
});
GlobalParse.Bind(37, (row) => {
  MMoveRule.JUMP_MAX_DISTANCE = ReadPair(GlobalTextOf(row));
});
GlobalParse.Bind(38, (row) => {
  MMoveRule.JUMP_TIME = row.q_int_value;
});
GlobalParse.Bind(116, (row) => {
  MMoveRule.MOVE_MAX_SPEED = row.q_int_value;
});
