import { EffectUtil } from '#game/base/effect/effectUtil';
import type { ScenePlayer } from '#game/base/scene/obj/scenePlayer';
import { AttributeData } from '#game/data/attributeData';
import { EnumAttribute, EnumBaseAttribute, EnumMoney } from '#game/data/attributeIds';
import { EnumEventType, GameEvent, GameEventMgr } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import { BtnGroupUtil } from '#game/ways/btnGroupUtil';
import { ChannelUtil } from '#game/ways/channelUtil';
import { GameConfig } from '../../../gameConfig';
import { MainPlayerData } from './mainPlayerData';
import { ShowPersonalNotice } from './personalNotice';
import type {
  BroadcastFightAttriChangeMessage,
  BroadcastPlayerAttriChangeMessage,
  ResMyPlayerInfoMessage,
  ResPersonalNoticeMessage,
  ResPlayerAddExpMessage,
  ResPlayerAttributesChangeMessage,
  ResPlayerCurrencyInfoMessage,
  ResTotalOnlineTimeMessage,
} from './playerMessages';
import { PlayerServices } from './playerServices';

/** `reason` of experience that comes from monsters. */
const monsterKillReason = 125;

/** The local player's data as the server sends it, and the HP and level of all players in sight. */
export class PlayerModMgr extends PlayerServices {
  TotalOnlineTime: ResTotalOnlineTimeMessage | null = null;

  Reset(): void {
    this.mainPlayer = new MainPlayerData();
  }

  /** The first message after the login: the figure and the screens are created from it. */
  RecvResMyPlayerInfoMessage({ myPlayerInfo }: ResMyPlayerInfoMessage): void {
    this.mainPlayer.CopyRecord(myPlayerInfo);
    if (GameConfig.current) GameConfig.current.IS_GM = this.mainPlayer.isGM;
    Mgr.sceneObj.CreateObject(this.mainPlayer);
    if (Mgr.login.j_createRole) ChannelUtil.OnGame_Login(true);
    Mgr.login.j_createRole = false;
    ChannelUtil.OnGame_Login();
    BtnGroupUtil.CheckInit();
    Mgr.backpack.RecItemInfos(myPlayerInfo.items, myPlayerInfo.cellnum);
    this.UpdatePkMode(myPlayerInfo.pkState);
    this.UpdateMainPlayerPanel();
    // After a reconnection the player may have been revived already.
    if (this.mainPlayer.attributeData.curHp > 0) this.HideRevivalWindows();
    Mgr.equip.InitEquip(myPlayerInfo.playerEquipInfos);
    Mgr.Entered();
  }

  /** Called after each login and reconnection. */
  OnGameEntered(): void {
    this.SendReqRechargeInfoMessage();
  }

  /** A death ends with the next map, also if the server doesn't send a revival. */
  OnMapEntered(): void {
    if (!Mgr.mainPlayer!.IsDeadState() || Mgr.sceneMap.nChangeMapType < 0) return;
    Mgr.mainPlayer!.DoReviveState();
    this.HideRevivalWindows();
  }

  RecvResPersonalNoticeMessage(message: ResPersonalNoticeMessage): void {
    ShowPersonalNotice(message);
  }

  RecvResPlayerAddExpMessage({ exp, reason }: ResPlayerAddExpMessage): void {
    const expGain = exp - this.mainPlayer.curExp;
    this.mainPlayer.curExp = exp;
    this.shortPanel?.UpdateExp();
    if (reason === monsterKillReason && this.isAutoFight && expGain > 0) this._expInMinute += expGain;
  }

  RecvResPlayerAttributesChangeMessage({ attributeChangeList }: ResPlayerAttributesChangeMessage): void {
    const { attributeData } = this.mainPlayer;
    for (const { type, value } of attributeChangeList) attributeData.UpdateAttribute(type, value, AttributeData.Fight);
    this._SetSpeed(attributeData.moveSpeed);
    Mgr.mainPlayer?.UpdateHp(attributeData.curHp, attributeData.maxBaseHp);
    this.UpdateEquipPanelExtAttributeData();
    this.roleHeadPanel?.UpdateHpBar();
  }

  /** Sets the speed. Moves made before the message are still checked against the old speed if that was higher. */
  private _SetSpeed(speed: number): void {
    Mgr.mainPlayer?.SetMoveSpeed(speed);
    Mgr.map.preActionSpeed = Math.max(Mgr.map.preActionSpeed, speed);
  }

  RecvBroadcastFightAttriChangeMessage({ playerid, attributeChange }: BroadcastFightAttriChangeMessage): void {
    const player = Mgr.sceneObj.FindObject<ScenePlayer>(playerid.toGID());
    if (!player) return;
    const { type, value } = attributeChange;
    const isMain = player === Mgr.mainPlayer;
    if (type === EnumAttribute.MAX_BASEHP) {
      player.UpdateHp(player.nCurHp, value);
      Mgr.map.UpdateHp(player);
      if (isMain) this.roleHeadPanel?.UpdateHpBar();
    } else if (type === EnumAttribute.MOVE_SPEED) {
      if (isMain) this._SetSpeed(value);
      else player.SetMoveSpeed(value);
    }
    if (isMain) this.UpdateEquipPanelExtAttributeData();
  }

  RecvBroadcastPlayerAttriChangeMessage({ playerid, basisAttriInfo }: BroadcastPlayerAttriChangeMessage): void {
    const player = Mgr.sceneObj.FindObject<ScenePlayer>(playerid.toGID());
    if (!player) return;
    const { type, value } = basisAttriInfo;
    if (type === EnumBaseAttribute.LEVEL) {
      if (player.nCurLevel < value) EffectUtil.LevelUpEffect(player);
      player.UpdateLevel(value);
    } else if (type === EnumBaseAttribute.HP) player.UpdateHp(value);
    Mgr.map.UpdateHp(player);
    if (player !== Mgr.mainPlayer) return;
    const { level } = this.mainPlayer.attributeData;
    this.mainPlayer.attributeData.UpdateAttribute(type, value, AttributeData.Base);
    if (type === EnumBaseAttribute.LEVEL) {
      Mgr.backpack.OnLevelUp(level);
      Mgr.majorevents.OnActivityStateChanged();
      GameEvent.playerLevelUp.Dispatch();
      Mgr.uiMgr.RefreshWindows();
      BtnGroupUtil.MainPlayerLevelUpHandler();
      ChannelUtil.OnGame_Login();
      // The new level may open some.
      Mgr.dailyactivity.SendReqDailyActivitiesBriefInfoMessage();
    } else if (type === EnumBaseAttribute.HP) this.roleHeadPanel?.UpdateHpBar();
    else if (type === EnumBaseAttribute.NUQI) this.shortPanel?.UpdateNuqi();
    this.UpdateEquipPanelExtAttributeData();
  }

  RecvResPlayerCurrencyInfoMessage({ currencyInfo }: ResPlayerCurrencyInfoMessage): void {
    this.mainPlayer.attributeData.UpdateAttribute(currencyInfo.type, currencyInfo.value, AttributeData.Money);
    GameEventMgr.DispatchEvent(EnumEventType.GAME_GOODS_CHANGED);
    this.roleHeadPanel?.UpdatePanel();
  }

  RecvResTotalOnlineTimeMessage(message: ResTotalOnlineTimeMessage): void {
    this.TotalOnlineTime = message;
    BtnGroupUtil.CheckInit();
  }

  /** Updates the attributes in the role window, if it exists. */
  UpdateEquipPanelExtAttributeData(): void {
    Mgr.uiMgr.GetPanelByType('PlayerPanelExt')?._equipPanel?.UpdateInfo();
  }

  UpdateFightPower(): void {
    this.roleHeadPanel?.UpdateFightPower();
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

  /** Returns the role's data for the publisher's channel. `base` is the number base of the id. */
  RoleSummary(base = 10) {
    const { sid, name, VIP, attributeData, guildId } = this.mainPlayer;
    return {
      roleId: sid.toString(base),
      roleName: name,
      roleLevel: attributeData.level,
      vip: VIP,
      gold: attributeData.GetAttribute(EnumMoney.GOLD, AttributeData.Money),
      guildName: Mgr.guild.guildMap.Get(guildId.toString())?.guildName ?? '',
    };
  }
}
