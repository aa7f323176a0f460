import { EscapeMarkup } from '#engine/common/markup';
import type { MUIButton } from '#engine/ui/base/button';
import type { MUIImage } from '#engine/ui/base/image';
import type { MUILabel } from '#engine/ui/base/label';
import { Q_timing } from '#game/data/bean/timedActivities';
import { Mgr } from '#game/main/mgr';
import { territories } from '#game/module/kingguild/territories';
import { UpcomingSlots } from '#game/module/majorevents/nextSlot';
import { BanghuiZhengbaMain } from '#game/ui/timeactivities/banghueizhengba';
import { ItemUtil } from '#game/utils/itemUtil';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import { ParseUtil } from '#game/utils/parseUtil';
import { ShowFigure, ShowItems } from '#game/utils/parts';
import { TimeUtil } from '#game/utils/timeUtil';

const noHolderText = '虚位以待';
const claimableState = 1;
const claimedState = 2;
const royalWarId = 10;
const cityWarId = 9;
/** Model, scale and offset of the figure between the banners: a larger one would cover the names of guilds. */
const femaleFigure = [31_006, 0.78, [34, 0]] as const;
const maleFigure = [31_008, 0.92, [0, 0]] as const;

/** Dungeons that lead to the cities. The royal city has none. */
const zoneIds = [0, ...territories.map(({ zoneid }) => zoneid)];

/** Page (帮派争霸): the ruler of the royal city, the guilds that hold the four cities, and the way into their wars. */
export class BanghuiZhengbaMainExt extends BanghuiZhengbaMain {
  selectedType = 0;
  private _banners!: readonly MUIButton[];

  override Init(): void {
    super.Init();
    this._banners = [this.btn1, this.btn2, this.btn3, this.btn31];
    for (const [type, banner] of this._banners.entries())
      banner.OnClick(() => {
        this.selectedType = type;
        this.OnTypeSelected();
      });
    this.btnGo.OnClick(() => {
      const zoneid = zoneIds[this.selectedType];
      if (zoneid) Mgr.kingguild.SendReqkingguildEnterClientToGameMessage({ zoneid });
      else Mgr.kingneutral.SendReqkingneutralEnterClientToGameMessage();
    });
    this.imgBox.OnClick(() => Mgr.kingneutral.SendReqGetkingNeutralAwardClientToGameMessage());
    for (const box of [this.imgBox1, this.imgBox2, this.imgBox3])
      box.OnClick(() => Mgr.kingguild.SendReqkingguildGetRewardToGameMessage());
    for (const box of [this.imgBox, this.imgBox1, this.imgBox2, this.imgBox3]) box.ignoresDoubleTaps = true;
    this.imgTips.visible = false;
    const ToggleHelp = () => {
      this.imgTips.visible = !this.imgTips.visible;
    };
    this.lab3.SetTouchEnabled(true);
    for (const part of [this.lab3, this.btnWenhao, this.btnOut]) part.OnClick(ToggleHelp);
  }

  override OnShow(): void {
    super.OnShow();
    MainButtonLight.ShowLight(this.btnGo);
    this.UpdateView();
    // The guild's name tells which rewards are the player's.
    if (Mgr.guild.isInGuild && !Mgr.guild.ownGuild) Mgr.guild.SendReqUpdateGuildInfoMessage();
    Mgr.kingguild.SendReqkingguildClientToGameMessage();
    Mgr.kingneutral.SendReqkingneutralClientToGameMessage();
  }

  override OnHide(): void {
    super.OnHide();
    this.imgTips.visible = false;
    MainButtonLight.HideLight(this.btnGo);
  }

  /** Shows when the selected war is next, and its rewards. */
  OnTypeSelected(): void {
    const banner = this._banners[this.selectedType];
    const { imgChosen } = this;
    const [x, y] = [banner.width - imgChosen.width, banner.height - imgChosen.height];
    imgChosen.setPosition(banner.x + x / 2, banner.y + y / 2);
    const row = Q_timing.Get(this.selectedType ? cityWarId : royalWarId);
    const rewardItems = ParseUtil.ReadItems(row?.q_item_show).map(({ mod, num }) => ItemUtil.ItemIdToItem(mod, num));
    ShowItems(this.gridAward, rewardItems);
    const next = row && UpcomingSlots(row, Mgr.login.GetServerTime()).next().value;
    this.labTime.FormatHtmlText(next ? TimeUtil.GetTimeStrForword(next.slot.startSeconds) : '???');
  }

  override Update(): void {
    this.UpdateView();
  }

  UpdateView(): void {
    this.OnTypeSelected();
    const { stateInfo: royalCity } = Mgr.kingneutral;
    const { stateInfo: cities } = Mgr.kingguild;
    const ownGuildName = Mgr.guild.ownGuild?.guildName ?? '';
    this.labName.SetText(EscapeMarkup(royalCity?.captainname) || noHolderText);
    this.imgModel.removeAllChildren();
    const [body, scale, offset] = royalCity?.captainname && !royalCity.job ? femaleFigure : maleFigure;
    ShowFigure(this.imgModel, body, scale, offset);
    const holders: [MUILabel, string | null | undefined, MUIImage, MUILabel, number | undefined][] = [
      [this.labCue, royalCity?.guildname, this.imgBox, this.labGot, royalCity?.isAward],
      [this.labCue2, cities?.ocname[0], this.imgBox1, this.labGot1, cities?.canget],
      [this.labCue3, cities?.ocname[1], this.imgBox2, this.labGot2, cities?.canget],
      [this.labCue4, cities?.ocname[2], this.imgBox3, this.labGot3, cities?.canget],
    ];
    for (const [label, guild, box, claimedLabel, state] of holders) {
      // The banner has no room for the server's name before the dot.
      label.SetText(EscapeMarkup((guild || noHolderText).split('.').at(-1)));
      box.visible = !!ownGuildName && guild === ownGuildName;
      box.SetTouchEnabled(state === claimableState);
      claimedLabel.visible = box.visible && state !== claimableState;
      claimedLabel.SetText(state === claimedState ? '已领取' : '暂无奖励');
    }
  }
}
