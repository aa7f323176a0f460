import type { Long } from '#engine/net/long';
import { Fq } from '#engine/tool/fq';
import { PanelLayer } from '#engine/ui/base/panelEnums';
import type { ScenePlayer } from '#game/base/scene/obj/scenePlayer';
import { GridTypeEnum } from '#game/data/gridEnums';
import { Mgr } from '#game/main/mgr';
import { ItemUtil } from '#game/utils/itemUtil';
import { Mark } from '#game/utils/mark';
import { EnumShopType } from '#game/utils/shopUtil';
import { TimeUtil } from '#game/utils/timeUtil';
import { ActivityUtil } from '#game/ways/activityUtil';
import { ChannelUtil } from '#game/ways/channelUtil';
import { RequestBriefs, ShowBriefs } from './playerBriefs';
import { PlayerFight } from './playerFight';
import { divinePage, HasBookBoyRedDot, HasRolePageRedDot } from './playerMarks';
import {
  type NonagePromptMessage,
  ReqAppRecharegeOrderMessage,
  ReqPlayerChangeNameMessage,
  ReqPlayerChangeNameTimeMessage,
  ReqRechargeInfoMessage,
  type ResAppRecharegeOrderMessage,
  type ReskillnumToClientMessage,
  type ResNotEnoughGoldChangeMessage,
  type ResPlayerBriefMessage,
  type ResPlayerChangeNameTimeMessage,
  type ResPlayerOfflinePluginTimeMessage,
  type ResPlayerPluginRecordMessage,
  type ResRechargeInfoMessage,
  type ResTodayGoldCostToClinetMessage,
} from './playerMessages';

/** Items that add time for offline hunting. If the player has none, the first is offered for sale. */
const offlineTimeItemModels = [116, 102];

const firstPlayTimeWarningId = 528;
const playTimeWarnings = [
  '您已累计在线1小时，请合理安排游戏时间。',
  '您已累计在线2小时，请合理安排游戏时间。',
  '您已累计在线3小时，您已进入疲劳游戏时间，游戏收益变为正常的50%，请您下线休息。',
  '您已累计在线3.5小时，您已进入疲劳游戏时间，游戏收益变成正常的50%，请您下线休息。',
  '您已累计在线4小时，您已进入疲劳游戏时间，游戏收益变成正常的50%，请您下线休息。',
  '您已累计在线4.5小时，您已进入疲劳游戏时间，游戏收益变成正常的50%，请您下线休息。',
  '您已累计在线5小时，您已进入不健康游戏时间，游戏收益变为0，请下线休息。',
  '您当前已经进入疲劳游戏时间，游戏收益变成正常的50%，请您合理安排游戏时间',
  '由于您是未成年人，将被纳入防沉迷系统，3小时内收益经验正常，3-5小时内收益经验减半，5小时后收益经验为零',
];

/** Requests to the server about players: records, names, payments and offline hunting. */
export class PlayerServices extends PlayerFight {
  rechargeInfo: ResRechargeInfoMessage | null = null;
  /** Gold spent today, which promotions reward. */
  todayGoldCost = 0;
  /** Seconds of offline hunting that are left. */
  _exitRemainTime = 0;

  /** Red dot of the role window. */
  readonly mark = new Mark(
    () =>
      Mgr.title.titlesMark.count +
      Mgr.title.headTitleMark.count +
      Mgr.fasion.mark.count +
      Mgr.armor.mark.count +
      Mgr.resline.roleMark.count +
      Number(HasRolePageRedDot(divinePage)),
  );

  IsMarkBySubType(page?: number, isCheckGold = false): boolean {
    return HasRolePageRedDot(page, isCheckGold);
  }

  IsMarkBySubType2(page?: number, isCheckGold = false): boolean {
    return HasBookBoyRedDot(page, isCheckGold);
  }

  /** Shows new outfits on the player's figure. */
  SetOutfits(fashions: number[]): void {
    this.mainPlayer.curFashion = fashions;
    const page = Mgr.uiMgr.GetPanelByType('PlayerPanelExt')?._equipPanel;
    if (page?._model) page.ShowFigure();
  }

  /** Requests the records of players. `controlType` is an `EnumBriefType`: it names the window that gets the answer. */
  SendReqPlayerBriefMessage(personIds: Long[], controlType: number): void {
    RequestBriefs(personIds, controlType);
  }

  RecvResPlayerBriefMessage(message: ResPlayerBriefMessage): void {
    ShowBriefs(message);
  }

  // Names

  SendReqPlayerChangeNameTimeMessage(): void {
    Mgr.msgMgr.Send(new ReqPlayerChangeNameTimeMessage());
  }

  RecvResPlayerChangeNameTimeMessage({ remainTime }: ResPlayerChangeNameTimeMessage): void {
    if (remainTime) Mgr.tips.ShowNotice(`冷却中，${TimeUtil.SecondToDHMS(remainTime)}后可再次改名`);
    else if (Mgr.msgMgr.requests.mayOpenWindow) Mgr.uiMgr.ShowPanelByType('ChangeNamePanelExt', PanelLayer.TOP);
  }

  /** Changes the name, or without a name the gender. */
  SendReqPlayerChangeNameMessage(name: string | null, sex = 0): void {
    Mgr.msgMgr.Send(new ReqPlayerChangeNameMessage({ name: name ?? '', sex: name ? 0 : sex }));
  }

  RecvReskillnumToClientMessage({ personId, killnum, isGreyname }: ReskillnumToClientMessage): void {
    const player = Mgr.sceneObj.FindObject<ScenePlayer>(personId.toGID());
    if (!player) return;
    player.killNum = killnum;
    player.pkValue = isGreyname;
    player.oNameBar?.UpdateNameColor(killnum, isGreyname);
  }

  // Payments

  SendReqRechargeInfoMessage(): void {
    Mgr.msgMgr.Send(new ReqRechargeInfoMessage());
  }

  RecvResRechargeInfoMessage(message: ResRechargeInfoMessage): void {
    const isFirst = !this.rechargeInfo;
    this.rechargeInfo = message;
    ActivityUtil.Changed();
    // It depends on these totals which promotion opens by itself.
    if (isFirst) Mgr.dailyactivity.OfferCurrentPromotion();
    Mgr.uiMgr.GetPanelByType('RechargePanelExt')?.UpdateSoon();
  }

  SendReqAppRecharegeOrderMessage(product: number): void {
    Mgr.msgMgr.Send(new ReqAppRecharegeOrderMessage({ gold: product }));
  }

  RecvResAppRecharegeOrderMessage(message: ResAppRecharegeOrderMessage): void {
    const { state, orderId, moneys, ext, productId, productName, productDesc } = message;
    if (state !== 1) Fq.Error(`payment order refused: ${state}`);
    else
      ChannelUtil.Recharge({
        orderId: orderId ?? '',
        moneys: moneys / 100,
        ext: ext ?? '',
        productId: productId ?? '',
        productName: productName ?? '',
        productDesc: productDesc ?? '',
      });
  }

  RecvResNotEnoughGoldChangeMessage({ gold }: ResNotEnoughGoldChangeMessage): void {
    Mgr.tips.alert.NoEnoughGold(gold);
  }

  RecvResTodayGoldCostToClinetMessage({ costNums }: ResTodayGoldCostToClinetMessage): void {
    this.todayGoldCost = costNums;
    ActivityUtil.Changed();
  }

  // Offline hunting

  RecvResPlayerOfflinePluginTimeMessage({ remainTime }: ResPlayerOfflinePluginTimeMessage): void {
    this._exitRemainTime = remainTime;
    Mgr.uiMgr.GetPanelByType('SettingPanelExt')?.page?.UpdateSoon();
    Mgr.uiMgr.GetPanelByType('RazezPanelExt')?.UpdateSoon();
  }

  /** Shows an item that adds time for offline hunting, or the offer of one. Returns false if there is neither. */
  UseOfflineTimeItem(): boolean {
    const held = offlineTimeItemModels.find((model) => Mgr.backpack.GetItemNumber(model));
    const offer = Mgr.shop.GetShopItemByMid(offlineTimeItemModels[0], EnumShopType.GOLD_SHOP);
    if (held) ItemUtil.ShowTips(ItemUtil.ItemIdToItem(held, 1, 1), GridTypeEnum.BACKPACK);
    else if (offer) Mgr.uiMgr.ShowPanelByType('BuyPanelExt').SetData(offer);
    return !!(held || offer);
  }

  RecvResPlayerPluginRecordMessage({ pluginTime, remainTime, exp, items }: ResPlayerPluginRecordMessage): void {
    Mgr.tips.cues.Add('middle', 'offline hunting', () => {
      Mgr.uiMgr.ShowPanelByType('TuojiguaMainExt').SetInfo(pluginTime, remainTime, exp, items);
      return null;
    });
  }

  RecvNonagePromptMessage({ content }: NonagePromptMessage): void {
    const warningText = playTimeWarnings[content - firstPlayTimeWarningId];
    if (warningText) Mgr.tips.ShowMessage(warningText);
  }
}
