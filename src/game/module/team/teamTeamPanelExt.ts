import { EscapeMarkup } from '#engine/common/markup';
import type { MUIButton } from '#engine/ui/base/button';
import type { MUIImage } from '#engine/ui/base/image';
import type { MUILabel } from '#engine/ui/base/label';
import type { Widget } from '#engine/ui/base/widget';
import { UIUtil } from '#engine/utils/uiUtil';
import { Extra } from '#game/data/extras';
import { Mgr } from '#game/main/mgr';
import { type Looks, LooksOf, LooksOfAppearance } from '#game/module/player/heroModel';
import { FigureStand } from '#game/module/player/heroStand';
import { EnumBriefType } from '#game/module/player/playerBriefs';
import type { ResPlayerBriefMessage } from '#game/module/player/playerMessages';
import { TeamTeamPanel } from '#game/ui/team';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import type { TeamMemberInfo } from './teamMessages';

/** Room for the captain's badge before the name. */
const badgeWidthPx = 40;
/** Members at the sides look smaller. */
const sideScale = 0.86;
const gapPx = 10;

interface Stone {
  hero: FigureStand;
  model: MUIImage;
  name: MUILabel;
  level: MUILabel;
  /** Parts that are visible with a member, or without one. */
  taken: readonly Widget[];
  free: readonly Widget[];
  self: Widget;
  member: TeamMemberInfo | undefined;
}

/** The members on three stones, with the captain in the middle. */
export class TeamTeamPanelExt extends TeamTeamPanel {
  /** In the order of the members. */
  private _stones: Stone[] = [];
  /** Looks of the members with their outfits, by id. Without outfits the team's record is enough. */
  private readonly _looks = new Map<string, Looks>();

  override Init(): void {
    super.Init();
    const own = UIUtil.CloneUI(this.imgIconMemberL)!;
    this.imgMemberC.addChild(own);
    own.setPosition(this.imgIconMemberC.x, this.imgIconMemberC.y);
    for (const mark of [this.imgIconC, this.imgIconL, this.imgIconR]) mark.visible = false;
    const { imgModelC, labNameC, imgModelL, labNameL, imgModelR, labNameR } = this;
    this._stones = [
      this._CreateStone(imgModelC, labNameC, [this.labLvC, this.labLvC1], [this.btnJiaC, this.imghuaC], own),
      this._CreateStone(
        imgModelL,
        labNameL,
        [this.labLvL, this.labLvL1],
        [this.btnJiaL, this.imghuaL],
        this.imgIconMemberL,
      ),
      this._CreateStone(
        imgModelR,
        labNameR,
        [this.labLvR, this.labLvR1],
        [this.btnJiaR, this.imghuaR],
        this.imgIconMemberR,
      ),
    ];
    for (const button of [this.btnYaoqing, this.btnJiaL, this.btnJiaR])
      button.OnClick(() => Mgr.uiMgr.ShowPanelByType('TeamYaoqingPanelExt'));
    this.btnQuit.OnClick(() => Mgr.team.SendReqLeaveTeamMessage());
    this.btnJieSan.OnClick(() => Mgr.team.SendReqDismissTeamToGameMessage());
    this.btnKuaisu.OnClick(() => Mgr.uiMgr.ShowPanelByType('TeamHanhuaExt').StandOver(this.btnKuaisu));
  }

  private _CreateStone(
    model: MUIImage,
    name: MUILabel,
    [words, level]: readonly [MUILabel, MUILabel],
    free: readonly [MUIButton, MUIImage],
    self: Widget,
  ): Stone {
    const taken = [model, name, words, level];
    const scale = model === this.imgModelC ? 1 : sideScale;
    const stone: Stone = {
      hero: new FigureStand(model, scale),
      model,
      name,
      level,
      taken,
      free,
      self,
      member: undefined,
    };
    model.OnClick(() => {
      const id = stone.member?.memberId;
      if (id && !id.Equal(Mgr.player.mainPlayer.sid)) Mgr.uiMgr.ShowPanelByType('TeamMemberInfoPanelExt').SetData(id);
    });
    return stone;
  }

  override OnShow(): void {
    super.OnShow();
    MainButtonLight.ShowLight(this.btnYaoqing);
    this.Update();
  }

  override Update(): void {
    const { teamInfo, isLeader } = Mgr.team;
    const { mainPlayer } = Mgr.player;
    if (!teamInfo) return;
    for (const [i, stone] of this._stones.entries()) this._Fill(stone, teamInfo.memberinfo[i]);
    this.btnJieSan.visible = isLeader;
    if (!Extra('outfitPreviews')) return;
    const others = teamInfo.memberinfo.map(({ memberId }) => memberId).filter((id) => !id.Equal(mainPlayer.sid));
    if (others.length) Mgr.player.SendReqPlayerBriefMessage(others, EnumBriefType.TEAM_MAP_INVISITE);
  }

  SetBriefs({ playerBriefs }: ResPlayerBriefMessage): void {
    for (const brief of playerBriefs) this._looks.set(brief.playerid.toString(), LooksOf(brief));
    for (const stone of this._stones) this._ShowFigure(stone);
  }

  private _Fill(stone: Stone, member: TeamMemberInfo | undefined): void {
    stone.member = member;
    for (const part of stone.taken) part.visible = !!member;
    for (const part of stone.free) part.visible = !member;
    stone.self.visible = !!member?.memberId.Equal(Mgr.player.mainPlayer.sid);
    this._ShowFigure(stone);
    if (!member) return;
    stone.name.SetText(EscapeMarkup(member.memberName));
    const { x, uiWidth, _textWidth } = stone.name;
    const start = x + (uiWidth - _textWidth) / 2 - gapPx;
    stone.self.x = start - badgeWidthPx;
    if (stone.model === this.imgModelC) this.imgIconMemberC.x = stone.self.x - (stone.self.visible ? badgeWidthPx : 0);
    stone.level.SetText(member.memberLevel);
  }

  private _ShowFigure({ hero, member, self }: Stone): void {
    if (!member) hero.RemoveFigure();
    else if (self.visible) hero.Show(Mgr.player.mainPlayer);
    else hero.Show(this._looks.get(member.memberId.toString()) ?? LooksOfAppearance(member.appearanceInfo));
  }
}
