export class CrosszoneModMgr {}
