export const SoundType = {
  BGM: 100,
  UI: 101,
  Action: 102,
  Skill: 103,
  Scene: 104,
  Foot: 105,
  BossTalk: 106,
  NpcTalk: 107,
} as const;

/** Folder of each type, for speech with the beginning of the file's name. */
export const soundPaths: Record<number, string> = {
  [SoundType.BGM]: 'map/',
  [SoundType.UI]: 'ui/',
  [SoundType.Action]: 'action/',
  [SoundType.Skill]: 'skill/',
  [SoundType.Scene]: 'scene/',
  [SoundType.Foot]: 'foot/',
  [SoundType.BossTalk]: 'talk/boss/boss_',
  [SoundType.NpcTalk]: 'talk/npc/npc_',
};
