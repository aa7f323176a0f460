export class EarthemperorModMgr {}
