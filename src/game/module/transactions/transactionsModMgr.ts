export class TransactionsModMgr {}
