export class ShortcutbarModMgr {}
