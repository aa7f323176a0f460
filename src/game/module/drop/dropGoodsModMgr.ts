export class DropGoodsModMgr {}
