import { MUIButton } from '#engine/ui/base/button';
import type { MUIImage } from '#engine/ui/base/image';
import type { MUILabel } from '#engine/ui/base/label';
import { activityButtons } from '#game/main/mainButtons';
import { Mgr } from '#game/main/mgr';
import { ActivityUtil } from '#game/ways/activityUtil';
import { FeatureUtil } from '#game/ways/featureUtil';

/** What the bar needs to know of an activity that the server runs. */
export interface ActivityEntry {
  activityId: number;
  mainPanelKey: number;
  activityIcon: string;
  /** In seconds since 1970; 0 for those that don't end. */
  endTime: number;
  resFlag?: { GetFlagValue(name: string): string | null | undefined } | null;
}

/** Those that share an entry. */
export type ActivityGroup = readonly ActivityEntry[];

/** They open the window that all of them share; others come with the answer to what they are. */
const guided: readonly number[] = [5, 6, 13, 14, 15, 17];
const doubleRecharge = 1000;
const realDoubleRecharge = 19;
const firstCharge = 2;
const hidden: readonly number[] = [18, realDoubleRecharge];
/** They have buttons of their own. */
const ButtonOf = (key: number) => activityButtons.flat().find(({ activity }) => activity === key)?.button;

const day = 86_400;
const longestCount = 31 * day;
const units = [
  [day, '天'],
  [3600, '小时'],
  [60, '分'],
  [1, '秒'],
] as const;

/** In the largest unit that fits: there is little room under a button. */
export function TimeLeft(seconds: number): string {
  const [length, unit] = units.find(([least]) => seconds >= least) ?? units[3];
  return `剩${Math.floor(seconds / length)}${unit}`;
}

function IsShown([first]: ActivityGroup): boolean {
  if (!first || hidden.includes(first.mainPanelKey) || ButtonOf(first.mainPanelKey)) return false;
  const isLater = first.mainPanelKey === doubleRecharge;
  return !isLater || !!FeatureUtil.Call(Mgr.dailyactivity, 'IsActivityFinishedStatus', firstCharge);
}

function Open(group: ActivityGroup): void {
  const [{ mainPanelKey: key, resFlag }] = group;
  const guide = resFlag?.GetFlagValue('guide')?.split('_').map(Number);
  if (key === doubleRecharge) ActivityUtil.OpenGuidePanel(realDoubleRecharge, 1, true);
  else if (guide || guided.includes(key)) {
    const [main, tab] = guide ?? [key];
    ActivityUtil.OpenGuidePanel(main, tab);
  } else {
    const ids = group.map(({ activityId }) => activityId);
    FeatureUtil.Call(Mgr.dailyactivity, 'SendReqDailyActivitiesDetailedInfoMessage', ids);
  }
}

/** Entries that come and go with what the server runs, each with the time that is left. */
export class ActivityGroups {
  buttons: MUIButton[] = [];
  private readonly _times = new Map<MUIButton, [strip: MUIImage, time: MUILabel]>();

  constructor(
    private readonly _bar: object,
    private readonly _model: MUIButton,
    private readonly _strip: MUIImage,
    private readonly _time: MUILabel,
  ) {}

  Show(groups: readonly ActivityGroup[]): void {
    for (const button of this.buttons) {
      this._times.delete(button);
      button.destroy();
    }
    this.buttons = groups.filter(IsShown).map((group) => this._Make(group));
    for (const [first] of groups) {
      const own = first && ButtonOf(first.mainPanelKey);
      if (own) this._Count((this._bar as Record<string, MUIButton>)[own], first.endTime);
    }
  }

  private _Make(group: ActivityGroup): MUIButton {
    const button = new MUIButton();
    button.ParseJson(this._model.jsonobj!);
    button.Init();
    const icon = `other/zhujiemian/huodongicon/${group[0].activityIcon}`;
    button.SetImages([icon, icon, icon], null);
    button.OnClick(() => Open(group));
    this._model.parent!.addChild(button);
    this._Count(button, group[0].endTime);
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
    strip.setPosition((button.uiWidth - strip.width) / 2, 0);
    time.setPosition((button.uiWidth - time.uiWidth) / 2, 2);
    button.addChild(strip, 1);
    button.addChild(time, 2);
    this._times.set(button, [strip, time]);
    return [strip, time];
  }
}
