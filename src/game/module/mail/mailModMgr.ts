export class MailModMgr {}
