import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { EnumEventType } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import type { IllusionDataInfo } from '#game/module/illusion/illusionMessages';
import type { LooksPage } from '#game/ui/huanhua';
import { type LookRowClass, type LooksKind, LooksView } from './looks';

/** Creates the class of a window of looks, with the given layout. */
export const LooksWindow = <View extends new (...args: any[]) => LooksPage>(
  View: View,
  RowClass: LookRowClass,
  kind: LooksKind,
) =>
  class extends View {
    override modelPanelType: number = MUIPanelModelType.BLUR;
    looks!: LooksView;

    override Init(): void {
      super.Init();
      this.looks = new LooksView(this, kind, RowClass);
      this.UpdateOn(EnumEventType.GAME_GOODS_CHANGED);
    }

    override OnShow(): void {
      super.OnShow();
      Mgr.illusion.petPanel = this;
      const cachedInfo = Mgr.illusion.InfoOf(kind.type);
      if (cachedInfo) this.RefreshPanel(cachedInfo);
      else this.Update();
      Mgr.illusion.SendReqIllusionDataInfoToGameMessage(kind.type);
    }

    override OnHide(): void {
      super.OnHide();
      Mgr.illusion.petPanel = null;
      this.looks.Close();
    }

    override Update(): void {
      this.looks.Update();
    }

    RefreshPanel(info: IllusionDataInfo): void {
      this.looks.UpdateFromServer(info);
    }
  };
