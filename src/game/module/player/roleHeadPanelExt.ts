import { JXLAYOUT_LU } from '#engine/ui/base/layoutComponent';
import { PanelLayer } from '#engine/ui/base/panelEnums';
import type { SceneBaseObject } from '#game/base/scene/obj/sceneBaseObject';
import { SceneFightObject } from '#game/base/scene/obj/sceneFightObject';
import { GameEvent } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import { RoleHeadPanel } from '#game/ui/head';

/** By job. */
const heads: Record<number, string> = {
  1: 'other/zhujiemian/image/new/touxiangkuang/4.png',
  2: 'other/zhujiemian/image/new/touxiangkuang/3.png',
};

/** Who the player is, and whom the player has selected. */
export class RoleHeadPanelExt extends RoleHeadPanel {
  override showLayerType: number = PanelLayer.FIX;

  override Init(): void {
    super.Init();
    this.SetSoundName(null);
    this.layoutCom.layoutType = JXLAYOUT_LU;
    this.SetTouchEnabled(false);
    this.imgBoss.visible = false;
    Mgr.player.roleHeadPanel = this;
    GameEvent.playerLevelUp.Add(this.UpdatePanel, this);
  }

  override OnShow(): void {
    super.OnShow();
    this.UpdatePanel();
  }

  UpdatePanel(): void {
    const { name, attributeData } = Mgr.player.mainPlayer;
    this.labName.SetString(name);
    this.labLevel.SetString(String(attributeData.level));
    this.UpdateFightPower();
    this.UpdateHead();
    this.UpdateHpBar();
  }

  UpdateFightPower(): void {
    this.labNumber.SetString(String(Mgr.player.mainPlayer.fightpower));
  }

  UpdateHead(): void {
    this.imgHead.SetImage(heads[Mgr.player.mainPlayer.job] ?? heads[1]);
  }

  /** The figure knows of a change first: some are told of it alone. */
  UpdateHpBar(): void {
    const { curHp, maxBaseHp } = Mgr.player.mainPlayer.attributeData;
    const { nCurHp, nMaxHp } = Mgr.mainPlayer ?? { nCurHp: curHp, nMaxHp: maxBaseHp };
    this.progHp.setPercent(nMaxHp ? Math.min(100, (nCurHp * 100) / nMaxHp) : 0);
    this.labHp.SetString(`${nCurHp} / ${nMaxHp}`);
  }

  UpdateTargetHp(target: SceneBaseObject): void {
    this.SetTarget(target);
  }

  SetTarget(target: SceneBaseObject | null): void {
    this.imgBoss.visible = target !== null;
    if (!target) return;
    const isFighting = target instanceof SceneFightObject;
    this.labBossName.SetString(isFighting ? `${target.sBaseName}  Lv.${target.nCurLevel}` : target.sBaseName);
    this.progBossHpBar.setPercent(isFighting && target.nMaxHp ? (target.nCurHp * 100) / target.nMaxHp : 100);
  }
}
