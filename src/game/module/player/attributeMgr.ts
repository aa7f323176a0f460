export class AttributeMgr {}
