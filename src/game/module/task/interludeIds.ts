import { Extra } from '#game/data/extras';

/** The last digit of a quest's id in an interlude. */
export const interludeParts = { talk: 1, hunt: 2, watch: 3 };

/** True for the quests of interludes: side quests that follow one another like a story. */
export function IsInterlude(task: number): boolean {
  const [firstId, endId] = Extra('interludes');
  return task >= firstId && task < endId;
}

/** The first part of a scene, a talk: it can't be handed in from afar, as other side quests can. */
export const IsScene = (task: number): boolean => IsInterlude(task) && task % 10 === interludeParts.talk;

/** The last part of a scene, a watch: all experience that the player gains anywhere counts for it, in hundredths. */
export const IsWatch = (task: number): boolean => IsInterlude(task) && task % 10 === interludeParts.watch;
