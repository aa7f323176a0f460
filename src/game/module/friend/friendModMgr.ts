export class FriendModMgr {}
