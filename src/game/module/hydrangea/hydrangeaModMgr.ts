export class HydrangeaModMgr {}
