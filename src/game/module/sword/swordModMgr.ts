export class SwordModMgr {
  /** Of the trial; 0 outside. */
  _curlayer = 0;
  _myscore = 0;
}
