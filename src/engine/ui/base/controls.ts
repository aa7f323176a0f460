import { assign } from '#platform/assign';
import { MUIButton } from './button';
import { MUICheckBox } from './checkBox';
import { controlTypes } from './controlTypes';
import { MUIEdit } from './edit';
import { MUIGrid } from './grid';
import { MUIGridGroup } from './gridGroup';
import { MUIImage } from './image';
import { MUIImageLabel } from './imageLabel';
import { MUILabel } from './label';
import { MUIPanel, MUITipsPanel } from './panel';
import { MUIProgressBar } from './progressBar';
import { MUIScrollPanel } from './scrollPanel';
import { MUISlider } from './slider';

/** The types of controls in layout files. */
assign(controlTypes, {
  Panel: MUIPanel,
  TipsPanel: MUITipsPanel,
  Label: MUILabel,
  Button: MUIButton,
  StateButton: MUICheckBox,
  TextStateButton: MUICheckBox,
  ScrollPanel: MUIScrollPanel,
  Image: MUIImage,
  ProgressBar: MUIProgressBar,
  ImageLabel: MUIImageLabel,
  Edit: MUIEdit,
  Grid: MUIGrid,
  GridGroup: MUIGridGroup,
  HSlider: MUISlider,
  WSlider: MUISlider,
  TextButton: MUIButton,
});
