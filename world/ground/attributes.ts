import { Long } from '../../src/engine/net/long.ts';
import { Q_character } from '../../src/game/data/bean/characters.ts';
import { ResFightPowerToClientMessage } from '../../src/game/module/fightpower/fightpowerMessages.ts';
import {
  BroadcastFightAttriChangeMessage,
  ResPlayerAttributesChangeMessage,
} from '../../src/game/module/player/playerMessages.ts';
import { FightAttributeInfo } from '../../src/game/module/player/playerRecords.ts';
import { type Attributes, AddAttributeText as addText, directPowerKey, PowerOf } from '../../src/game/utils/power.ts';
import { attributeIds } from '../tables/cells.ts';
import { basicAttribute, broadcastBasicAttribute } from './basicAttributes.ts';
import { roleOf, type Who } from './kept.ts';
import type { Role } from './role.ts';
import { runSafely } from './runSafely.ts';

export type { Attributes };
export { addText };

/** Pixels per second on foot. */
const defaultSpeed = 230;

/** Ratios, in thousandths, are the attributes from this one on. They raise the plain ones below, in this order. */
const firstRatioAttribute = 30;
const raisedAttributes = [1, 2, 3, 4, 5, 6, 7, 8, 9];

/** Applies the ratios to the complete sum. */
export function applyRatios(sum: Attributes): Attributes {
  for (const [i, type] of raisedAttributes.entries()) {
    const ratio = sum.get(firstRatioAttribute + i);
    if (ratio) sum.set(type, (sum.get(type) ?? 0) * (1 + ratio / 1000));
  }
  for (const [type, value] of sum) sum.set(type, Math.round(value));
  return sum;
}

export type AttributeSource = (role: Role, sum: Attributes) => void;

/** The attributes of roles: sums of what the features add. */
export class RoleAttributes {
  private readonly sources = new Map<string, AttributeSource>([
    ['level', ({ level }, sum) => addText(sum, Q_character.Get(level)?.q_attribute)],
  ]);
  private readonly cachedSums = new WeakMap<Role, Attributes>();
  /** A speed that replaces the role's own, such as that of an escorted cart. */
  fixedSpeedOf: (role: Role) => number | undefined = () => undefined;

  /**
   * `world.attributes.addSource('gear', (role, sum) => ...)`: whenever its part changes, the feature calls
   * `updateAttributes`.
   */
  addSource(name: string, source: AttributeSource): void {
    this.sources.set(name, source);
  }

  of(role: Role): Attributes {
    let sum = this.cachedSums.get(role);
    if (!sum) {
      sum = this.sumOf(role);
      this.cachedSums.set(role, sum);
    }
    return sum;
  }

  speedOf(role: Role): number {
    return this.of(role).get(attributeIds.moveSpeed) ?? defaultSpeed;
  }

  /** A fault costs only this part: without any attributes the player couldn't enter, and no ranking could be made. */
  private addSourceAttributes(name: string, role: Role, sum: Attributes): void {
    runSafely(() => this.sources.get(name)?.(role, sum), `attributes of ${name}`);
  }

  private sumOf(role: Role): Attributes {
    const sum: Attributes = new Map([[attributeIds.moveSpeed, defaultSpeed]]);
    for (const name of this.sources.keys()) this.addSourceAttributes(name, role, sum);
    applyRatios(sum);
    const fixedSpeed = this.fixedSpeedOf(role);
    if (fixedSpeed) sum.set(attributeIds.moveSpeed, fixedSpeed);
    return sum;
  }

  /** The combat power that comes from each source. */
  powerBySource(role: Role): Map<string, number> {
    return new Map([...this.sources.keys()].map((name) => [name, this.powerFrom(role, name)]));
  }

  powerFrom(role: Role, name: string): number {
    const part: Attributes = new Map();
    this.addSourceAttributes(name, role, part);
    return roundedPowerOf(part);
  }

  clearCache(role: Role): void {
    this.cachedSums.delete(role);
  }
}

const roundedPowerOf = (sum: Attributes): number => Math.round(PowerOf(sum));

export const attributesOf = (who: Who): Attributes => roleOf(who).world.attributes.of(roleOf(who));
export const attributeOf = (who: Who, type: number): number => attributesOf(who).get(type) ?? 0;
export const maxHpOf = (who: Who): number => attributeOf(who, attributeIds.life);
export const roleCombatPower = (who: Who): number => roundedPowerOf(attributesOf(who));

/** Forgets the cached attributes of a role whose player leaves, at the time at which a part of them ends. */
export function clearCacheAt(date: number, role: Role): void {
  const { world } = role;
  if (date <= world.date) return;
  world.after(null, date - world.date, () => {
    if (!world.playerOf(role)) world.attributes.clearCache(role);
  });
}

/** Calculates a role's attributes anew after a source has changed, and tells the player and those around. */
export function updateAttributes(who: Who): void {
  const role = roleOf(who);
  const { world } = role;
  const before = world.attributes.of(role);
  world.attributes.clearCache(role);
  const now = world.attributes.of(role);
  world.roleChanged.emit(role);
  const isHpCut = role.hp > maxHpOf(role);
  role.hp = Math.min(role.hp, maxHpOf(role));
  const player = world.playerOf(role);
  if (!player) return;
  player.speed = world.attributes.speedOf(role);
  // A walk under way goes on at the new speed, as it does on the client.
  const { walk } = player;
  if (walk.speed !== player.speed && !walk.isFlight && !walk.isOver(world.now))
    player.walk = walk.withSpeed(player.speed, world.now);
  const types = new Set([...before.keys(), ...now.keys()]);
  const changed = [...types].filter((type) => type !== directPowerKey && before.get(type) !== now.get(type));
  const infoOf = (type: number) => new FightAttributeInfo({ type, value: now.get(type) ?? 0 });
  if (changed.length) player.send(new ResPlayerAttributesChangeMessage({ attributeChangeList: changed.map(infoOf) }));
  for (const type of [attributeIds.life, attributeIds.moveSpeed])
    if (changed.includes(type))
      player.broadcastToOthers(
        new BroadcastFightAttriChangeMessage({ playerid: player.id, attributeChange: infoOf(type) }),
      );
  if (isHpCut) broadcastBasicAttribute(player, basicAttribute.hp, role.hp);
  sendCombatPower(player.role!);
}

export function sendCombatPower(role: Role): void {
  const message = new ResFightPowerToClientMessage({ playerId: new Long(role.id), fightPower: roleCombatPower(role) });
  role.world.playerOf(role)?.send(message);
}
