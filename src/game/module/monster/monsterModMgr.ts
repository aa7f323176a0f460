export class MonsterModMgr {
  /** The first boss list since the login has not come yet. */
  isFirst = true;
}
