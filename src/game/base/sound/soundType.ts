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

/** Where the sounds of a type lie; speech is named by a prefix as well. */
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
