export class AchievementModMgr {}
