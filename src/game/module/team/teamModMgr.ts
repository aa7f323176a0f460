export class TeamModMgr {
  /** The player goes where the team's leader goes. */
  followState = false;
  lastActiveTime = 0;
}
