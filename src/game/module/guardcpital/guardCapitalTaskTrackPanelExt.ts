import { MUILabel } from '#engine/ui/base/label';
import { MUIPanel } from '#engine/ui/base/panel';
import type { Widget } from '#engine/ui/base/widget';
import { Q_monster } from '#game/data/bean/monsters';
import { Q_timing } from '#game/data/bean/timedActivities';
import { Mgr } from '#game/main/mgr';
import { EnumZoneActiveType } from '#game/module/majorevents/enumZoneActiveType';
import { AddWash, Cover, headHeight } from '#game/module/task/trackWash';
import { ItemUtil } from '#game/utils/itemUtil';
import { TextUtil } from '#game/utils/textUtil';
import type { Node } from '#platform/node';

const [lineHeight, left, edge] = [35, 16, 0x12171b];
/** So much is empty below the head's picture. */
const rim = 2;
const [gold, pale, green] = ['F2A757', 'DED8C7', '76FD56'];

/** The defence of the town in the tracker: which wave it is, and who of it is left. A tap on a line goes there. */
export class GuardCapitalTaskTrackPanelExt extends MUIPanel {
  private readonly _ground = AddWash(this, 'main-task');
  private readonly _head = AddWash(this, 'main-task-lit');
  private readonly _labels: MUILabel[] = [];
  private readonly labSpoils: MUILabel;
  private readonly labTimeNext: MUILabel;
  private readonly labTimeTotal: MUILabel;

  constructor(private readonly _area: Node) {
    super();
    this.setContentSize(_area.width, _area.height);
    this.labSpoils = this._Label(20);
    this.labTimeNext = this._Label(20);
    this.labTimeTotal = this._Label(20);
    this.UpdateView();
  }

  /** Built here, without a layout. */
  override LoadPanel(): void {}

  private _Label(size = 24): MUILabel {
    const label = new MUILabel();
    label.SetFontSize(size);
    label.EnableOutline(edge, 2);
    label.x = left;
    this.addChild(label);
    return label;
  }

  UpdateView(): void {
    const { guardcpital } = Mgr;
    const waves = guardcpital.GetMonsterConfigHashMap();
    const round = guardcpital.GetCurrentRound();
    const foes = [...(waves[round] ?? [])].map(([model, needed]) => this._Foe(model, needed));
    const lines = ['[活动] 京城守卫', `当前第${round + 1}/${waves.length}波`];
    for (const [i, words] of [...lines.map((line) => TextUtil.AddColor(line, gold)), ...foes].entries()) {
      this._labels[i] ??= this._Label();
      this._labels[i].SetHtmlText(words);
      const road = i - lines.length;
      if (road < 0) continue;
      this._labels[i].OnClick(() => {
        Mgr.task.LeaveCaptain();
        guardcpital.AutoPath2ActivityRange(road);
      });
    }
    // The last wave may have had more.
    for (const [i, label] of this._labels.entries()) label.visible = i < lines.length + foes.length;
    this._ShowSpoils();
    this._Count(this.labTimeNext, '下一波刷新：', guardcpital.__nextRoundTime);
    const event = guardcpital.CheckActivityIsOpen();
    this._Count(this.labTimeTotal, '活动倒计时：', event ? event.startTime + event.endTime : 0);
    this._Arrange();
  }

  /** What it is all for. */
  private _ShowSpoils(): void {
    const row = Q_timing.GetList().find(({ q_type }) => q_type === EnumZoneActiveType.TYPE_GUARDCPITAL);
    const names = ItemUtil.ParseReward(row?.q_item_show).map(({ itemModelId }) => ItemUtil.GetItemName(itemModelId));
    this.labSpoils.visible = names.length > 0;
    this.labSpoils.SetHtmlText(TextUtil.AddColor(`守住可得：${names.join(' ')}`, pale));
  }

  private _Foe(model: number, needed: number): string {
    const list = Mgr.guardcpital.GetKillTargetList();
    const killed = list.reduce((known, one, i) => (i % 2 && list[i - 1] === model ? one : known), 0);
    const name = TextUtil.AddColor(`<u>${Q_monster.Get(model)?.q_name}</u>`, killed >= needed ? green : pale);
    return `${TextUtil.AddColor('[击杀:', gold)}${name}${TextUtil.AddColor(`](${killed}/${needed})`, gold)}`;
  }

  private _Count(label: MUILabel, words: string, end: number): void {
    label.visible = end > Mgr.login.GetServerTime() / 1000;
    if (!label.visible) return;
    const Format = (seconds: number) => TextUtil.AddColor(words + TextUtil.SecondToHMS2(seconds), gold);
    label.CountTo(end, { format: Format, done: () => Mgr.task._taskTrackPanel?.UpdateView() });
  }

  /** The area grows downward with its lines. */
  private _Arrange(): void {
    const shown = [...this._labels, this.labSpoils, this.labTimeNext, this.labTimeTotal].filter(
      ({ visible }) => visible,
    );
    const height = lineHeight * shown.length + 10;
    this.setContentSize(this._area.width, height);
    (this._area as Widget).SetContentSize(this._area.width, height);
    for (const [i, label] of shown.entries()) label.y = height - lineHeight * (i + 1);
    this._head.y = height - headHeight;
    Cover(this._ground, 0, this._head.y + rim);
  }
}
