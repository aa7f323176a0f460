import { EscapeMarkup } from '#engine/common/markup';
import type { MUILabel } from '#engine/ui/base/label';
import { Mgr } from '#game/main/mgr';
import { FaceNumberOf, FaceUrl } from '#game/module/friend/faceOf';
import { GuildMemberItem } from '#game/ui/guild';
import { GuildEnum } from './guildEnum';
import type { MemberInfo } from './guildRecords';

const { MEMBER_GUILDER, MEMBER_SECONDGUILDER, MEMBER_ELITE, MEMBER_MENBER } = GuildEnum;
const onlineColor = 0x853d07;
const offlineColor = 0x857d70;
const maleJob = 1;

/** Text for how long a member has been offline. */
export function OfflineText(seconds: number): string {
  const [days, hours, minutes] = [seconds / 86_400, (seconds / 3600) % 24, (seconds / 60) % 60].map((value) =>
    Math.max(0, Math.floor(value)),
  );
  return `${days ? `${days}天` : ''}${days || hours ? `${hours}时` : ''}${minutes}分前离线`;
}

export class GuildMemberItemExt extends GuildMemberItem {
  SetData(member: MemberInfo, index: number, isChosen: boolean): void {
    const { guildPowerLevel: office, isOnline, job } = member;
    this.SetSubject(member.playerId);
    this.imgBghuang.visible = index % 2 === 0;
    this.imgBghong.visible = index % 2 === 1;
    this.imgGuang.visible = isChosen;
    this.imgVip.visible = member.viplevel > 0;
    this.imgMan.visible = job === maleJob;
    this.imgWoman.visible = job !== maleJob;
    for (const head of [this.imgMan, this.imgWoman]) head.SetImage(FaceUrl(FaceNumberOf(member.playerId, job)));
    for (const part of [this.imgMan, this.imgWoman, this.imgVip]) part.gray = !isOnline;
    this.imgBangZhu.visible = office === MEMBER_GUILDER;
    this.imgFuBangZhu.visible = office === MEMBER_SECONDGUILDER;
    this.imgJingYing.visible = office === MEMBER_ELITE;
    const offlineSeconds = Mgr.login.GetServerTime() / 1000 - member.lastOnlineTime;
    const texts: [MUILabel, string | number][] = [
      [this.labMember, office === MEMBER_MENBER ? '成员' : ''],
      [this.labName, EscapeMarkup(member.playerName)],
      [this.labLevel, member.level],
      [this.labPower, member.fightPower],
      [this.labGongxian, member.devoteValue],
      [this.labState, isOnline ? '在线' : OfflineText(offlineSeconds)],
    ];
    for (const [label, text] of texts) {
      label.SetColor(isOnline ? onlineColor : offlineColor);
      label.SetText(text);
    }
  }
}
