/*
 * Decides which pages show a red dot by looking a page number up in one map of checks. Each check
 * asks the managers when it is called, so the answer follows their present state. One growth line
 * stays out of that map and is tested on its own.
 */
import { EnumResline } from '#game/data/enumResline';
import { Mgr } from '#game/main/mgr';
import { BtnGroupUtil as functions } from '#game/ways/btnGroupUtil';

/** The role window's pages that don't belong to a growth line. */
export const rolePage = -1;
export const armorPage = 0;
/**
 * Page numbers share the map's keys with the ids of the growth lines, so they must differ from
 * those: a later entry with the same key would replace the page's check.
 */
export const divinePage = -2;

const { HORSE, DRAGON, GUANGWU, WUXUE, STEP, JIANLING, BAOQI } = EnumResline;
const growthLines = [HORSE, DRAGON, GUANGWU, WUXUE, STEP, JIANLING];

const CanAdvanceLine = (line: number, isCheckGold: boolean): boolean =>
  Mgr.resline.GetMgrByType(line).IsEnableUp(isCheckGold);

/**
 * Only the growth lines heed `isCheckGold`; the other checks ignore it.
 */
const redDotCheckByPage: ReadonlyMap<number, (isCheckGold: boolean) => boolean> = new Map([
  [rolePage, () => Mgr.title.ShowTouxianRedPoint() || Mgr.title.RefreshTitleMgrArr()],
  [armorPage, () => Mgr.armor.isOpen && !Mgr.armor.isOldedTime && Mgr.armor.JugementZhanjiaToolsEnough()],
  [divinePage, () => functions.IsFunctionOpen(functions.M_ROLE, functions.ROLE_SHNEBING) && Mgr.godarm.mark.count > 0],
  ...growthLines.map((line): [number, (isCheckGold: boolean) => boolean] => [
    line,
    (isCheckGold) => Mgr.resline.GetMgrByType(line).IsPageOpen() && CanAdvanceLine(line, isCheckGold),
  ]),
]);

/** True if a page of the role window has a red dot; without `page`, if any has. */
export function HasRolePageRedDot(page?: number, isCheckGold = false): boolean {
  // Compared with `undefined` because 0 is a real page. A page that isn't in the map gives false.
  if (page !== undefined) return redDotCheckByPage.get(page)?.(isCheckGold) ?? false;
  return [...redDotCheckByPage.values()].some((Test) => Test(isCheckGold));
}

/**
 * Without a page this is false, and it doesn't ask whether the page is open.
 */
export const HasBookBoyRedDot = (page?: number, isCheckGold = false): boolean =>
  page === BAOQI && CanAdvanceLine(BAOQI, isCheckGold);
