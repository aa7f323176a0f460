import { Fq } from '#engine/tool/fq';

/** Messages that the client doesn't need: it creates companions itself, and the rest isn't shown anywhere. */
const ignored = [
  'RoundPet',
  'RoundPetDisappear',
  'PetStop',
  'PetRunPositions',
  'PetJumpPositions',
  'PetTranMove',
  'StartBlock',
  'StopBlock',
  'WeaponChange',
  'ArmorChange',
  'ChangeSex',
  'Dynamicgrids',
  'MapBlocks',
  'MoveSpeedCorrectionPercent',
  'ShowEffectToClient',
  'DoubleRepairInfosToClient',
  'TaskMoveToClient',
  'MonsterJumpPositions',
  'SynMonsterPosition',
];

/** Has handlers for these messages that only log them. A derived class can override one. */
export class MapUnheeded {}

for (const name of ignored)
  Object.defineProperty(MapUnheeded.prototype, `RecvRes${name}Message`, {
    value: () => Fq.Log(`RecvRes${name}Message`),
  });
