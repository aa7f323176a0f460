import { Long } from '../../src/engine/net/long.ts';
import {
  ReqCreateCharacterMessage,
  ReqHeartMessage,
  ReqLoginForAppMessage,
  ReqLoginMessage,
  ResCreateCharacterMessage,
  ResErrorMessage,
  ResHeartMessage,
  ResLoginSuccessMessage,
  ResSubstituteMessage,
} from '../../src/game/module/login/loginMessages.ts';
import type { Account } from '../server/accounts.ts';
import { home } from '../server/maps.ts';
import type { Answers } from '../server/messageServer.ts';
import type { Player } from '../server/player.ts';
import { newRole } from '../server/role.ts';
import type { Tickets } from '../server/tickets.ts';
import type { World } from '../server/world.ts';

/** By the client's texts for them. */
const refusal = { wrongKey: 10004, tooManyRoles: 10200, nameLength: 10202, nameTaken: 10204, nameLetters: 10205 };
const jobs = [1, 2, 3, 4];
const nameLength = { least: 2, most: 12 };

const refuse = (player: Player, reason: number) => player.send(Object.assign(new ResErrorMessage(), { reason }));

/** The check time counts from the start of the server; a new connection takes it whatever it had before. */
function heartbeat(player: Player, world: World, isFirst = false): void {
  const heart = { time: Math.floor(Date.now() / 1000), time2: Math.floor(world.now) + 1, reset: isFirst ? 1 : 0 };
  player.send(Object.assign(new ResHeartMessage(), heart));
}

/** The role's map is named at once; he stands on it when it has been loaded. */
function begin(player: Player, world: World): void {
  const role = player.role!;
  player.id = new Long(role.id);
  world.travel(player, role);
  const { line } = player.goal!;
  const success = new ResLoginSuccessMessage();
  player.send(
    Object.assign(success, {
      mapType: line.map.q_map_zones,
      line: line.number,
      mapModelId: role.map,
      cityId: home,
      job: role.job,
    }),
  );
  heartbeat(player, world, true);
}

function enter(player: Player, account: Account | null, world: World): void {
  if (player.account) return;
  if (!account) {
    refuse(player, refusal.wrongKey);
    return;
  }
  const before = world.players.get(account.name);
  if (before) {
    before.send(Object.assign(new ResSubstituteMessage(), { ip: player.peer.address || 'localhost' }));
    world.leave(before);
    before.peer.close();
  }
  player.account = account;
  world.players.set(account.name, player);
  if (account.role) begin(player, world);
  else player.send(new ResCreateCharacterMessage());
}

function problemOf(name: string, world: World): number {
  if (name.length < nameLength.least || name.length > nameLength.most) return refusal.nameLength;
  if (!/^[\p{L}\p{N}·]+$/u.test(name)) return refusal.nameLetters;
  return world.accounts.isTaken(name) ? refusal.nameTaken : 0;
}

export function login(answers: Answers<Player>, world: World, tickets: Tickets): void {
  answers
    .to(ReqLoginMessage, (player, { name, password }) =>
      enter(player, world.accounts.open(name ?? '', password ?? ''), world),
    )
    .to(ReqLoginForAppMessage, (player, { sdkUserId, agent, token }) => {
      const name = `${sdkUserId}|${agent}`;
      enter(player, tickets.take(name, token ?? '') ? world.accounts.vouchedFor(name) : null, world);
    })
    .to(ReqCreateCharacterMessage, (player, { name, job }) => {
      if (!player.account) return;
      if (player.role) {
        refuse(player, refusal.tooManyRoles);
        return;
      }
      const wish = name ?? '';
      const problem = jobs.includes(job) ? problemOf(wish, world) : -1;
      if (problem) {
        refuse(player, problem);
        return;
      }
      world.accounts.giveRole(player.account, newRole(wish, job, world.accounts.roleCount));
      begin(player, world);
    })
    .to(ReqHeartMessage, (player) => heartbeat(player, world));
}
