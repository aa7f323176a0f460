export class StepModMgr {}
