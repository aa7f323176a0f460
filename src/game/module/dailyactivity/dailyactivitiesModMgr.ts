export class DailyactivitiesModMgr {}
