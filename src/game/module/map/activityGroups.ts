import { MUIButton } from '#engine/ui/base/button';
import type { MUIImage } from '#engine/ui/base/image';
import type { MUILabel } from '#engine/ui/base/label';
import { activityButtons, ServerOpeningEnd } from '#game/main/mainButtons';
import { Mgr } from '#game/main/mgr';
import { Mark } from '#game/utils/mark';
import { EnumActivityKey as keys } from '#game/ways/activityKinds';
import { ActivityUtil } from '#game/ways/activityUtil';

/** What the bar needs to know of an activity that the server runs. */
export interface ActivityEntry {
  activityId: number;
  mainPanelKey: number;
  activityIcon: string;
  /** In seconds since 1970; 0 for those that don't end. */
  endTime: number;
  /** 0 once its present has been taken, 1 while it can be. */
  status?: number;
  GetFlagValue?(name: string): string | undefined;
}

/** Those that share an entry. */
export type ActivityGroup = readonly ActivityEntry[];

/** They open the window that all of them share; others come with the answer to what they are. */
const guided: readonly number[] = [keys.M_WU_LIN, keys.M_TE_HUI, keys.M_LEI_JI, keys.M_MRTH, keys.M_XSHK, keys.M_XYZP];
/** Entries that every server has; others bring their own pictures. */
const pictures: Readonly<Record<number, string>> = {
  [keys.M_WU_LIN]: 'wulinqingdian.png',
  [keys.M_TE_HUI]: 'xinfuhaoli.png',
  [keys.M_LEI_JI]: 'mianfeifuli.png',
  [keys.M_MRTH]: 'jinritehui.png',
  [keys.M_XSHK]: 'xianshihuikui.png',
  [keys.M_XYZP]: 'fuyunzhuanpan.png',
  [keys.M_TTFL]: 'tiantianfanli.png',
};
const { M_DOUBLE_RECHARGE: doubleRecharge, M_REAL_DOUBLE_RECHARGE: doubleRebate, M_KAI_FU: openServer } = keys;
/** They have buttons of their own. */
const ButtonOf = (key: number) => activityButtons.flat().find(({ activity }) => activity === key)?.button;

const day = 86_400;
const longestCount = 31 * day;
/** Where the time stands on its button: the name below stays to be read. */
const aboveName = 22;
const units = [
  [day, '天'],
  [3600, '小时'],
  [60, '分'],
  [1, '秒'],
] as const;

/** In the largest unit that fits: there is little room under a button. */
export function TimeLeft(seconds: number): string {
  const [length, unit] = units.find(([least]) => seconds >= least) ?? units[3];
  const rest = `${Math.floor(seconds / length)}${unit}`;
  // Its plate is no wider.
  return rest.length > 3 ? rest : `剩${rest}`;
}

/** Fixed buttons show what is theirs. */
const IsShown = (group: ActivityGroup): boolean =>
  !ActivityUtil.IsFilterActivity(group) && !ButtonOf(group[0].mainPanelKey);

function Open(group: ActivityGroup): void {
  const [first] = group;
  const { mainPanelKey: key } = first;
  const guide = first.GetFlagValue?.('guide')?.split('_').map(Number);
  if (key === doubleRecharge) ActivityUtil.OpenGuidePanel(doubleRebate, 1, true);
  else if (guide || guided.includes(key)) {
    const [main, tab] = guide ?? [key];
    ActivityUtil.OpenGuidePanel(main, tab);
  } else {
    const ids = group.map(({ activityId }) => activityId);
    Mgr.dailyactivity.SendReqDailyActivitiesDetailedInfoMessage(ids);
  }
}

/** Entries that come and go with what the server runs, each with its red dot and the time that is left. */
export class ActivityGroups {
  buttons: MUIButton[] = [];
  /** How many of them have a dot. */
  readonly mark = new Mark(
    () => this._Shown().filter(([{ mainPanelKey: key }]) => ActivityUtil.MarkOf(key).count).length,
  );
  private _groups: readonly ActivityGroup[] = [];
  private readonly _made = new Map<string, MUIButton>();
  private readonly _times = new Map<MUIButton, [strip: MUIImage, time: MUILabel]>();

  constructor(
    private readonly _bar: object,
    private readonly _model: MUIButton,
    private readonly _dot: MUIImage,
    private readonly _strip: MUIImage,
    private readonly _time: MUILabel,
  ) {}

  private _Shown = () => this._groups.filter(IsShown);

  Show(groups: readonly ActivityGroup[]): void {
    this._groups = groups;
    this.mark.Changed();
    this.Refresh();
  }

  /** Some may have given all that they had. */
  Refresh(): void {
    this.buttons = this._Shown().map((group) => this._ButtonOf(group));
    for (const [name, button] of this._made) {
      if (this.buttons.includes(button)) continue;
      this._made.delete(name);
      this._times.delete(button);
      button.destroy();
    }
    for (const [first] of this._groups) {
      const own = first && ButtonOf(first.mainPanelKey);
      const end = first?.mainPanelKey === openServer ? ServerOpeningEnd() : first?.endTime;
      if (own) this._Count((this._bar as Record<string, MUIButton>)[own], end);
    }
  }

  private _ButtonOf(group: ActivityGroup): MUIButton {
    const [{ mainPanelKey, activityIcon, endTime }] = group;
    const name = `${mainPanelKey} ${activityIcon}`;
    const button = this._made.get(name) ?? this._Make(mainPanelKey, activityIcon);
    this._made.set(name, button);
    button.OnClick(() => Open(group));
    this._Count(button, endTime);
    return button;
  }

  private _Make(key: number, activityIcon: string): MUIButton {
    const button = new MUIButton();
    button.ParseJson(this._model.jsonobj!);
    button.Init();
    button.id = `activity${key}`;
    const icon = `other/zhujiemian/huodongicon/${activityIcon || pictures[key]}`;
    button.SetImages([icon, icon, icon], null);
    const dot = this._dot.clone();
    button.addChild(dot, 1);
    ActivityUtil.MarkOf(key).Show(dot);
    this._model.parent!.addChild(button);
    return button;
  }

  /** Nothing is said of what doesn't end, or not for a long time. */
  private _Count(button: MUIButton, endTime: number): void {
    const left = endTime - Mgr.login.GetServerTime() / 1000;
    const isCounted = left >= 0 && left < longestCount;
    if (!isCounted && !this._times.has(button)) return;
    const [strip, time] = this._TimeOf(button);
    strip.visible = time.visible = isCounted;
    if (isCounted) time.CountTo(endTime, { format: TimeLeft });
  }

  private _TimeOf(button: MUIButton): [MUIImage, MUILabel] {
    const known = this._times.get(button);
    if (known) return known;
    const [strip, time] = [this._strip.clone(), this._time.clone()];
    strip.setPosition((button.uiWidth - strip.width) / 2, aboveName);
    time.setPosition((button.uiWidth - time.uiWidth) / 2, aboveName + 2);
    button.addChild(strip, 1);
    button.addChild(time, 2);
    this._times.set(button, [strip, time]);
    return [strip, time];
  }
}
