import { HashMap } from '#engine/common/hashMap';
import { functionIds } from './functionIds';

/** Which functions of the game are open to the player. */
export const BtnGroupUtil = {
  ...functionIds,
  openMap: new HashMap<boolean>(),

  Init(): object {
    BtnGroupUtil.openMap = new HashMap();
    return BtnGroupUtil;
  },

  toKey: (main: number, sub: number): number => main * 100 + sub,
};
