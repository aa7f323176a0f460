import { MAnimationObject } from '#engine/animation/animationObject';
import type { Widget } from '#engine/ui/base/widget';
import { ShowOnStage } from '#game/base/effect/stageFigure';
import { UIModel } from '#game/base/effect/uiModel';
import { SceneObjUtil } from '#game/base/scene/sceneObjUtil';
import { Q_monster } from '#game/data/bean/monsters';
import type { Q_temple } from '#game/data/bean/zones';
import { Extra } from '#game/data/extras';
import { Mgr } from '#game/main/mgr';
import { WendingFrame } from '#game/ui/zone/danrenfuben';
import { ItemUtil } from '#game/utils/itemUtil';
import { ParseUtil } from '#game/utils/parseUtil';
import { TaskRewardsGridCon } from '../taskRewardsGridCon';

/** Height of the rail's top in `imgModel`. Small figures stand on it; large ones stand behind it. */
const railHeight = 50;

/** Creates the standing figure of a boss with this body. */
function CreateBossFigure(body: string, stage: Widget): UIModel | MAnimationObject {
  const largeFigures = Extra('bossFigures');
  const figure = largeFigures ? new UIModel(largeFigures + Number(body)) : new MAnimationObject();
  stage.addChild(figure);
  if (figure instanceof UIModel) figure.setPosition(stage.width / 2, 0);
  else ShowOnStage(figure, SceneObjUtil.GetMonsterBodyUrl(body), stage, railHeight);
  return figure;
}

/** A floor of the tower, with its boss and rewards. */
export class WendingFrameExt extends WendingFrame {
  private _rawardCon: TaskRewardsGridCon | null = null;
  private _figure: UIModel | MAnimationObject | null = null;
  private _body = '';

  SetInfo({ q_id, q_ability, q_id_boss, q_reward_daily, q_reward_first }: Q_temple): void {
    const { jianghuMaxWave, nowWave } = Mgr.zonejianghu;
    this.labCue.FormatHtmlText(q_id);
    this.labCue1.FormatHtmlText(q_ability);
    const ownPower = Mgr.fightpower.fightPower || Number(Mgr.player.mainPlayer.fightpower);
    this.labCue1.visible = q_ability > ownPower;
    const isCleared = q_id <= jianghuMaxWave;
    this.labJiangli.SetString(isCleared ? '通关奖励' : '首通奖励');
    this._ShowReward(isCleared ? q_reward_daily : q_reward_first);
    this._ShowBoss(ParseUtil.ReadList<number>(q_id_boss)[0]);
    this.imgKill.visible = q_id <= nowWave;
    this.imgBaoshi.SetImage(`other/danrenfuben/image/guanka${q_id <= nowWave + 1 ? 1 : 2}.png`);
  }

  private _ShowReward(text: string | null): void {
    this.gridItem.visible = false;
    if (!this._rawardCon) {
      this._rawardCon = new TaskRewardsGridCon();
      this.gridItem.parent!.addChild(this._rawardCon);
    }
    this._rawardCon.ShowRow(ItemUtil.ParseReward(text).slice(0, 1), this.gridItem);
  }

  /** Shows the floor's boss. The figure is only replaced if the next boss looks different. */
  private _ShowBoss(monsterId: number): void {
    const body = Q_monster.Get(monsterId)?.q_sculpt_resid ?? '';
    if (body === this._body) return;
    this._body = body;
    this._figure?.Dispose();
    this._figure = CreateBossFigure(body, this.imgModel);
  }
}
