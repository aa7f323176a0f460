/** Where the story waits for a level, an interlude fills it: side tasks whose numbers tell the level, the scene and the part. */
const [first, end] = [200_000, 210_000];
const parts = { talk: 1, hunt: 2, watch: 3 };

export const InterludeId = (level: number, scene: number, part: keyof typeof parts): number =>
  first + 100 * level + 10 * scene + parts[part];

export const IsInterlude = (task: number): boolean => task >= first && task < end;

/** Somebody wants to tell it himself: it isn't handed in from afar, as other side tasks are. */
export const IsScene = (task: number): boolean => IsInterlude(task) && task % 10 === parts.talk;

/** Between two scenes time passes. It counts in hundredths, and all that he learns meanwhile counts, wherever he does. */
export const IsWatch = (task: number): boolean => IsInterlude(task) && task % 10 === parts.watch;
