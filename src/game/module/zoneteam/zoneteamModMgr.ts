export class ZoneteamModMgr {}
