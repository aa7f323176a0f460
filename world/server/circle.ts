import { Long } from '../../src/engine/net/long.ts';
import { FriendRelationInfo, ResOperationFriendResultMessage } from '../../src/game/module/friend/friendMessages.ts';
import { EnumRelationType as relations } from '../../src/game/module/friend/relations.ts';
import { kept, roleOf, type Who } from './kept.ts';
import { questions } from './questions.ts';
import type { Role } from './role.ts';

/** Somebody with whom a role has spoken. */
interface Partner {
  id: number;
  /** In milliseconds since 1970. */
  time: number;
  /** Lines that he has written while the other was away. */
  unread: number;
}

/** Whom a role knows, by their ids. */
export const circleOf = kept('circle', () => ({
  friends: [] as number[],
  blocked: [] as number[],
  /** Whom he has spoken to last comes first. */
  partners: [] as Partner[],
}));

/** Who would like to be whose friend. */
export const friendRequests = questions('friend');

export const hasBlocked = (who: Who, other: Role): boolean => circleOf(who).blocked.includes(other.id);

export function relationInfo(role: Role, relationType: number, lastChat = 0): FriendRelationInfo {
  const { id, name, level, job, map } = role;
  return new FriendRelationInfo({
    playerId: new Long(id),
    name,
    level,
    icon: job,
    sex: job,
    mapId: map,
    addTime: new Long(0),
    lastChatTime: new Long(lastChat),
    state: role.world.here(role) ? 1 : 0,
    relationType,
  });
}

/** Tells somebody's client that another has joined one of his lists, or left it. */
export function tellRelation(who: Who, other: Role, relationType: number, isAdded: boolean): void {
  const role = roleOf(who);
  role.world.here(role)?.send(
    new ResOperationFriendResultMessage({
      friendRelationInfo: relationInfo(other, relationType, role.world.date),
      operationType: isAdded ? relations.OPERATION_ADD : relations.OPERATION_DELETE,
      result: relations.OPERATION_RESULT_SUCCESS,
      relationType,
    }),
  );
}
