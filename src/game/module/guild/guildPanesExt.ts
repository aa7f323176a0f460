import { EscapeMarkup } from '#engine/common/markup';
import type { MUILabel } from '#engine/ui/base/label';
import type { MUIPanel } from '#engine/ui/base/panel';
import { Q_guild } from '#game/data/bean/guilds';
import { Q_monster } from '#game/data/bean/monsters';
import { Mgr } from '#game/main/mgr';
import { ShowDamageShares } from '#game/module/monster/damageShares';
import type { ResBossDamageInfosToClientMessage } from '#game/module/monster/monsterMessages';
import { GuildBossAwardPanel, GuildDatiAwardPanel, GuildDatiTaskPane, GuildTaskPane } from '#game/ui/guild';
import { ItemUtil } from '#game/utils/itemUtil';
import { ShowItems } from '#game/utils/parts';
import { TextUtil } from '#game/utils/textUtil';
import type { Node } from '#platform/node';
import type { AnswerRankInfo } from './guildRecords';

const msPerSecond = 1000;
const openColor = '24ff13';
const doneColor = '908478';

/** Base class of the panes in the quest tracker: places a pane at the upper edge of its area. */
const TrackerPane = <View extends new (...args: any[]) => MUIPanel>(View: View) =>
  class extends View {
    private readonly _area: Node;

    constructor(...[area]: any[]) {
      super();
      this._area = area;
    }

    override Init(): void {
      super.Init();
      this.setPosition(0, this._area.height - this.height);
    }
  };

function ShowCountdown(label: MUILabel, end: number): void {
  if (end > Mgr.login.GetServerTime() / msPerSecond) label.CountTo(end, { format: TextUtil.SecondToHMS2 });
  else label.SetText('00:00:00');
}

function ShowRanking(labels: readonly MUILabel[], texts: readonly string[]): void {
  for (const [i, label] of labels.entries()) {
    label.visible = i < texts.length;
    if (label.visible) label.FormatHtmlText(texts[i]);
  }
}

/** The tracker on the guild's map: the boss, and the time until it leaves. */
export class GuildTaskPaneExt extends TrackerPane(GuildTaskPane) {
  override Init(): void {
    super.Init();
    this.labFB.SetText('[活动]');
    this.UpdateView();
  }

  UpdateView(): void {
    const { ownGuild, zoneInfo, zoneInfoAtDeath, isExistGuildBoss, bossEndSeconds } = Mgr.guild;
    const bossName = Q_monster.Get(Q_guild.Get(ownGuild?.level ?? 0)?.q_monster_boss ?? 0)?.q_name ?? '帮派首领';
    const isKilled = !!zoneInfo && (isExistGuildBoss ? zoneInfo === zoneInfoAtDeath : zoneInfo.killNums > 0);
    const bossText = TextUtil.AddColor(`${bossName}(${isKilled ? 1 : 0}/1)`, isKilled ? doneColor : openColor);
    this.labKill1.SetHtmlText(`击杀: <u>${bossText}</u>`);
    this.labCue.FormatHtmlText(zoneInfo?.killNums ?? 0);
    ShowCountdown(this.labTime, bossEndSeconds);
  }

  /** Called when a monster on this map has died: the boss is the only one. */
  UpdateLabel(): void {
    Mgr.guild.zoneInfoAtDeath = Mgr.guild.zoneInfo;
    this.UpdateView();
  }
}

/** Rewards of the guild's boss, and the players who did the most damage. */
export class GuildBossAwardPanelExt extends TrackerPane(GuildBossAwardPanel) {
  override Init(): void {
    super.Init();
    ShowRanking([this.labOne, this.labTwo, this.labThree], []);
    ShowItems(this.gridAward, ItemUtil.ParseReward(Q_guild.GetList()[0]?.q_item_show));
  }

  RefreshRanking(message: ResBossDamageInfosToClientMessage): void {
    ShowDamageShares([this.labOne, this.labTwo, this.labThree], message);
  }
}

const QuizEndSeconds = (): number => Mgr.majorevents.EndOf(Mgr.guild.CheckGuildActivityIsOpen());

/** The tracker during the guild quiz: its rule, and the number of correct answers. */
export class GuildDatiTaskPaneExt extends TrackerPane(GuildDatiTaskPane) {
  override Init(): void {
    super.Init();
    this.UpdateView();
  }

  UpdateView(): void {
    this.labTime1.FormatHtmlText(Mgr.guild.quizRanking?.sum ?? 0);
    ShowCountdown(this.labTime, QuizEndSeconds());
  }
}

/** The members with the most correct answers in the guild quiz. */
export class GuildDatiAwardPanelExt extends TrackerPane(GuildDatiAwardPanel) {
  override Init(): void {
    super.Init();
    this.UpdateView();
  }

  UpdateView(): void {
    const texts = (Mgr.guild.quizRanking?.ranks ?? []).map(
      ({ playerName, num }: AnswerRankInfo) => `${EscapeMarkup(playerName)} (${num})`,
    );
    ShowRanking([this.labOne, this.labTwo, this.labThree], texts);
    ShowCountdown(this.labTime, QuizEndSeconds());
  }
}
