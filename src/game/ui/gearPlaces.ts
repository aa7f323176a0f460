import { MUIGrid } from '#engine/ui/base/grid';
import { MUILabel } from '#engine/ui/base/label';

/** The fourteen gear slots of the hero or the book boy, each with a label. */
export const gearSlotControls = {
  labWuqi: MUILabel,
  labYifu: MUILabel,
  labHushou: MUILabel,
  labToukui: MUILabel,
  labHutui: MUILabel,
  labXiezi: MUILabel,
  labHufu: MUILabel,
  labHufu1: MUILabel,
  labJiezhi: MUILabel,
  labJiezhi1: MUILabel,
  labYitian: MUILabel,
  labTulong: MUILabel,
  labRazez: MUILabel,
  labQiankun: MUILabel,
  gridEquip: MUIGrid,
  gridEquip2: MUIGrid,
  gridEquip3: MUIGrid,
  gridEquip4: MUIGrid,
  gridEquip5: MUIGrid,
  gridEquip6: MUIGrid,
  gridEquip7: MUIGrid,
  gridEquip8: MUIGrid,
  gridEquip9: MUIGrid,
  gridEquip10: MUIGrid,
  gridEquip11: MUIGrid,
  gridEquip12: MUIGrid,
  gridEquip13: MUIGrid,
  gridEquip14: MUIGrid,
};
