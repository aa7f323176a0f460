import type { WindowFigure } from '#game/data/windowFigures';

/**
 * The job whose figure is shown for each of the first three places. Players of the other job have the three figures
 * that follow.
 */
const jobByPlace = [1, 2, 1];

/** Returns the figure for a player on one of the first three places, counted from 0. */
export const ChampionFigure = (placeIndex: number, job: number): WindowFigure =>
  `champion${1 + placeIndex + (jobByPlace[placeIndex] === job ? 0 : jobByPlace.length)}`;
