export class PickMgr {}
