import { MUILabel } from '#engine/ui/base/label';
import { MUIPanel } from '#engine/ui/base/panel';
import type { Widget } from '#engine/ui/base/widget';
import { Q_monster } from '#game/data/bean/monsters';
import { Q_timing } from '#game/data/bean/timedActivities';
import { Mgr } from '#game/main/mgr';
import { EnumZoneActiveType } from '#game/module/majorevents/enumZoneActiveType';
import { AddBackground, headHeight, StretchBackground } from '#game/module/task/trackerBackground';
import { ItemUtil } from '#game/utils/itemUtil';
import { TextUtil } from '#game/utils/textUtil';
import type { Node } from '#platform/node';

const lineHeightPx = 35;
const textLeftPx = 16;
const outlineColor = 0x12171b;
/** Transparent pixels at the bottom of the head's picture. */
const headMarginPx = 2;
const titleColor = 'F2A757';
const textColor = 'DED8C7';
const doneColor = '76FD56';

/** The quest tracker during the siege (守卫京城): the current wave and its monsters. A tap on a monster leads there. */
export class GuardCapitalTaskTrackPanelExt extends MUIPanel {
  private readonly _backdrop = AddBackground(this, 'main-task');
  private readonly _headBackdrop = AddBackground(this, 'main-task-lit');
  private readonly _labels: MUILabel[] = [];
  private readonly labReward: MUILabel;
  private readonly labTimeNext: MUILabel;
  private readonly labTimeTotal: MUILabel;

  constructor(private readonly _area: Node) {
    super();
    this.setContentSize(_area.width, _area.height);
    this.labReward = this._CreateLabel(20);
    this.labTimeNext = this._CreateLabel(20);
    this.labTimeTotal = this._CreateLabel(20);
    this.UpdateView();
  }

  /** The panel has no layout: its constructor creates everything. */
  override LoadPanel(): void {}

  private _CreateLabel(size = 24): MUILabel {
    const label = new MUILabel();
    label.SetFontSize(size);
    label.EnableOutline(outlineColor, 2);
    label.x = textLeftPx;
    this.addChild(label);
    return label;
  }

  UpdateView(): void {
    const { guardcpital } = Mgr;
    const waves = guardcpital.GetMonsterConfigHashMap();
    const round = guardcpital.GetCurrentRound();
    const monsterTexts = [...(waves[round] ?? [])].map(([model, needed]) => this._MonsterText(model, needed));
    const lines = ['[活动] 京城守卫', `当前第${round + 1}/${waves.length}波`];
    for (const [i, text] of [...lines.map((line) => TextUtil.AddColor(line, titleColor)), ...monsterTexts].entries()) {
      this._labels[i] ??= this._CreateLabel();
      this._labels[i].SetHtmlText(text);
      const roadIndex = i - lines.length;
      if (roadIndex < 0) continue;
      this._labels[i].OnClick(() => guardcpital.AutoPath2ActivityRange(roadIndex));
    }
    // An earlier wave may have had more lines.
    for (const [i, label] of this._labels.entries()) label.visible = i < lines.length + monsterTexts.length;
    this._ShowReward();
    this._ShowCountdown(this.labTimeNext, '下一波刷新：', guardcpital.__nextRoundTime);
    const endSeconds = Mgr.majorevents.EndOf(guardcpital.CheckActivityIsOpen());
    this._ShowCountdown(this.labTimeTotal, '活动倒计时：', endSeconds);
    this._ArrangeLines();
  }

  /** Shows the reward for a successful defence. */
  private _ShowReward(): void {
    const row = Q_timing.GetList().find(({ q_type }) => q_type === EnumZoneActiveType.TYPE_GUARDCPITAL);
    const names = ItemUtil.ParseReward(row?.q_item_show).map(({ itemModelId }) => ItemUtil.GetItemName(itemModelId));
    this.labReward.visible = names.length > 0;
    this.labReward.SetHtmlText(TextUtil.AddColor(`守住可得：${names.join(' ')}`, textColor));
  }

  private _MonsterText(model: number, neededCount: number): string {
    const list = Mgr.guardcpital.GetKillTargetList();
    const killedCount = list.reduce((known, one, i) => (i % 2 && list[i - 1] === model ? one : known), 0);
    const name = TextUtil.AddColor(
      `<u>${Q_monster.Get(model)?.q_name ?? ''}</u>`,
      killedCount >= neededCount ? doneColor : textColor,
    );
    return `${TextUtil.AddColor('[击杀:', titleColor)}${name}${TextUtil.AddColor(`](${killedCount}/${neededCount})`, titleColor)}`;
  }

  private _ShowCountdown(label: MUILabel, prefix: string, end: number): void {
    label.visible = end > Mgr.login.GetServerTime() / 1000;
    if (!label.visible) return;
    const FormatCountdown = (seconds: number) => TextUtil.AddColor(prefix + TextUtil.SecondToHMS2(seconds), titleColor);
    label.CountTo(end, { format: FormatCountdown, done: () => Mgr.task._taskTrackPanel?.UpdateView() });
  }

  /** Places the lines, and fits the panel's height to them. */
  private _ArrangeLines(): void {
    const visibleLabels = [...this._labels, this.labReward, this.labTimeNext, this.labTimeTotal].filter(
      ({ visible }) => visible,
    );
    const height = lineHeightPx * visibleLabels.length + 10;
    this.setContentSize(this._area.width, height);
    (this._area as Widget).SetContentSize(this._area.width, height);
    for (const [i, label] of visibleLabels.entries()) label.y = height - lineHeightPx * (i + 1);
    this._headBackdrop.y = height - headHeight;
    StretchBackground(this._backdrop, 0, this._headBackdrop.y + headMarginPx);
  }
}
