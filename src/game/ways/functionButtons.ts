import type { Widget } from '#engine/ui/base/widget';
import { Mgr } from '#game/main/mgr';
import { functionIds as ids } from './functionIds';

type Buttons = Record<string, Widget | undefined>;

/** Whole groups that one button leads to. */
const halls: Readonly<Record<number, string>> = { [ids.M_FB]: 'btnDanren', [ids.M_HUSONG]: 'btnCike' };

/** Of the bottom HUD, by function. */
const shortcuts: Readonly<Record<number, string>> = {
  [ids.SHORT_ROLE]: 'btnRole',
  [ids.SHORT_SHUTONG]: 'btnshutong',
  [ids.SHORT_BAG]: 'btnBackpack',
  [ids.SHORT_SKILL]: 'btnSkill',
  [ids.SHORT_DUANZAO]: 'btnTiangong',
  [ids.SHORT_GUILD]: 'btnGuild',
  [ids.SHORT_ACHIVEMENT]: 'btnChengjiu',
  [ids.SHORT_POKEDEX]: 'btnTujian',
  [ids.SHORT_DISGUISE]: 'btnYirong',
  [ids.SHORT_CLOAK]: 'btnShizhuang',
  [ids.SHORT_PET]: 'btnGenchong',
};

const advancements: Readonly<Record<number, string>> = {
  [ids.JINJIE_HOURSE]: 'btnRole',
  [ids.JINJIE_GUANGWU]: 'btnRole',
  [ids.JINJIE_FAQI]: 'btnRole',
  [ids.JINJIE_SHUTONG]: 'btnshutong',
  [ids.JINJIE_BAOQI]: 'btnshutong',
};

/** Of the top-right bar, by group and function. */
const activities: Readonly<Record<number, Readonly<Record<number, string>>>> = {
  [ids.M_MINIMAP1]: {
    [ids.MINIMAP1_VIP]: 'btnShouchong',
    [ids.MINIMAP1_SHOP]: 'btnShop',
    [ids.MINIMAP1_KFACTIVE]: 'btnKaifu',
    [ids.MINIMAP1_STALL]: 'btnTanwei',
    [ids.MINIMAP1_DUORENFB]: 'btnDuoren',
    [ids.MINIMAP1_DANRENFB]: 'btnDanren',
    [ids.MINIMAP1_WORLDBOSS]: 'btnWordboss',
    [ids.MINIMAP1_SUPER_VIP]: 'btnVip',
  },
  [ids.M_MINIMAP2]: {
    [ids.MINIMAP2_RANK]: 'btnPaihangbang',
    [ids.MINIMAP2_TREASURE]: 'btnXunbao',
    [ids.MINIMAP1_7DAY_LOGIN]: 'btnFuliDating',
  },
  [ids.M_MINIMAP3]: { [ids.MINIMAP3_ACTIVE]: 'btnDating', [ids.MINIMAP3_ZHANCHANGDATING]: 'btnDating' },
};

function ShortcutOf(main: number, sub: number): string | undefined {
  if (main === ids.M_ROLE) return 'btnRole';
  if (main === ids.M_SHUTONG) return sub === ids.SHUTONG_JIAOYING ? 'btnRole' : 'btnshutong';
  if (main === ids.M_JINJIE) return advancements[sub];
  return main === ids.M_SHORTCUT ? shortcuts[sub] : undefined;
}

/** The button of a function on the main screen, slid into view; not every function has one. */
export function PrepareOpenPanel(main: number, sub: number): Widget | null {
  Mgr.player.ShowShortBtnState();
  const shortPanel = Mgr.player.shortPanel as Buttons | null;
  const miniMapPanel = Mgr.map.miniMapPanel as Buttons | null;
  const shortcut = ShortcutOf(main, sub);
  const activity = halls[main] ?? activities[main]?.[sub];
  const button = shortcut ? shortPanel?.[shortcut] : activity && miniMapPanel?.[activity];
  return button || null;
}
