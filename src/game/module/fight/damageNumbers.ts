import type { SceneFightObject } from '#game/base/scene/obj/sceneFightObject';
import { ScenePet } from '#game/base/scene/obj/scenePet';
import { Mgr } from '#game/main/mgr';
import {
  type Action,
  call,
  curves,
  ease,
  fadeTo,
  moveBy,
  PacedAction,
  scaleTo,
  sequence,
  together,
} from '#platform/action';
import { BloodSpr } from './bloodSpr';
import { Directions } from './directions';
import { EnumResultType } from './fightResultInfo';

const { CRIT, MISS, PET } = EnumResultType;
const startHeightPx = 70;
const flightPx = 130;
const overtakenSpeedFactor = 2;
const RandomOffset = () => Math.floor(Math.random() * 100) - 50;

/** Numbers of hits on the local player fall beside the figure, so that it stays visible. */
function PlayerNumberActions(type: number): Action[] {
  if (type === CRIT)
    return [scaleTo(0.1, 1.1), ease(scaleTo(0.5, 1), curves.expoOut), ease(moveBy(0.3, 30, -30), curves.expoIn)];
  const dropPx = type === MISS ? startHeightPx : -startHeightPx;
  return [
    scaleTo(0.1, 1.2),
    ease(scaleTo(0.2, 1), curves.expoOut),
    ease(moveBy(0.5, startHeightPx, dropPx), curves.expoIn),
  ];
}

/** Numbers of other hits fly on in the direction of the hit, then rise and fade. */
function OtherNumberActions(attacker: SceneFightObject | null, target: SceneFightObject): Action[] {
  const angle = attacker ? Directions.PosToRadian(attacker.GetPixPt(), target.GetPixPt()) : -Math.PI / 2;
  return [
    ease(moveBy(0.5, flightPx * Math.cos(angle), -flightPx * Math.sin(angle)), curves.expoOut),
    together(moveBy(0.6, 0, 120), fadeTo(0.6, 100)),
  ];
}

export const DamageNumbers = {
  CreateFightResultEffect(
    attacker: SceneFightObject | null,
    target: SceneFightObject,
    damage: number,
    type: number,
  ): void {
    const kind = attacker instanceof ScenePet ? PET : type;
    DamageNumbers.CreateDamageShow(attacker, target, damage, damage === 0 ? MISS : kind);
  },

  CreateDamageShow(attacker: SceneFightObject | null, target: SceneFightObject, damage: number, type: number): void {
    const isOnMainPlayer = target === Mgr.mainPlayer;
    const number = BloodSpr.Create();
    number.SetData(Math.trunc(damage), type, isOnMainPlayer);
    number.setPosition(target.x, target.y + startHeightPx);
    if (target.blood?.riseAction) target.blood.riseAction.rate = overtakenSpeedFactor;
    if (!isOnMainPlayer) number.setPosition(number.x + RandomOffset(), number.y + RandomOffset());
    const actions = isOnMainPlayer ? PlayerNumberActions(type) : OtherNumberActions(attacker, target);
    target.blood = number;
    number.riseAction = number.runAction(
      new PacedAction(
        sequence(
          ...actions,
          call(() => DamageNumbers.OnShowDamageEnd(number, target)),
        ),
      ),
    );
    Mgr.sceneLayer.AddTop(number);
  },

  OnShowDamageEnd(number: BloodSpr, target: SceneFightObject): void {
    if (target.blood === number) target.blood = null;
    BloodSpr.Delete(number);
  },
};
