import { LoadMgr } from '#engine/loader/loadMgr';
import { UIMgr } from '#engine/ui/base/uiMgr';

/** The engine layer's two managers. */
export const EngineMgr = {
  uiMgr: null as unknown as UIMgr,
  loadMgr: null as unknown as typeof LoadMgr,

  Init(): void {
    EngineMgr.uiMgr = new UIMgr();
    EngineMgr.loadMgr = LoadMgr.Init();
  },
};
