import { AttributeData } from '#game/data/attributeData';
import { EnumAttribute, EnumBaseAttribute } from '#game/data/attributeIds';
import { Mgr } from '#game/main/mgr';
import type { Entries } from '../page.ts';

export default {
  main() {
    const player = Mgr.player.mainPlayer;
    const { Base, Fight } = AttributeData;
    player.name = '青衫客';
    player.job = 1;
    player.fightpower = 128654;
    player.curExp = 4000;
    player.attributeData.PutAttribute(EnumBaseAttribute.LEVEL, 42, Base);
    player.attributeData.PutAttribute(EnumBaseAttribute.HP, 6200, Base);
    player.attributeData.PutAttribute(EnumAttribute.MAX_BASEHP, 8000, Fight);
    Mgr.uiMgr.InitMainPanel();
  },
} satisfies Entries;
