export class LuckydrawModMgr {}
