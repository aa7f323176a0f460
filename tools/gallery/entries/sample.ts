import { PanelClassDic } from '#engine/ui/base/panelClassDic';
import { PanelLayer } from '#engine/ui/base/panelEnums';
import { Mgr } from '#game/main/mgr';
import { patch } from '../../../test/patch.ts';
import type { Entries } from '../page';
import { SampleBag, SampleHud } from '../samples';

patch(PanelClassDic, { SampleBag, SampleHud });

export default {
  bag() {
    Mgr.uiMgr.ShowPanelByType('SampleBag');
  },
  hud() {
    Mgr.uiMgr.ShowPanelByType('SampleHud', PanelLayer.FIX);
  },
} satisfies Entries;
