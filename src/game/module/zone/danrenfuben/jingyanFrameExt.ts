import { Filter } from '#engine/filter/filter';
import { Q_exp_zone } from '#game/data/bean/battles';
import { Mgr } from '#game/main/mgr';
import { JingyanFrame } from '#game/ui/zone/danrenfuben';

/** A stage of the experience dungeon. The current one is in colour. */
export class JingyanFrameExt extends JingyanFrame {
  minZoneLv = 0;
  maxZoneLv = 0;

  InitData(zoneid: number, num: number, isLast: boolean): void {
    const waves = Q_exp_zone.GetList().filter(({ q_zone }) => q_zone === zoneid);
    this.minZoneLv = waves[0].q_id;
    this.maxZoneLv = waves.at(-1)!.q_id;
    this.imgFrame.SetImage(`other/danrenfuben/image/jiangyanbg/di${num}.png`);
    this.labCue.FormatHtmlText(`${this.minZoneLv}-${this.maxZoneLv}`);
    this.imgRight.visible = !isLast;
    this.imgOver.visible = false;
    this.OnClick(() => this.NeedShow() && Mgr.zone.SendReqZoneEnterToGameMessage(zoneid));
  }

  NeedShow(): boolean {
    const { jingyanNowWave: wave } = Mgr.zone;
    return wave >= this.minZoneLv && wave <= this.maxZoneLv;
  }

  UpdataState(): void {
    this.imgOver.visible = Mgr.zone.jingyanNowWave > this.maxZoneLv;
    if (this.NeedShow()) Filter.UnGray(this.imgFrame);
    else Filter.GrayScale(this.imgFrame);
  }
}
