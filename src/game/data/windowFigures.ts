/**
 * Figures that decorate windows. They are art of the windows, like buttons and backgrounds: they have names, and don't
 * depend on the numbers of models. A `character` belongs to the portrait with the same number, a `champion` to a place
 * of the ranking.
 */
export type WindowFigure =
  | 'master'
  | 'merchant'
  | 'storyteller'
  | 'wineSeller'
  | 'giftGiver'
  | 'coinDragon'
  | 'goldToad'
  | 'swordSpirit'
  | 'womanInRed'
  | 'womanInBlue'
  | 'defeatedMan'
  | 'defeatedWoman'
  | `character${number}`
  | `champion${number}`;

export const WindowFigureUrl = (name: WindowFigure): string => `res/animation/effect/ui/figures/${name}`;
