import { interludeParts } from '../../src/game/module/task/interludeIds.ts';

/** Ids of the quests in interludes, from the first to the one after the last. */
export const interludeIds: [first: number, end: number] = [200_000, 210_000];

/** The id of a part of an interlude (`interludes.ts`), which contains the level, the scene and the part. */
export const interludeId = (level: number, scene: number, part: keyof typeof interludeParts): number =>
  interludeIds[0] + 100 * level + 10 * scene + interludeParts[part];
