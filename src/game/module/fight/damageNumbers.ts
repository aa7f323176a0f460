import type { SceneFightObject } from '#game/base/scene/obj/sceneFightObject';
import { ScenePet } from '#game/base/scene/obj/scenePet';
import { Mgr } from '#game/main/mgr';
import { type Action, call, curves, ease, fadeTo, moveBy, Paced, scaleTo, sequence, together } from '#platform/action';
import { BloodSpr } from './bloodSpr';
import { Directions } from './directions';
import { EnumResultType } from './fightResultInfo';

const { CRIT, MISS, PET } = EnumResultType;
const above = 70;
const flight = 130;
const hurry = 2;
const Scatter = () => Math.floor(Math.random() * 100) - 50;

/** Down beside the player, who mustn't lose sight of himself. */
function OnPlayer(type: number): Action[] {
  if (type === CRIT)
    return [scaleTo(0.1, 1.1), ease(scaleTo(0.5, 1), curves.expoOut), ease(moveBy(0.3, 30, -30), curves.expoIn)];
  const drop = type === MISS ? above : -above;
  return [scaleTo(0.1, 1.2), ease(scaleTo(0.2, 1), curves.expoOut), ease(moveBy(0.5, above, drop), curves.expoIn)];
}

/** On along the blow, then up and away. */
function OnOther(attacker: SceneFightObject | null, target: SceneFightObject): Action[] {
  const angle = attacker ? Directions.PosToRadian(attacker.GetPixPt(), target.GetPixPt()) : -Math.PI / 2;
  return [
    ease(moveBy(0.5, flight * Math.cos(angle), -flight * Math.sin(angle)), curves.expoOut),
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
    const isMain = target === Mgr.mainPlayer;
    const number = BloodSpr.Create();
    number.SetData(Math.trunc(damage), type, isMain);
    number.setPosition(target.x, target.y + above);
    if (target.blood?.motion) target.blood.motion.rate = hurry;
    if (!isMain) number.setPosition(number.x + Scatter(), number.y + Scatter());
    const way = isMain ? OnPlayer(type) : OnOther(attacker, target);
    target.blood = number;
    number.motion = number.runAction(
      new Paced(
        sequence(
          ...way,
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
