import { EscapeMarkup } from '#engine/common/markup';
import { Mgr } from '#game/main/mgr';
import { EnumZoneActiveType } from '#game/module/majorevents/enumZoneActiveType';
import { HuashanTaskPane } from '#game/ui/timeactivities';
import { TextUtil } from '#game/utils/textUtil';
import type { Node } from '#platform/node';

const lastFloor = 7;

/** Progress in the sword trial (华山论剑), shown in place of the quest tracker. */
export class HuashanTaskPaneExt extends HuashanTaskPane {
  /** The quest tracker passes the same arguments to all its panes. */
  constructor(_place?: Node, _host?: Node) {
    super();
  }

  override Init(): void {
    super.Init();
    this.imgBg21.visible = false;
    this.labKill21.OnClick(() => Mgr.sword.GoToSwordNpc());
    this.imgBg3.OnClick(() => Mgr.player.TryStartAutoFight());
    this.UpdateView();
  }

  InitView(): void {
    if (!Mgr.sword.IsInZoneMap()) return;
    this.labFB.SetString('[定时活动] ');
    this.labName.SetString('华山论剑');
    const event = Mgr.majorevents.GetActivityInfoByType(EnumZoneActiveType.TYPE_SWORD);
    if (event) this.labTime.CountTo(Mgr.majorevents.EndOf(event), { format: TextUtil.SecondToHMS2 });
  }

  UpdateView(): void {
    const {
      _curlayer: layer,
      _myscore: score,
      _mykillNums: killCount,
      npcOwnerName,
      wangzheName,
      wangzheScore,
      myRank,
    } = Mgr.sword;
    const isLastFloor = layer >= lastFloor;
    this.imgBg3.visible = !isLastFloor;
    this.imgBg21.visible = isLastFloor;
    this.labKill.FormatHtmlText(`${layer}层`);
    this.labKill1.FormatHtmlText(`${score}分`);
    if (myRank > 0) this.labRank.FormatHtmlText(myRank, EscapeMarkup(wangzheName), wangzheScore);
    else this.labRank.SetString(wangzheName ? '击败对手，名列论剑榜' : '');
    if (isLastFloor) {
      this.labKill11.FormatHtmlText(EscapeMarkup(npcOwnerName) || '(暂无)');
      return;
    }
    const neededKills = Mgr.sword.GetNeedSkill();
    this.labKill2.FormatHtmlText(`${killCount}人`);
    this.labNum.SetString(`${killCount}/${neededKills}`);
    this.progJindutiao3.setPercent(neededKills ? (killCount / neededKills) * 100 : 0);
    this.labCeng.FormatHtmlText(layer);
    this.labCeng1.FormatHtmlText(layer + 1);
  }
}
