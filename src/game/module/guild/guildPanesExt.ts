import type { MUILabel } from '#engine/ui/base/label';
import type { MUIPanel } from '#engine/ui/base/panel';
import { Q_guild } from '#game/data/bean/guilds';
import { Q_monster } from '#game/data/bean/monsters';
import { Mgr } from '#game/main/mgr';
import { ShowShares } from '#game/module/monster/damageShares';
import type { ResBossDamageInfosToClientMessage } from '#game/module/monster/monsterMessages';
import { GuildBossAwardPanel, GuildDatiAwardPanel, GuildDatiTaskPane, GuildTaskPane } from '#game/ui/guild';
import { ItemUtil } from '#game/utils/itemUtil';
import { Gifts } from '#game/utils/parts';
import { TextUtil } from '#game/utils/textUtil';
import type { Node } from '#platform/node';
import type { AnswerRankInfo } from './guildRecords';

const thousand = 1000;
const [open, done] = ['24ff13', '908478'];

/** It hangs from the upper edge of its place in the tracker. */
const Pane = <View extends new (...args: any[]) => MUIPanel>(View: View) =>
  class extends View {
    private readonly _place: Node;

    constructor(...[place]: any[]) {
      super();
      this._place = place;
    }

    override Init(): void {
      super.Init();
      this.setPosition(0, this._place.height - this.height);
    }
  };

function CountDown(label: MUILabel, end: number): void {
  if (end > Mgr.login.GetServerTime() / thousand) label.CountTo(end, { format: TextUtil.SecondToHMS2 });
  else label.SetText('00:00:00');
}

function ShowBest(labels: readonly MUILabel[], texts: readonly string[]): void {
  for (const [i, label] of labels.entries()) {
    label.visible = i < texts.length;
    if (label.visible) label.FormatHtmlText(texts[i]);
  }
}

/** In the guild's own ground: the beast, and how long it stays. */
export class GuildTaskPaneExt extends Pane(GuildTaskPane) {
  override Init(): void {
    super.Init();
    this.labFB.SetText('[活动]');
    this.UpdateView();
  }

  UpdateView(): void {
    const { own, zoneInfo, isExistGuildBoss, bossEnd } = Mgr.guild;
    const boss = Q_monster.Get(Q_guild.Get(own?.level ?? 0)?.q_monster_boss ?? 0)?.q_name ?? '';
    const isKilled = !isExistGuildBoss && !!zoneInfo?.killNums;
    const words = TextUtil.AddColor(`${boss}(${isKilled ? 1 : 0}/1)`, isKilled ? done : open);
    this.labKill1.SetHtmlText(`击杀: <u>${words}</u>`);
    this.labCue.FormatHtmlText(zoneInfo?.killNums ?? 0);
    CountDown(this.labTime, bossEnd);
  }
}

/** What the beast leaves, and who strikes it hardest. */
export class GuildBossAwardPanelExt extends Pane(GuildBossAwardPanel) {
  override Init(): void {
    super.Init();
    ShowBest([this.labOne, this.labTwo, this.labThree], []);
    Gifts(this.gridAward, ItemUtil.ParseReward(Q_guild.GetList()[0].q_item_show));
  }

  RefreshRanking(message: ResBossDamageInfosToClientMessage): void {
    ShowShares([this.labOne, this.labTwo, this.labThree], message);
  }
}

const QuizEnd = (): number => {
  const event = Mgr.guild.CheckGuildActivityIsOpen();
  return event ? event.startTime + event.endTime : 0;
};

/** While the guild is asked questions: the rule, and how many have been answered. */
export class GuildDatiTaskPaneExt extends Pane(GuildDatiTaskPane) {
  override Init(): void {
    super.Init();
    this.UpdateView();
  }

  UpdateView(): void {
    this.labTime1.FormatHtmlText(Mgr.guild.answered?.sum ?? 0);
    CountDown(this.labTime, QuizEnd());
  }
}

export class GuildDatiAwardPanelExt extends Pane(GuildDatiAwardPanel) {
  override Init(): void {
    super.Init();
    this.UpdateView();
  }

  UpdateView(): void {
    const texts = (Mgr.guild.answered?.ranks ?? []).map(
      ({ playerName, num }: AnswerRankInfo) => `${playerName} (${num})`,
    );
    ShowBest([this.labOne, this.labTwo, this.labThree], texts);
    CountDown(this.labTime, QuizEnd());
  }
}
