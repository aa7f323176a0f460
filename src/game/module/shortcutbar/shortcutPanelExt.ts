import { EnumActionType } from '#engine/animation/animationDefine';
import { MMoveRule } from '#engine/scene/moveRule';
import type { MUIButton } from '#engine/ui/base/button';
import { JXLAYOUT_LB } from '#engine/ui/base/layoutComponent';
import { PanelLayer } from '#engine/ui/base/panelEnums';
import { UIUtil } from '#engine/utils/uiUtil';
import { CellAhead, CustomControl } from '#game/base/input/customControl';
import { Q_character } from '#game/data/bean/characters';
import { GameEvent } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import { ShortcutPanel } from '#game/ui/shortcut';
import { ChannelUtil } from '#game/utils/channelUtil';
import { events } from '#platform/events';
import { winSize } from '#platform/winSize';

/** The skill on each button, by the player's job. */
const skills = [
  (job: number) => 10 * job + 1,
  (job: number) => 10020 + job,
  (job: number) => 10 * job + 4,
  (job: number) => 10 * job + 5,
  (job: number) => 10 * job + 2,
  (job: number) => 10 * job + 3,
  (job: number) => 10040 + job,
];
/** Milliseconds from which the line counts as bad. */
const slow = 200;

/** The lower edge of the main screen. */
export class ShortcutPanelExt extends ShortcutPanel {
  override showLayerType: number = PanelLayer.FIX;
  skillArry: MUIButton[] = [];

  override Init(): void {
    super.Init();
    this.SetSoundName(null);
    this.layoutCom.layoutType = JXLAYOUT_LB;
    // What lies between the buttons is the game's ground.
    this.SetTouchEnabled(false);
    Mgr.player.shortPanel = this;
    const { skillBtn01, skillBtn02, skillBtn03, skillBtn04, skillBtn05, skillBtn06, skillBtn07 } = this;
    this.skillArry = [skillBtn01, skillBtn02, skillBtn03, skillBtn04, skillBtn05, skillBtn06, skillBtn07];
    CustomControl.Init(this);
    this.UpdateExpShow('');
    this.btnJump.OnClick(() => this.JumpSelf());
    this.btnShezhi.OnClick(() => Mgr.tips.Ask('返回登录界面？', () => ChannelUtil.OnGame_Logout()));
    events.on('resize', () => this.Fit(), this);
    GameEvent.playerLevelUp.Add(this.UpdateBaseInfo, this);
  }

  /** The bar goes from edge to edge, and the skills keep to the right one, however wide the window is. */
  Fit(): void {
    const { imgSkillBg, btnShezhi, labPing, progJindutiao } = this;
    const wider = winSize.width - this.initWidth;
    for (const part of [imgSkillBg, btnShezhi, labPing]) part.x = part.initX + wider;
    progJindutiao.SetContentSize(progJindutiao.initWidth + wider, progJindutiao.initHeight);
    const bar = progJindutiao._bar!;
    bar.setContentSize(progJindutiao.width - 2 * bar.x, bar.height);
  }

  override OnShow(): void {
    super.OnShow();
    this.Fit();
    this.UpdateBaseInfo();
  }

  UpdateBaseInfo(): void {
    const { job, attributeData } = Mgr.player.mainPlayer;
    if (!job) return;
    this.labLv.SetString(String(attributeData.level));
    this.UpdateExp();
    this.skillArry.forEach((button, i) =>
      UIUtil.LoadButtonImage(button, `other/zhujiemian/btn/skill/${skills[i](job)}.png`),
    );
  }

  UpdateExp(): void {
    const { curExp, attributeData } = Mgr.player.mainPlayer;
    const full = Number(Q_character.Get(attributeData.level)?.q_exp ?? 0);
    this.progJindutiao.setPercent(full ? Math.trunc((curExp * 100) / full) : 0);
  }

  UpdateExpShow(text: string): void {
    this.labChat.SetString(text && `每分钟经验 ${text}`);
    this.imgChatBg1.visible = text !== '';
    // Where no words are, the map takes the touch.
    Mgr.chat.chatArea = text ? this.imgChatBg1 : null;
  }

  UpdateNuqi(): void {}

  UpdatePing(): void {
    const cost = Mgr.login.heartCostTime ?? 0;
    this.labPing.SetString(`${cost} ms`);
    this.labPing.SetColor(cost > slow ? 0xffb184 : 0xa9dd8d);
  }

  /** One layout so far: the fighting controls are always there. */
  ShowChatState(): void {}
  ShowBtnState(): void {}

  /** Straight ahead, as far as one can land. */
  JumpSelf(): void {
    const player = Mgr.mainPlayer;
    if (!player || player !== Mgr.sceneAction.oCtrlObject || !player.CanSetState(EnumActionType.JUMP)) return;
    const range = MMoveRule.JUMP_MAX_DISTANCE[0] / 50;
    const from = player.GetGridPt();
    const target = CellAhead(from, player.GetCurDirection(), range);
    const line = player.oCtrlAutoPath!._GetFlyPath(from, target, range);
    if (line.length > 1) player.oCtrlAutoPath!.JumpToPt(line[line.length - 1]);
  }
}
