export class ChatModMgr {}
