/**
 * The job whose model is shown for each of the first three places. Players of the other job have the three models that
 * follow.
 */
const firstModelJobs = [1, 2, 1];
const firstModel = 3101;

/** Returns the model for a player on one of the first three places, counted from 0. */
export const ChampionModel = (place: number, job: number): number =>
  firstModel + place + (firstModelJobs[place] === job ? 0 : firstModelJobs.length);
