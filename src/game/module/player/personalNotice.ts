import { Mgr } from '#game/main/mgr';
import { EnumChatChannelType } from '#game/module/chat/chatChannel';
import { ReqApplyListInfoMessage } from '#game/module/friend/friendMessages';
import { TipsEnum } from '#game/module/tips/tipsEnum';
import { TextUtil } from '#game/utils/textUtil';
import type { ResPersonalNoticeMessage } from './playerMessages';

export const EnumSystemInfoType = {
  ERROR: 1,
  NORMAL: 2,
  SUCCESS: 3,
  SROLL: 4,
  CUTOUT: 5,
  CHAT_SYSTEM: 6,
  CHAT_TEAM: 30,
  CHAT_ROLE: 31,
  CHAT_GROUP: 32,
  CHAT_WORLD: 34,
  CHAT_BULL: 36,
  CHAT_BACKEND_BULL: 37,
  CROSS_FIGHT: 38,
  CHAT_ROLLINFO: 39,
  MOUSEPOS: 100,
  MOUSEPOS_TURE: 101,
  GUILD_ANSWER: 102,
} as const;
const kinds = EnumSystemInfoType;

const noticeColor = '13db97';

const floatingNoticeTypes: readonly number[] = [
  kinds.ERROR,
  kinds.NORMAL,
  kinds.SUCCESS,
  kinds.MOUSEPOS,
  kinds.MOUSEPOS_TURE,
];
const chatNoticeTypes: readonly number[] = [
  kinds.NORMAL,
  kinds.CHAT_TEAM,
  kinds.CHAT_ROLE,
  kinds.CHAT_WORLD,
  kinds.CHAT_BULL,
  kinds.CHAT_ROLLINFO,
];

function TextOf({ type, content, values }: ResPersonalNoticeMessage): string {
  const text = TextUtil.FormatStr(content ?? '', values, true);
  return type === kinds.GUILD_ANSWER
    ? text
    : text.replace(/^(<font[^>]*?color\s*=\s*"#)[0-9a-f]{6}/i, (_, tag) => tag + noticeColor);
}

/** Shows a notice of the server for this player: as a floating notice, in the marquee, or in the chat. */
export function ShowPersonalNotice(message: ResPersonalNoticeMessage): void {
  const { type, contentId, values } = message;
  if (contentId > 0) return;
  const text = TextOf(message);
  if (floatingNoticeTypes.includes(type)) Mgr.tips.ShowNotice(text);
  if (type === kinds.SROLL) Mgr.tips.ShowNotice(text, TipsEnum.TYPE_MARQUEE);
  // The server may answer that request with another notice.
  if (type === kinds.NORMAL && !Mgr.msgMgr.requests.GetUnanswered(ReqApplyListInfoMessage).length)
    Mgr.friend.SendReqApplyListInfoMessage();
  if (type === kinds.CHAT_WORLD && values[0] === Mgr.player.mainPlayer.name)
    Mgr.tips.ShowNotice('已发送寻求战友公告，请耐心等待');
  if (type === kinds.CHAT_ROLE && !Mgr.chat.isShowRole) return;
  if (chatNoticeTypes.includes(type)) Mgr.chat.OnRecvClientMesage(EnumChatChannelType.SYSTEM, text);
  if (type === kinds.GUILD_ANSWER) Mgr.chat.OnRecvClientMesage(kinds.GUILD_ANSWER, text);
}
