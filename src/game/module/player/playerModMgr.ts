import { TimerUtil } from '#engine/utils/timerUtil';
import type { SceneBaseObject } from '#game/base/scene/obj/sceneBaseObject';
import type { ScenePlayer } from '#game/base/scene/obj/scenePlayer';
import { AttributeData } from '#game/data/attributeData';
import { EnumAttribute, EnumBaseAttribute } from '#game/data/attributeIds';
import { GameEvent } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import { BtnGroupUtil } from '#game/utils/btnGroupUtil';
import { ChannelUtil } from '#game/utils/channelUtil';
import { GameConfig } from '../../../gameConfig';
import { MainPlayerData } from './mainPlayerData';
import {
  type BroadcastFightAttriChangeMessage,
  type BroadcastPlayerAttriChangeMessage,
  ReqAutoStartMessage,
  type ResAutoStartStateMessage,
  type ResMyPlayerInfoMessage,
  type ResPlayerAddExpMessage,
  type ResPlayerAttributesChangeMessage,
  type ResPlayerCurrencyInfoMessage,
  type ResTotalOnlineTimeMessage,
} from './playerMessages';

const fromFight = 125;
const minute = 60;

/** The panel in the upper left corner, with the target's beside it. */
export interface RoleHead {
  UpdatePanel(): void;
  UpdateHead(): void;
  UpdateHp(): void;
  SetTarget(target: SceneBaseObject | null): void;
}

/** The bottom bar. */
export interface ShortPanel {
  UpdateBaseInfo(): void;
  UpdateExp(): void;
  UpdateExpShow(text: string): void;
  UpdateNuqi(): void;
  UpdatePing(): void;
  ShowChatState(): void;
  ShowBtnState(): void;
}

/** The local player's data, kept to what the server says, and everybody's health and level in sight. */
export class PlayerModMgr {
  readonly mainPlayer = new MainPlayerData();
  roleHeadPanel: RoleHead | null = null;
  shortPanel: ShortPanel | null = null;
  isAutoFight = false;
  TotalOnlineTime: ResTotalOnlineTimeMessage | null = null;
  private _expInMinute = 0;
  private _expTimeNum = 0;

  /** The record comes first: the figure is made from it, and the screens from both. */
  RecvResMyPlayerInfoMessage({ myPlayerInfo }: ResMyPlayerInfoMessage): void {
    this.mainPlayer.Fill(myPlayerInfo);
    if (GameConfig.current) GameConfig.current.IS_GM = this.mainPlayer.isGM;
    Mgr.sceneObj.CreateObject(this.mainPlayer);
    if (Mgr.login.j_createRole) ChannelUtil.OnGame_Login(true);
    Mgr.login.j_createRole = false;
    ChannelUtil.OnGame_Login();
    BtnGroupUtil.CheckInit();
    this.UpdateMainPlayerPanel();
  }

  RecvResPlayerAddExpMessage({ exp, reason }: ResPlayerAddExpMessage): void {
    const gain = exp - this.mainPlayer.curExp;
    this.mainPlayer.curExp = exp;
    this.shortPanel?.UpdateExp();
    if (reason === fromFight && this.isAutoFight && gain > 0) this._expInMinute += gain;
  }

  RecvResAutoStartStateMessage({ result }: ResAutoStartStateMessage): void {
    if (result) this._StartAutoFight();
    else this._StopAutoFight();
  }

  _StartAutoFight(): void {
    this.isAutoFight = true;
    this._expInMinute = 0;
    if (!this._expTimeNum) this._expTimeNum = TimerUtil.TimeUpdate(this.OnExpTimer, this, minute);
  }

  _StopAutoFight(): void {
    if (this.isAutoFight) TimerUtil.ClearTimeUpdate(this._expTimeNum);
    this._expTimeNum = 0;
    this.isAutoFight = false;
  }

  /** What the last minute has brought. */
  OnExpTimer(): void {
    const gained = this._expInMinute;
    this._expInMinute = 0;
    this.shortPanel?.UpdateExpShow(gained > 10000 ? `${Math.trunc(gained / 10000)}w` : gained ? String(gained) : '');
  }

  TryStartAutoFight(): void {
    if (!Mgr.sceneMap.bChangingState) Mgr.msgMgr.Send(new ReqAutoStartMessage());
  }

  RecvResPlayerAttributesChangeMessage({ attributeChangeList }: ResPlayerAttributesChangeMessage): void {
    const { attributeData } = this.mainPlayer;
    for (const { type, value } of attributeChangeList) attributeData.UpdateAttribute(type, value, AttributeData.Fight);
    Mgr.mainPlayer?.SetMoveSpeed(attributeData.moveSpeed);
    Mgr.mainPlayer?.UpdateHp(attributeData.curHp, attributeData.maxBaseHp);
    this.roleHeadPanel?.UpdateHp();
  }

  RecvBroadcastFightAttriChangeMessage({ playerid, attributeChange }: BroadcastFightAttriChangeMessage): void {
    const player = Mgr.sceneObj.FindObject<ScenePlayer>(playerid.toGID());
    if (!player) return;
    const { type, value } = attributeChange;
    const isMain = player === Mgr.mainPlayer;
    if (type === EnumAttribute.MAX_BASEHP) {
      player.UpdateHp(player.nCurHp, value);
      if (isMain) this.roleHeadPanel?.UpdateHp();
    } else if (type === EnumAttribute.MOVE_SPEED) {
      player.SetMoveSpeed(value);
      // A player that has become faster must not fail the check of its next move.
      if (isMain && value > Mgr.map.preActionSpeed) Mgr.map.preActionSpeed = value;
    }
  }

  RecvBroadcastPlayerAttriChangeMessage({ playerid, basisAttriInfo }: BroadcastPlayerAttriChangeMessage): void {
    const player = Mgr.sceneObj.FindObject<ScenePlayer>(playerid.toGID());
    if (!player) return;
    const { type, value } = basisAttriInfo;
    if (type === EnumBaseAttribute.LEVEL) player.UpdateLevel(value);
    else if (type === EnumBaseAttribute.HP) player.UpdateHp(value);
    if (player !== Mgr.mainPlayer) return;
    this.mainPlayer.attributeData.UpdateAttribute(type, value, AttributeData.Base);
    if (type === EnumBaseAttribute.LEVEL) {
      GameEvent.playerLevelUp.Dispatch();
      BtnGroupUtil.MainPlayerLevelUpHandler();
      ChannelUtil.OnGame_Login();
    } else if (type === EnumBaseAttribute.HP) this.roleHeadPanel?.UpdateHp();
    else if (type === EnumBaseAttribute.NUQI) this.shortPanel?.UpdateNuqi();
  }

  RecvResPlayerCurrencyInfoMessage({ currencyInfo }: ResPlayerCurrencyInfoMessage): void {
    this.mainPlayer.attributeData.UpdateAttribute(currencyInfo.type, currencyInfo.value, AttributeData.Money);
    this.roleHeadPanel?.UpdatePanel();
  }

  RecvResTotalOnlineTimeMessage(message: ResTotalOnlineTimeMessage): void {
    this.TotalOnlineTime = message;
    BtnGroupUtil.CheckInit();
  }

  /** An own blow raises the rage; the server's word on it follows. */
  UpdateNuqiValue(): void {
    const { attributeData } = this.mainPlayer;
    attributeData.UpdateAttribute(
      EnumBaseAttribute.NUQI,
      attributeData.nuqi + AttributeData.Nuqi_One_Value,
      AttributeData.Base,
    );
    this.shortPanel?.UpdateNuqi();
  }

  UpdateMainPlayerPanel(): void {
    this.roleHeadPanel?.UpdatePanel();
    this.shortPanel?.UpdateBaseInfo();
  }

  ShowShortChatState(): void {
    this.shortPanel?.ShowChatState();
  }

  ShowShortBtnState(): void {
    this.shortPanel?.ShowBtnState();
  }

  /** Only the selection so far: blows come with the fight. */
  ClickScenePlayer(player: ScenePlayer): void {
    if (player !== Mgr.mainPlayer) Mgr.map.SelTarget(player);
  }

  /** What the channel is told of the role; the id's digits in the base that the report asks for. */
  RoleSummary(base = 10) {
    const { sid, name, VIP, attributeData } = this.mainPlayer;
    return {
      roleId: sid.toString(base),
      roleName: name,
      roleLevel: attributeData.level,
      vip: VIP,
      gold: attributeData.GetAttribute(-1, AttributeData.Money),
      guildName: '',
    };
  }
}
