export class MajoreventsModMgr {}
