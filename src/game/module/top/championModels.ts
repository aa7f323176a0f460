/**
 * The job whose model is shown for each of the first three places. Players of the other job have the three models that
 * follow.
 */
const jobByPlace = [1, 2, 1];
const ChampionModelId = 3101;

/** Returns the model for a player on one of the first three places, counted from 0. */
export const ChampionModel = (placeIndex: number, job: number): number =>
  ChampionModelId + placeIndex + (jobByPlace[placeIndex] === job ? 0 : jobByPlace.length);
