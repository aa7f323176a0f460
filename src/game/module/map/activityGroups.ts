import type { MUIButton } from '#engine/ui/base/button';
import type { MUIImage } from '#engine/ui/base/image';
import type { MUILabel } from '#engine/ui/base/label';
import { UIRes } from '#engine/ui/base/uiRes';
import { UIUtil } from '#engine/utils/uiUtil';
import { activityButtons } from '#game/main/mainButtons';
import { Mgr } from '#game/main/mgr';
import { Mark } from '#game/utils/mark';
import { EnumActivityKey as keys } from '#game/ways/activityKinds';
import { ActivityUtil } from '#game/ways/activityUtil';

/** A promotion, as far as the promotion buttons need it. */
export interface ActivityEntry {
  activityId: number;
  mainPanelKey: number;
  activityIcon: string;
  /** In seconds since 1970; 0: the promotion doesn't end. */
  endTime: number;
  /** 1 while its reward can be claimed, 0 afterwards. */
  status?: number;
  GetFlagValue?(name: string): string | undefined;
}

/** Promotions that share a button. */
export type ActivityGroup = readonly ActivityEntry[];

const iconFolder = 'other/zhujiemian/huodongicon/';
/** Icon of promotions without one, or with one that the pictures lack. */
const commonIconFile = 'jingcaihuodong.png';
const { M_DOUBLE_RECHARGE: doubleRechargeKey, M_REAL_DOUBLE_RECHARGE: doubleRebateKey } = keys;
/** True for a promotion whose button has a fixed place in the rows. */
const HasFixedButton = (key: number) => activityButtons.flat().some(({ activity }) => activity === key);

const daySeconds = 86_400;
const maxCountdownSeconds = 31 * daySeconds;
/** Pixels between the countdown and the button's lower edge: the name below it stays readable. */
const countdownBottomPx = 22;
const timeUnits = [
  [daySeconds, '天'],
  [3600, '小时'],
  [60, '分'],
  [1, '秒'],
] as const;

/** Formats a countdown in its largest unit, since there is little room on a button. */
function FormatTimeLeft(seconds: number): string {
  const [length, unit] = timeUnits.find(([minSeconds]) => seconds >= minSeconds) ?? timeUnits[3];
  return `剩余${Math.floor(seconds / length)}${unit}`;
}

/** Promotions with a fixed button don't get another one. */
const NeedsButton = (group: ActivityGroup): boolean =>
  !ActivityUtil.IsFilterActivity(group) && !HasFixedButton(group[0].mainPanelKey);

function OpenPromotion(group: ActivityGroup): void {
  const [first] = group;
  const { mainPanelKey: key } = first;
  const guide = first.GetFlagValue?.('guide')?.split('_').map(Number);
  if (key === doubleRechargeKey) ActivityUtil.OpenGuidePanel(doubleRebateKey, 1, true);
  else if (guide) ActivityUtil.OpenGuidePanel(guide[0], guide[1]);
  else {
    const ids = group.map(({ activityId }) => activityId);
    Mgr.dailyactivity.SendReqDailyActivitiesDetailedInfoMessage(ids);
  }
}

/** Buttons of further promotions that the server runs now, each with a red dot and a countdown. */
export class ActivityGroups {
  buttons: MUIButton[] = [];
  /** Number of buttons with a red dot. */
  readonly mark = new Mark(
    () => this._GroupsWithButton().filter(([{ mainPanelKey: key }]) => ActivityUtil.MarkOf(key).count).length,
  );
  private _groups: readonly ActivityGroup[] = [];
  private readonly _buttonsByName = new Map<string, MUIButton>();
  private readonly _countdowns = new Map<MUIButton, [strip: MUIImage, time: MUILabel]>();

  constructor(
    /** The fixed buttons that have a countdown, too, and when their promotions end. */
    private readonly _fixedCountdowns: readonly (readonly [button: MUIButton, EndTime: () => number])[],
    private readonly _model: MUIButton,
    private readonly _dotTemplate: MUIImage,
    private readonly _stripTemplate: MUIImage,
    private readonly _time: MUILabel,
  ) {}

  private _GroupsWithButton = () => this._groups.filter(NeedsButton);

  Show(groups: readonly ActivityGroup[]): void {
    this._groups = groups;
    this.mark.Changed();
    this.Refresh();
  }

  /** Updates the buttons: a promotion may have nothing left to give. */
  Refresh(): void {
    this.buttons = this._GroupsWithButton().map((group) => this._ButtonOf(group));
    for (const [name, button] of this._buttonsByName) {
      if (this.buttons.includes(button)) continue;
      this._buttonsByName.delete(name);
      this._countdowns.delete(button);
      button.destroy();
    }
    for (const [button, EndTime] of this._fixedCountdowns) this._ShowCountdown(button, EndTime());
  }

  private _ButtonOf(group: ActivityGroup): MUIButton {
    const [{ mainPanelKey, activityIcon, endTime }] = group;
    const name = `${mainPanelKey} ${activityIcon}`;
    const button = this._buttonsByName.get(name) ?? this._CreateButton(mainPanelKey, activityIcon);
    this._buttonsByName.set(name, button);
    button.OnClick(() => OpenPromotion(group));
    this._ShowCountdown(button, endTime);
    return button;
  }

  private _CreateButton(key: number, activityIcon: string): MUIButton {
    const button = UIUtil.CloneUI(this._model)!;
    button.id = `activity${key}`;
    const ShowIcon = (url: string) => button.SetImages([url, url, url], null);
    ShowIcon(iconFolder + commonIconFile);
    const icon = activityIcon && iconFolder + activityIcon;
    if (icon) UIRes.ApplyWhenLoaded(icon, button, () => ShowIcon(icon));
    const dot = this._dotTemplate.clone();
    button.addChild(dot, 1);
    ActivityUtil.MarkOf(key).ShowOnDot(dot);
    this._model.parent!.addChild(button);
    return button;
  }

  /** Shows the countdown, unless the promotion has no end or a very late one. */
  private _ShowCountdown(button: MUIButton, endTime: number): void {
    const left = endTime - Mgr.login.GetServerTime() / 1000;
    const isCountdownShown = left >= 0 && left < maxCountdownSeconds;
    if (!isCountdownShown && !this._countdowns.has(button)) return;
    const [strip, time] = this._CountdownOf(button);
    strip.visible = time.visible = isCountdownShown;
    if (isCountdownShown) time.CountTo(endTime, { format: FormatTimeLeft });
  }

  private _CountdownOf(button: MUIButton): [MUIImage, MUILabel] {
    const countdown = this._countdowns.get(button);
    if (countdown) return countdown;
    const [strip, time] = [this._stripTemplate.clone(), this._time.clone()];
    strip.setPosition((button.uiWidth - strip.width) / 2, countdownBottomPx);
    time.setPosition((button.uiWidth - time.uiWidth) / 2, countdownBottomPx + 2);
    button.addChild(strip, 1);
    button.addChild(time, 2);
    this._countdowns.set(button, [strip, time]);
    return [strip, time];
  }
}
