import { Mgr } from '#game/main/mgr';
import { EnumZoneActiveType } from '#game/module/majorevents/enumZoneActiveType';
import { HuashanTaskPane } from '#game/ui/timeactivities';
import { TextUtil } from '#game/utils/textUtil';
import type { Node } from '#platform/node';

const summit = 7;

/** In place of the tasks, on the mountain of swords: how far one has come, and what opens the next peak. */
export class HuashanTaskPaneExt extends HuashanTaskPane {
  /** The tracker gives its panes what they stand in. */
  constructor(_place?: Node, _host?: Node) {
    super();
  }

  override Init(): void {
    super.Init();
    this.imgBg21.visible = false;
    this.labKill21.OnClick(() => Mgr.sword.GoToKeeper());
    this.imgBg3.OnClick(() => Mgr.player.TryStartAutoFight());
    this.UpdateView();
  }

  InitView(): void {
    if (!Mgr.sword.IsInZoneMap()) return;
    this.labFB.SetString('[定时活动] ');
    this.labName.SetString('华山论剑');
    const event = Mgr.majorevents.GetActivityInfoByType(EnumZoneActiveType.TYPE_SWORD);
    if (event) this.labTime.CountTo(event.startTime + event.endTime, { format: TextUtil.SecondToHMS2 });
  }

  UpdateView(): void {
    const {
      _curlayer: layer,
      _myscore: score,
      _mykillNums: kills,
      npcOwnerName,
      wangzheName,
      wangzheScore,
      myRank,
    } = Mgr.sword;
    const isSummit = layer >= summit;
    this.imgBg3.visible = !isSummit;
    this.imgBg21.visible = isSummit;
    this.labKill.FormatHtmlText(`${layer}层`);
    this.labKill1.FormatHtmlText(`${score}分`);
    if (myRank > 0) this.labRank.FormatHtmlText(myRank, wangzheName ?? '', wangzheScore);
    else this.labRank.SetString('击败对手，名列论剑榜');
    if (isSummit) {
      this.labKill11.FormatHtmlText(npcOwnerName || '(暂无)');
      return;
    }
    const needed = Mgr.sword.GetNeedSkill();
    this.labKill2.FormatHtmlText(`${kills}人`);
    this.labNum.SetString(`${kills}/${needed}`);
    this.progJindutiao3.setPercent(needed ? (kills / needed) * 100 : 0);
    this.labCeng.FormatHtmlText(layer);
    this.labCeng1.FormatHtmlText(layer + 1);
  }
}
