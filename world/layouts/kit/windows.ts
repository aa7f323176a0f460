import { title } from '../../art/ui/kit.ts';
import { picture, pictureButton } from './controls.ts';
import { type AnyPart, at, type Content, type Draft, type IdsIn, type Part, placed, room } from './part.ts';

export interface WindowForm {
  width: number;
  height: number;
  /** Written on the plaque over the upper edge; without one there is no plaque. */
  title?: string;
  /** How richly the sheet is mounted. */
  frame?: 'window-large' | 'window-medium' | 'window-small';
  /** Side tabs, from the top down; they stick out to the right. */
  tabs?: AnyPart;
}

const plaqueRise = 22;
const tabsFrom = 96;
/** The frame's shadow and mount lie over the tabs' left edge. */
const tabsInset = 14;

/** A heading in brush letters: a picture of its own, drawn for the module that uses it. */
export function heading(words: string, size = 42): Part {
  const { width, height } = title(words, { size, tone: 'gold' });
  const keys = { words: { text: words, size }, backgroundType: 0 };
  const draft: Draft = { type: 'Image', id: '', x: 0, y: 0, width, height, keys, children: [] };
  return { width, height, drafts: [draft] };
}

/**
 * The standard window: its sheet, the title on its plaque, and `btnClose`. Places count from the sheet's upper left
 * corner; what the sheet's mount leaves free begins some 30 points inside.
 */
export function window<F extends WindowForm, C extends readonly Content[]>(
  form: F,
  ...content: C
): Part<'btnClose:uibutton' | IdsIn<C[number]> | (F['tabs'] extends AnyPart ? IdsIn<F['tabs']> : never)> {
  const { width, height, frame = 'window-large', tabs } = form;
  const rise = form.title ? plaqueRise : 0;
  const across = width + (tabs ? tabs.width - tabsInset : 0);
  const sheet = [
    ...(tabs ? [at(width - tabsInset, rise + tabsFrom, tabs)] : []),
    at(0, rise, picture(frame, width, height)),
    at(0, rise, room(width, height, ...content)),
    ...(form.title
      ? [at(width / 2 - 160, 0, room(320, 72, picture('title-plaque'), at('middle', 6, heading(form.title))))]
      : []),
    at(width - 54, rise - 2, pictureButton('btnClose', 'button-close')),
  ];
  return { width: across, height: height + rise, drafts: placed(across, height + rise, sheet) } as never;
}
