/** The jobs of those who are painted for the first three places; the others follow after them. */
const painted = [1, 2, 1];
const firstPainting = 3101;

/** The figure that stands on a place, from 0 on. */
export const ChampionOf = (place: number, job: number): number =>
  firstPainting + place + (painted[place] === job ? 0 : painted.length);
