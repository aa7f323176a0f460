export class ConvoyModMgr {
  /** An escort is under way: it goes on foot. */
  isHuSong = false;
  /** For a while they earn twice as much. */
  isDouble = false;
}
