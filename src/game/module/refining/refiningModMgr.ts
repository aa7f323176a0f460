import type { Long } from '#engine/net/long';
import { Fq } from '#engine/tool/fq';
import { Q_item } from '#game/data/bean/items';
import { EnumEventType, GameEventMgr } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import { Mark } from '#game/utils/mark';
import {
  CheckDuanzaoFuncOpenWithType,
  DuanzaoTypeEnum,
  divineTabs,
  type ForgeTab,
  forgeTabs,
  HasPageRedDot,
  pagesWithRedDot,
} from './forgePages';
import type { QianhuaMainExt } from './qianhuaMainExt';
import {
  ReqComposeGodEquipMessage,
  ReqStrengthenMessage,
  ReqUpOrDismantlrEquipMessage,
  type ResStrengthenResultMessage,
} from './refiningMessages';

/** `type` of `ResStrengthenResultMessage`. All others are results of combining. */
const resultTypes = { strengthen: 0, upgrade: 10, dismantle: 11, suitDismantle: 12, suitMake: 13 } as const;
const suitActionByResultType: Readonly<Record<number, string>> = {
  [resultTypes.suitDismantle]: '拆解',
  [resultTypes.suitMake]: '打造',
};
const { GAME_GOODS_CHANGED, GAME_EQUIP_CHANGED, GAME_EQUIP_REFINING_SUIT_CHANGED } = EnumEventType;
/** Events after which the red dots of the forge are checked again. */
const redDotEvents = [GAME_GOODS_CHANGED, GAME_EQUIP_CHANGED, GAME_EQUIP_REFINING_SUIT_CHANGED];

/** The forge (锻造): sends its requests, and passes the results to its pages. */
export class RefiningModMgr {
  /** True if missing materials are bought automatically. */
  isAutoBuying = false;
  /** The red dot of each page, by `DuanzaoTypeEnum`. */
  readonly pageMarks = new Map(
    pagesWithRedDot.map((page) => [
      page,
      new Mark(() => CheckDuanzaoFuncOpenWithType(page) && HasPageRedDot(page), ...redDotEvents),
    ]),
  );
  readonly mark = this._CreateWindowMark(forgeTabs);
  readonly divineMark = this._CreateWindowMark(divineTabs);

  /** Stops auto-strengthening: the result that it waits for may be lost. */
  OnLineLost(): void {
    this._strengthenPage?._ChangeAutoUpState(false);
  }

  SetAutoBuying(isAutoBuying: boolean): void {
    this.isAutoBuying = isAutoBuying;
    this.UpdateMarks();
  }

  UpdateMarks(): void {
    for (const mark of this.pageMarks.values()) mark.Changed();
  }

  /** Returns the red dot of a window: on if one of its pages has one. */
  private _CreateWindowMark(tabs: readonly ForgeTab[]): Mark {
    return new Mark(() => tabs.some(({ type }) => this.pageMarks.get(type)?.count));
  }

  private get _strengthenPage(): QianhuaMainExt | undefined {
    return Mgr.uiMgr.GetPanelByType('DuanzaoPanelExt')?.GetPage(DuanzaoTypeEnum.EQUIP_UP);
  }

  SendReqStrengthenMessage(itemId: Long, isAuto: number, type: number): void {
    Mgr.msgMgr.Send(new ReqStrengthenMessage({ itemId, isAuto, type }));
  }

  /** `handleType` 0: the server chooses the materials; 1: `itemIdList` has them. */
  SendReqComposeGodEquipMessage(handleType: number, itemModel: number, num: number, itemIdList: Long[]): void {
    Mgr.backpack.OnItemRequested({ itemModelId: itemModel });
    Mgr.msgMgr.Send(new ReqComposeGodEquipMessage({ handleType, itemModel, num, itemIdList }));
  }

  SendReqUpOrDismantlrEquipMessage(type: number, itemType: number, itemId: Long[]): void {
    Mgr.msgMgr.Send(new ReqUpOrDismantlrEquipMessage({ type, itemType, itemId }));
  }

  RecvResStrengthenResultMessage(message: ResStrengthenResultMessage): void {
    const { type, suc, itemInfo } = message;
    if (type === resultTypes.strengthen) {
      const model = Q_item.Get(itemInfo.itemModelId);
      if (suc && model) Mgr.equip.ChangEquip(model.q_type, itemInfo);
      const notice = suc ? '强化成功！' : '强化失败！';
      if (this._strengthenPage) this._strengthenPage.OnStrengthenResult(notice, suc === 1, itemInfo);
      else Mgr.tips.ShowNotice(notice);
      return;
    }
    // The page for dismantling shows the bag. No other page may take this for its own success.
    if (type === resultTypes.dismantle) return;
    if (suitActionByResultType[type])
      Mgr.tips.ShowNotice(
        suc ? `套装${suitActionByResultType[type]}成功！` : `装备${suitActionByResultType[type]}失败！`,
      );
    else if (!suc && type !== resultTypes.upgrade) Fq.Log('合成失败');
    GameEventMgr.DispatchEvent(EnumEventType.GAME_REFINING_RESULT, message);
  }
}
