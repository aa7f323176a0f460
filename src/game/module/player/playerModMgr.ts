import type { MUIPanel } from '#engine/ui/base/panel';
import { PanelLayer } from '#engine/ui/base/panelEnums';
import { TimerUtil } from '#engine/utils/timerUtil';
import { EffectUtil } from '#game/base/effect/effectUtil';
import type { SceneBaseObject } from '#game/base/scene/obj/sceneBaseObject';
import type { ScenePlayer } from '#game/base/scene/obj/scenePlayer';
import { Tell } from '#game/base/scene/tell';
import { AttributeData } from '#game/data/attributeData';
import { EnumAttribute, EnumBaseAttribute, EnumMoney } from '#game/data/attributeIds';
import { GameEvent } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import { BtnGroupUtil } from '#game/utils/btnGroupUtil';
import { ChannelUtil } from '#game/utils/channelUtil';
import { FeatureUtil } from '#game/utils/featureUtil';
import { GameConfig } from '../../../gameConfig';
import { MainPlayerData } from './mainPlayerData';
import {
  type BroadcastFightAttriChangeMessage,
  type BroadcastPlayerAttriChangeMessage,
  ReqAutoStartMessage,
  ReqLocalReviveMessage,
  ReqReviveMessage,
  type ResAutoStartStateMessage,
  type ResChangePKStateMessage,
  type ResMyPlayerInfoMessage,
  type ResPlayerAddExpMessage,
  type ResPlayerAttributesChangeMessage,
  type ResPlayerCurrencyInfoMessage,
  type ResPlayerDieMessage,
  type ResPlayerStateChangeMessage,
  type ResReviveSuccessMessage,
  type ResTotalOnlineTimeMessage,
} from './playerMessages';

const fromFight = 125;
const minute = 60;
const afterPayment = 1000;
const byHand = 1;

/** The panel in the upper left corner, with the target's beside it. */
export interface RoleHead {
  UpdatePanel(): void;
  UpdateHead(): void;
  UpdateFightPower(): void;
  UpdateHpBar(): void;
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
    Tell(Mgr.backpack, 'RecItemInfos', myPlayerInfo.items, myPlayerInfo.cellnum);
    this.UpdatePkMode(myPlayerInfo.pkState);
    this.UpdateMainPlayerPanel();
    Tell(Mgr.equip, 'InitEquip', myPlayerInfo.playerEquipInfos);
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
    Mgr.mainPlayer?.ClearActiveState();
    this.isAutoFight = true;
    this._expInMinute = 0;
    if (!this._expTimeNum) this._expTimeNum = TimerUtil.TimeUpdate(this.OnExpTimer, this, minute);
    Tell(this.shortPanel, 'UpdateAutoFightState');
  }

  _StopAutoFight(): void {
    if (this.isAutoFight) TimerUtil.ClearTimeUpdate(this._expTimeNum);
    this._expTimeNum = 0;
    this.isAutoFight = false;
    this.shortPanel?.UpdateExpShow('');
    Tell(this.shortPanel, 'UpdateAutoFightState');
  }

  /** What the last minute has brought. */
  OnExpTimer(): void {
    const gained = this._expInMinute;
    this._expInMinute = 0;
    this.shortPanel?.UpdateExpShow(gained > 10000 ? `${Math.trunc(gained / 10000)}w` : gained ? String(gained) : '');
  }

  // Fighting, death and revival

  RecvResPlayerStateChangeMessage({ state }: ResPlayerStateChangeMessage): void {
    if (Mgr.mainPlayer) Mgr.mainPlayer.isInFightState = state === 0;
  }

  RecvResChangePKStateMessage({ personId, pkState }: ResChangePKStateMessage): void {
    if (personId.Equal(this.mainPlayer.sid)) this.UpdatePkMode(pkState);
  }

  UpdatePkMode(mode: number): void {
    if (Mgr.mainPlayer) Mgr.mainPlayer.curPkMode = mode;
    Tell(this.roleHeadPanel, 'ChangeModelText', mode);
  }

  RecvResPlayerDieMessage(message: ResPlayerDieMessage): void {
    const player = Mgr.sceneObj.FindObject<ScenePlayer>(message.personId.toGID());
    if (!player) return;
    if (player === Mgr.mainPlayer) {
      if (message.autoRevive === 1)
        Tell(FeatureUtil.Show('HuSongAliveTimeExt', PanelLayer.POP), 'SetTime', message.autoTime);
      if (message.panel) Tell(FeatureUtil.Show('FuhuoPanelExt', PanelLayer.POP), 'SetData', message);
    }
    player.DoDeadState();
    Mgr.map.CheckTargetOnRemove(player);
  }

  RecvResReviveSuccessMessage({ personId }: ResReviveSuccessMessage): void {
    Mgr.sceneObj.FindObject<ScenePlayer>(personId.toGID())?.DoReviveState();
  }

  /** At the map's place for it. */
  SendReqReviveMessage(): void {
    Mgr.msgMgr.Send(new ReqReviveMessage());
  }

  /** Where he lies, for a price. */
  SendReqLocalReviveMessage(): void {
    Mgr.msgMgr.Send(Object.assign(new ReqLocalReviveMessage(), { type: byHand }));
  }

  TryStartAutoFight(): void {
    if (!Mgr.sceneMap.bChangingState) Mgr.msgMgr.Send(new ReqAutoStartMessage());
  }

  RecvResPlayerAttributesChangeMessage({ attributeChangeList }: ResPlayerAttributesChangeMessage): void {
    const { attributeData } = this.mainPlayer;
    for (const { type, value } of attributeChangeList) attributeData.UpdateAttribute(type, value, AttributeData.Fight);
    Mgr.mainPlayer?.SetMoveSpeed(attributeData.moveSpeed);
    Mgr.mainPlayer?.UpdateHp(attributeData.curHp, attributeData.maxBaseHp);
    this.UpdateEquipPanelExtAttributeData();
    this.roleHeadPanel?.UpdateHpBar();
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
      player.SetMoveSpeed(value);
      // A player that has become faster must not fail the check of its next move.
      if (isMain && value > Mgr.map.preActionSpeed) Mgr.map.preActionSpeed = value;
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
    this.mainPlayer.attributeData.UpdateAttribute(type, value, AttributeData.Base);
    if (type === EnumBaseAttribute.LEVEL) {
      GameEvent.playerLevelUp.Dispatch();
      BtnGroupUtil.MainPlayerLevelUpHandler();
      ChannelUtil.OnGame_Login();
    } else if (type === EnumBaseAttribute.HP) this.roleHeadPanel?.UpdateHpBar();
    else if (type === EnumBaseAttribute.NUQI) this.shortPanel?.UpdateNuqi();
    this.UpdateEquipPanelExtAttributeData();
  }

  RecvResPlayerCurrencyInfoMessage({ currencyInfo }: ResPlayerCurrencyInfoMessage): void {
    this.mainPlayer.attributeData.UpdateAttribute(currencyInfo.type, currencyInfo.value, AttributeData.Money);
    this.roleHeadPanel?.UpdatePanel();
    // What can be afforded now shows a moment later.
    TimerUtil.SetTimeout(this, () => Tell(this.shortPanel, 'CurrencyChange'), afterPayment);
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

  /** In the window of the player's role, if it has ever been open. */
  UpdateEquipPanelExtAttributeData(): void {
    const role = Mgr.uiMgr.GetPanelByType<MUIPanel & { _equipPanel?: object }>('PlayerPanelExt');
    Tell(role?._equipPanel, 'UpdateInfo');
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
      gold: attributeData.GetAttribute(EnumMoney.GOLD, AttributeData.Money),
      guildName: '',
    };
  }
}
