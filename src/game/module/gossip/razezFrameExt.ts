import { UIPicture } from '#engine/ui/base/uiPicture';
import { UIRes } from '#engine/ui/base/uiRes';
import type { Q_taijizhidian_type } from '#game/data/bean/timedActivities';
import { Mgr } from '#game/main/mgr';
import { EnumZoneActiveType } from '#game/module/majorevents/enumZoneActiveType';
import { EnumZoneType } from '#game/module/zone/enumZoneType';
import { RazezFrame } from '#game/ui/gossip';
import { BtnGroupUtil } from '#game/ways/btnGroupUtil';
import { functionIds as ids } from '#game/ways/functionIds';
import { OpenFuncUtil } from '#game/ways/openFuncUtil';

/** Daily activities that give the circle experience, by their ids in `Q_taijizhidian_type`. */
export const EnumGrossipTaskType = {
  TYPE_DAY: 1,
  TYPE_GUILD: 2,
  TYPE_EXPZONE: 3,
  TYPE_STORYZONE: 4,
  TYPE_JINJIEZONE: 5,
  TYPE_TEAMZONE: 6,
  TYPE_WORLDBOSS: 7,
  TYPE_HUSONG: 8,
  TYPE_JIANGHU: 9,
} as const;
const types = EnumGrossipTaskType;

const OpenDungeonPage = (page: number) => Mgr.uiMgr.ShowPanelByType('BattlePanelExt').ChangeView(page);

interface DailyActivity {
  icon: string;
  /** Starts the activity or opens its window. Quests have none: the player goes on with them outside the window. */
  Start?: () => unknown;
  /** True if a tap leaves the daily window open. */
  keepsWindowOpen?: boolean;
}

const activities: Readonly<Record<number, DailyActivity>> = {
  [types.TYPE_DAY]: { icon: 'jiangyanfuben' },
  [types.TYPE_GUILD]: { icon: 'banghui' },
  [types.TYPE_EXPZONE]: { icon: 'jiangyanfuben', Start: () => OpenDungeonPage(EnumZoneType.TYPE_JY) },
  [types.TYPE_STORYZONE]: { icon: 'juqinfuben', Start: () => OpenDungeonPage(EnumZoneType.TYPE_JQ) },
  [types.TYPE_JINJIEZONE]: { icon: 'jinjiefuben', Start: () => OpenDungeonPage(EnumZoneType.TYPE_JJ) },
  [types.TYPE_TEAMZONE]: {
    icon: 'duorenfuben',
    Start: () =>
      BtnGroupUtil.unOpenAseert(ids.M_MINIMAP1, ids.MINIMAP1_DUORENFB) && Mgr.crossteam.RequestZoneListData(),
  },
  [types.TYPE_WORLDBOSS]: { icon: 'shijieboss', Start: OpenFuncUtil.OpenWorldBoss },
  [types.TYPE_HUSONG]: { icon: 'husong', Start: () => Mgr.activeMark.JoinEvent(EnumZoneActiveType.TYPE_HUSONG) },
  [types.TYPE_JIANGHU]: { icon: 'wulindahui', Start: () => OpenFuncUtil.OpenJianghuHero(), keepsWindowOpen: true },
};

/** A row of the daily page: an activity, and how often it has been done today. A tap starts it. */
export class RazezFrameExt extends RazezFrame {
  private _data!: Q_taijizhidian_type;
  private readonly _icon = new UIPicture();

  override Init(): void {
    super.Init();
    UIRes.LoadOtherRes('other/xingongnengkaiqi');
    this._icon.setContentSize(this.gridItem.width, this.gridItem.height);
    this.gridItem.addChild(this._icon);
    this.SetTouchEnabled(true);
    this.OnClick(() => this._StartActivity());
  }

  InitData(kind: Q_taijizhidian_type): void {
    // The row may show another activity than before: finished ones move to the end of the list.
    this.SetSubject(kind.q_id);
    this._data = kind;
    this.labExp.FormatHtmlText(kind.q_exp);
    const activity = activities[kind.q_id];
    this._icon.SetUrl(activity ? `other/xingongnengkaiqi/image/tubiao/${activity.icon}.png` : '');
    this.UpdateState();
  }

  UpdateState(): void {
    const { count = 0, countMax = this._data.q_time } = Mgr.gossip.GetGossipTaskInfo(this._data.q_id) ?? {};
    this.labName.FormatHtmlText(this._data.q_name, count, countMax);
    this.imgCue.visible = countMax > 0 && count >= countMax;
    this.imgGo.visible = !this.imgCue.visible && !!activities[this._data.q_id]?.Start;
  }

  private _StartActivity(): void {
    const { Start, keepsWindowOpen = false } = activities[this._data.q_id] ?? {};
    Start?.();
    if (!keepsWindowOpen) Mgr.uiMgr.HidePanelByType('RazezPanelExt');
  }
}
