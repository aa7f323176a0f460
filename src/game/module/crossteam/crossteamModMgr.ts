export class CrossteamModMgr {}
