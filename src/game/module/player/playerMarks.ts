import { EnumResline } from '#game/data/enumResline';
import { Mgr } from '#game/main/mgr';
import { BtnGroupUtil as functions } from '#game/ways/btnGroupUtil';

/** The role window's pages that don't belong to a growth line. */
export const rolePage = -1;
export const armorPage = 0;
export const divinePage = -2;

const { HORSE, DRAGON, GUANGWU, WUXUE, STEP, JIANLING, BAOQI } = EnumResline;
type FunctionKey = readonly [main: number, sub: number];

const growthLines: readonly (readonly [line: number, func: FunctionKey])[] = [
  [HORSE, [functions.M_JINJIE, functions.JINJIE_HOURSE]],
  [DRAGON, [functions.M_JINJIE, functions.JINJIE_FAQI]],
  [GUANGWU, [functions.M_JINJIE, functions.JINJIE_GUANGWU]],
  [WUXUE, [functions.M_ROLE, functions.ROLE_WUXUE]],
  [STEP, [functions.M_SHUTONG, functions.SHUTONG_JIAOYING]],
  [JIANLING, [functions.M_SHUTONG, functions.SHUTONG_JIANLING]],
];

const CanAdvanceLine = (line: number, isCheckGold: boolean): boolean =>
  Mgr.resline.GetMgrByType(line).IsEnableUp(isCheckGold);

const redDotCheckByPage: ReadonlyMap<number, (isCheckGold: boolean) => boolean> = new Map([
  [rolePage, () => Mgr.title.ShowTouxianRedPoint() || Mgr.title.RefreshTitleMgrArr()],
  [armorPage, () => Mgr.armor.isOpen && !Mgr.armor.isOldedTime && Mgr.armor.JugementZhanjiaToolsEnough()],
  [divinePage, () => functions.IsFunctionOpen(functions.M_ROLE, functions.ROLE_SHNEBING) && Mgr.godarm.mark.count > 0],
  ...growthLines.map(([line, [main, sub]]): [number, (isCheckGold: boolean) => boolean] => [
    line,
    (isCheckGold) => functions.IsFunctionOpen(main, sub) && CanAdvanceLine(line, isCheckGold),
  ]),
]);

/** True if a page of the role window has a red dot; without `page`, if any has. */
export function HasRolePageRedDot(page?: number, isCheckGold = false): boolean {
  if (page !== undefined) return redDotCheckByPage.get(page)?.(isCheckGold) ?? false;
  return [...redDotCheckByPage.values()].some((Test) => Test(isCheckGold));
}

export const HasBookBoyRedDot = (page?: number, isCheckGold = false): boolean =>
  page === BAOQI && CanAdvanceLine(BAOQI, isCheckGold);
