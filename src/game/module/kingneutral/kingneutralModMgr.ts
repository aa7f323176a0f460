export class KingneutralModMgr {}
