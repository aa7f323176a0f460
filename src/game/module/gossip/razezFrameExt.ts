import { UIPicture } from '#engine/ui/base/uiPicture';
import { UIRes } from '#engine/ui/base/uiRes';
import { Q_mission_base } from '#game/data/bean/tasks';
import type { Q_taijizhidian_type } from '#game/data/bean/timedActivities';
import { Mgr } from '#game/main/mgr';
import { EnumZoneActiveType } from '#game/module/majorevents/enumZoneActiveType';
import { EnumTaskType } from '#game/module/task/taskTypes';
import { EnumZoneType } from '#game/module/zone/enumZoneType';
import { RazezFrame } from '#game/ui/gossip';
import { BtnGroupUtil } from '#game/ways/btnGroupUtil';
import { functionIds as ids } from '#game/ways/functionIds';
import { OpenFuncUtil } from '#game/ways/openFuncUtil';

/** What feeds the circle, by the numbers of its table. */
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

/** The one that he holds; a guild gives them only to its own. */
function FollowErrand(type: number): void {
  const errand = Mgr.task
    .GetAllTaskInfo()
    .find(({ taskModelId }) => Q_mission_base.Get(taskModelId)?.q_mission_mainType === type);
  if (errand) Mgr.task.AutoTask(errand.taskModelId);
  else if (type === EnumTaskType.TYPE_GUILD && !Mgr.guild.isInGuild) OpenFuncUtil.OpenGuild();
  else Mgr.tips.ShowNotice('今日的差事已经做完，明日再来');
}

const OpenHall = (page: number) => Mgr.uiMgr.ShowPanelByType('BattlePanelExt').ChangeView(page);

interface Errand {
  icon: string;
  /** Where it is done; the window closes. */
  Go: () => unknown;
  stays?: boolean;
}

const errands: Readonly<Record<number, Errand>> = {
  [types.TYPE_DAY]: { icon: 'jiangyanfuben', Go: () => FollowErrand(EnumTaskType.TYPE_DAY) },
  [types.TYPE_GUILD]: { icon: 'banghui', Go: () => FollowErrand(EnumTaskType.TYPE_GUILD) },
  [types.TYPE_EXPZONE]: { icon: 'jiangyanfuben', Go: () => OpenHall(EnumZoneType.TYPE_JY) },
  [types.TYPE_STORYZONE]: { icon: 'juqinfuben', Go: () => OpenHall(EnumZoneType.TYPE_JQ) },
  [types.TYPE_JINJIEZONE]: { icon: 'jinjiefuben', Go: () => OpenHall(EnumZoneType.TYPE_JJ) },
  [types.TYPE_TEAMZONE]: {
    icon: 'duorenfuben',
    Go: () => BtnGroupUtil.unOpenAseert(ids.M_MINIMAP1, ids.MINIMAP1_DUORENFB) && Mgr.crossteam.RequestZoneListData(),
  },
  [types.TYPE_WORLDBOSS]: { icon: 'shijieboss', Go: OpenFuncUtil.OpenWorldBoss },
  [types.TYPE_HUSONG]: { icon: 'husong', Go: () => Mgr.activeMark.Join(EnumZoneActiveType.TYPE_HUSONG) },
  [types.TYPE_JIANGHU]: { icon: 'wulindahui', Go: () => OpenFuncUtil.OpenJianghuHero(), stays: true },
};

/** One kind of work, how much of it is left today, and the way to it. */
export class RazezFrameExt extends RazezFrame {
  private _data!: Q_taijizhidian_type;
  private readonly _icon = new UIPicture();

  override Init(): void {
    super.Init();
    UIRes.LoadOtherRes('other/xingongnengkaiqi');
    this._icon.setContentSize(this.gridItem.width, this.gridItem.height);
    this.gridItem.addChild(this._icon);
    this.SetTouchEnabled(true);
    this.OnClick(() => this._Go());
  }

  InitData(kind: Q_taijizhidian_type): void {
    // What has been done today goes to the end, and the others move up.
    this.SetSubject(kind.q_id);
    this._data = kind;
    this.labExp.FormatHtmlText(kind.q_exp);
    this._icon.SetUrl(`other/xingongnengkaiqi/image/tubiao/${errands[kind.q_id]?.icon}.png`);
    this.UpdateState();
  }

  UpdateState(): void {
    const { count = 0, countMax = 0 } = Mgr.gossip.GetGossipTaskInfo(this._data.q_id) ?? {};
    this.labName.FormatHtmlText(this._data.q_name, count, countMax);
    this.imgCue.visible = countMax > 0 && count >= countMax;
    this.imgGo.visible = !this.imgCue.visible;
  }

  private _Go(): void {
    const { Go, stays = false } = errands[this._data.q_id] ?? {};
    Go?.();
    if (!stays) Mgr.uiMgr.HidePanelByType('RazezPanelExt');
  }
}
