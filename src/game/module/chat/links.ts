import { Long } from '#engine/net/long';
import { Q_item } from '#game/data/bean/items';
import { Q_map } from '#game/data/bean/maps';
import type { Item } from '#game/data/item';
import { Mgr } from '#game/main/mgr';
import { ItemUtil } from '#game/utils/itemUtil';
import { type ChatLink, OpenFuncUtil } from '#game/ways/openFuncUtil';
import { winSize } from '#platform/winSize';
import type { ChatLine } from './chatLine';
import { EnumLinkType, ReadPlace, EnumChatGuide as to } from './chatLinks';
import type { HyperInfo } from './chatMessages';

/** The grid type of item cards without buttons, for items of other players. */
export const viewOnlyGridType = -1;

/** What links of the kind `CHAT_GUIDE` open. */
const guideActions: Readonly<Record<number, (link: ChatLink) => void>> = {
  [to.GUILD_JOIN]: OpenFuncUtil.OpenGuild,
  [to.BOSS]: OpenFuncUtil.OpenWorldBoss,
  [to.CROSS_ZONE]: OpenFuncUtil.OpenCrossZone,
  [to.TREASUREHUNT]: OpenFuncUtil.OpenTreasureHunt,
  [to.VIP]: OpenFuncUtil.OpenVip,
  [to.FIRSTRECHARGE]: OpenFuncUtil.OpenFirstRecharge,
  [to.ZONE_TEAM]: OpenFuncUtil.OpenZoneTeam,
  [to.RECHARGE_OPEN_DRAW]: OpenFuncUtil.OpenChoujiang,
  [to.EXCHANGE_ACT]: OpenFuncUtil.OpenTehui,
  [to.SPECIAL]: OpenFuncUtil.OpenSpecial,
};

function OnChatGuide(data: readonly string[]): void {
  const guideId = Number(data[1]);
  if (guideId >= to.HORSE && guideId <= to.ZHAOSHI) OpenFuncUtil.OpenResline(guideId - to.HORSE + 1);
  else guideActions[guideId]?.({ data });
}

function GoToPlace(text: string | null): void {
  const place = ReadPlace(text);
  if (!place || !Q_map.Get(place.mapId)) return;
  Mgr.chat.ShowHideChatPanel(false);
  Mgr.uiMgr.HidePanelByType('YoujianPanelExt');
  Mgr.map.GoTo(place.mapId, { x: place.x, y: place.y });
}

/** Follows a link of the server, which has all its data in the markup. */
function FollowEvent(data: readonly string[]): void {
  const kind = Number(data[0]);
  if (kind === EnumLinkType.PLAYER && data[1])
    Mgr.friend.ShowMenu(new Long(data[1]), { x: winSize.width / 2, y: winSize.height / 2 });
  else if (kind === EnumLinkType.ITEM_HTML) ItemUtil.ShowTips(ItemOfModel(data[1]), viewOnlyGridType);
  else if (kind === EnumLinkType.MAP) GoToPlace(data.slice(1).join('_'));
  else if (kind === EnumLinkType.CHAT_GUIDE) OnChatGuide(data);
}

function FollowHyper({ hyperType, params_ }: HyperInfo): void {
  if (hyperType === EnumLinkType.MAP) GoToPlace(params_);
  else if (hyperType === EnumLinkType.TEAM_APPLY && params_) Mgr.team.SendReqJoinTeamMessage(new Long(params_));
}

function ItemOfModel(text = ''): Item | null {
  const model = Number.parseInt(text, 10);
  return Q_item.Get(model) ? ItemUtil.ItemIdToItem(model) : null;
}

const SplitLink = (href: string): [word: string, rest: string] => {
  const colon = href.indexOf(':');
  return [href.slice(0, colon), href.slice(colon + 1)];
};

/** Returns the item that a link of the line shows, or null. */
export function ItemOfLink({ extraResInfo }: ChatLine, href: string): Item | null {
  const [scheme, rest] = SplitLink(href);
  if (scheme === 'event') {
    const [kind, model] = rest.split('_');
    return Number(kind) === EnumLinkType.ITEM_HTML ? ItemOfModel(model) : null;
  }
  const info = extraResInfo.itemInfos.find(({ index }) => index === Number(rest))?.itemInfos;
  return scheme === 'item' && info && Q_item.Get(info.itemModelId) ? ItemUtil.ItemInfoToItem(info) : null;
}

/** Called when the player has tapped a link. */
export function FollowLink(line: ChatLine, href: string): void {
  const [word, rest] = SplitLink(href);
  if (word === 'event') FollowEvent(rest.split('_'));
  else if (word === 'item') ItemUtil.ShowTips(ItemOfLink(line, href), viewOnlyGridType);
  else if (word === 'hyper') {
    const link = line.extraResInfo.hyperInfos.find(({ index }) => index === Number(rest));
    if (link) FollowHyper(link);
  }
}
