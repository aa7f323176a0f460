/** An interlude (`interludes.ts`) consists of side quests whose ids contain the level, the scene and the part. */
const [firstId, endId] = [200_000, 210_000];
const parts = { talk: 1, hunt: 2, watch: 3 };

export const InterludeId = (level: number, scene: number, part: keyof typeof parts): number =>
  firstId + 100 * level + 10 * scene + parts[part];

export const IsInterlude = (task: number): boolean => task >= firstId && task < endId;

/** The first part of a scene, a talk: it can't be handed in from afar, as other side quests can. */
export const IsScene = (task: number): boolean => IsInterlude(task) && task % 10 === parts.talk;

/** The last part of a scene, a watch: all experience that the player gains anywhere counts for it, in hundredths. */
export const IsWatch = (task: number): boolean => IsInterlude(task) && task % 10 === parts.watch;
