import { Fq } from '#engine/tool/fq';

/** Companions are the client's own; the other things show nowhere, or have no screen yet. */
const unheeded = [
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
  'SendLines',
  'Dynamicgrids',
  'MapBlocks',
  'MoveSpeedCorrectionPercent',
  'ShowEffectToClient',
  'DoubleRepairInfosToClient',
  'TaskMoveToClient',
  'MonsterJumpPositions',
  'SynMonsterPosition',
];

/** What a server also tells of a map: heard, but no fault to report. Whoever answers one of them overrides it. */
export class MapUnheeded {}

for (const name of unheeded)
  Object.defineProperty(MapUnheeded.prototype, `RecvRes${name}Message`, {
    value: () => Fq.Log(`RecvRes${name}Message`),
  });
