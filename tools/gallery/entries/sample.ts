import { PanelClassDic } from '#engine/ui/base/panelClassDic';
import { Mgr } from '#game/main/mgr';
import type { Entries } from '../page';
import { SampleBag } from '../samples';

PanelClassDic.SampleBag = SampleBag;

export default {
  bag() {
    Mgr.uiMgr.ShowPanelByType('SampleBag');
  },
} satisfies Entries;
