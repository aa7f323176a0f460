export class SkillenchantModMgr {}
