import type { HashMap } from '#engine/common/hashMap';
import { Filter } from '#engine/filter/filter';
import { Q_boss_world } from '#game/data/bean/battles';
import { Q_global } from '#game/data/bean/global';
import { Q_monster_dropprob } from '#game/data/bean/monsters';
import { Mgr } from '#game/main/mgr';
import type { ActivityVo } from '#game/module/dailyactivity/activityVo';
import type { WGBossInfo } from '#game/module/monster/monsterMessages';
import { ResUrl } from '#game/resources/resUrl';
import { GuangWuXuanShang } from '#game/ui/wulinqingdian';
import { ItemUtil } from '#game/utils/itemUtil';
import { ParseUtil } from '#game/utils/parseUtil';
import { TimeUtil } from '#game/utils/timeUtil';

/** Id in `Q_global` of the bounty bosses. */
const bountyBossesGlobalId = 1154;
const bountyBossType = 5;
/** `WGBossInfo.status`; positive values are the seconds until the boss respawns. */
const killedStatus = -1;
const aliveStatus = 0;

/** Promotion page (悬赏): the three bounty bosses, with their state and their drops. */
export class GuangWuXuanShangExt extends GuangWuXuanShang {
  private bossIdList: readonly number[] = [];
  private _bossMap: HashMap<WGBossInfo> | null = null;

  override Init(): void {
    super.Init();
    this.bossIdList = ParseUtil.ReadList<number>(Q_global.Get(bountyBossesGlobalId)?.q_string_value);
    for (const [i, [goButton, state, stamp, dot, dropLabel, icon]] of this._BossRows().entries()) {
      const id = this.bossIdList[i];
      const [drop] = ParseUtil.ReadItems(Q_monster_dropprob.Get(id)?.q_drop_show);
      state.SetFontSize(18);
      goButton.SetTitleText('追缉');
      stamp.visible = dot.visible = false;
      if (drop) {
        dropLabel.SetText(`${ItemUtil.GetItemName(drop.mod)}X${drop.num ?? 1}`);
        icon.SetImage(ResUrl.GetItemIconKey(drop.mod) ?? ResUrl.GetDefaultItemUrl());
      }
      goButton.OnClick(() => {
        const row = Q_boss_world.Get(id);
        if (!row) return;
        // The window closes by itself when the player goes to another map.
        if (row.q_appear_map === Mgr.sceneMap.nMapId) Mgr.uiMgr.HidePanelByType('WuLinQingDianPanelExt');
        Mgr.monster.GoToBounty(row, this._bossMap?.Get(id) ?? null);
      });
    }
  }

  private _BossRows() {
    return [
      [this.btnlingQu, this.lab1, this.imgYiJiSha, this.imgDian, this.labSuiPian, this.imgIcon],
      [this.btnlingQu1, this.lab11, this.imgYiJiSha1, this.imgDian1, this.labSuiPian1, this.imgIcon1],
      [this.btnlingQu2, this.lab2, this.imgYiJiSha2, this.imgDian2, this.labSuiPian2, this.imgIcon2],
    ] as const;
  }

  override OnShow(_list: readonly ActivityVo[] = []): void {
    super.OnShow();
    Mgr.monster.SendReqQueryBossListMessage(0, bountyBossType);
  }

  RefreshPanel(bosses: HashMap<WGBossInfo>): void {
    this._bossMap = bosses;
    for (const [i, [goButton, state, stamp, dot]] of this._BossRows().entries()) {
      const boss = bosses.Get(this.bossIdList[i]);
      if (!boss) continue;
      const { status } = boss;
      stamp.visible = false;
      dot.visible = status === aliveStatus;
      goButton.visible = true;
      goButton.SetTouchEnabled(status !== killedStatus);
      if (status === killedStatus) Filter.GrayScale(goButton);
      else Filter.UnGray(goButton);
      if (status === killedStatus) state.SetText('已击杀');
      else if (status === aliveStatus) state.SetText('已刷新');
      else {
        const end = Mgr.login.GetServerTime() / 1000 + status;
        state.CountTo(end, { format: (left) => `刷新时间：${TimeUtil.SecondToDHMS2(left)}` });
      }
    }
  }
}
