export class BankModMgr {}
