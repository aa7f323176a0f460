import { Long } from '#engine/net/long';
import { AttributeData } from '#game/data/attributeData';
import { EnumItemType } from '#game/data/enumItemType';
import { SceneObjectType } from '#game/data/sceneObjectType';
import { Mgr } from '#game/main/mgr';
import type { ItemInfo } from '#game/module/backpack/backpackMessages';
import type { MyPlayerInfo } from './playerRecords';

/** The local player's record. Its attributes are shared with the figure. */
export class MainPlayerData {
  readonly attributeData = new AttributeData();
  readonly objinfotype = SceneObjectType.MAINPLAYER;
  sid = new Long();
  sceneobjgid = 0;
  name = '';
  job = 0;
  guildId = new Long();
  serverKey = 0;
  x = 0;
  y = 0;
  playerResLineInfo: MyPlayerInfo['playerResLineInfo'] = [];
  curFashion: number[] = [];
  isGM = false;
  VIP = 0;
  killnum = 0;
  isGreyname = 0;
  disguiseId = 0;
  armorShowId = 0;
  curExp = 0;
  /** Map pixels a second. */
  speed = 0;
  nDirection = 0;
  fightpower = 0;
  attrItem: MyPlayerInfo['playerUseItems'] = [];
  titleId = 0;
  headTitleId = 0;
  gossipLevel = 0;
  showIllusionInfo: MyPlayerInfo['showIllusionInfo'] = [];

  /** A copy of the worn gear. */
  get equips(): ItemInfo[] {
    return [...Mgr.equip.GetEquipsByType(EnumItemType.Equip)];
  }

  /** Copies the server's record. */
  CopyRecord(info: MyPlayerInfo): void {
    this.sid = info.personId;
    this.sceneobjgid = info.personId.toGID();
    this.name = info.name ?? '';
    this.job = info.job;
    this.guildId = info.guildId;
    this.serverKey = info.serverKey;
    this.x = info.x;
    this.y = info.y;
    this.playerResLineInfo = info.playerResLineInfo;
    this.curFashion = info.curFashion;
    this.isGM = info.gmLevel > 0;
    this.VIP = info.viplevel;
    this.killnum = info.killnum;
    this.isGreyname = info.isGreyname;
    this.disguiseId = info.disguiseId;
    this.armorShowId = info.armorShowId;
    const { Fight, Base, Money } = AttributeData;
    for (const { type, value } of info.attributeList) this.attributeData.UpdateAttribute(type, value, Fight);
    for (const { type, value } of info.basisAttriInfos) this.attributeData.UpdateAttribute(type, value, Base);
    for (const { type, value } of info.currencyInfos) this.attributeData.UpdateAttribute(type, value, Money);
    this.curExp = info.exp;
    this.nDirection = info.dir;
    this.fightpower = info.fightpower;
    this.attrItem = info.playerUseItems;
    this.titleId = info.useTitleModel;
    this.headTitleId = info.headTitleId;
    this.gossipLevel = info.gossipLevel;
    this.showIllusionInfo = info.showIllusionInfo;
  }
}
