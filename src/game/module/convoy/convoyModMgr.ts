export class ConvoyModMgr {
  /** An escort is under way: it goes on foot. */
  isHuSong = false;
}
