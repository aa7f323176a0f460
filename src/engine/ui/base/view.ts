import { MUIImage } from './image';
import { MUIPanel } from './panel';
import { UIRes } from './uiRes';
import type { Widget } from './widget';

/** The classes of a layout's named controls, by id. */
export type Controls = Record<string, abstract new () => Widget>;

/** An id that is already something else in the base class doesn't compile: it would overwrite it. */
type UnusedIds<C, Base> = { [Id in keyof C]: Id extends keyof Base ? never : C[Id] };

export type Fields<C extends Controls> = { -readonly [Id in keyof C]: InstanceType<C[Id]> };

export interface ViewClass<C extends Controls, Base> {
  new (): Base & Fields<C>;
  readonly controls: C;
  readonly url: string;
}

function createViewClass(Base: typeof MUIPanel | typeof MUIImage, url: string, controls: Controls): unknown {
  UIRes.viewUrls.add(url);
  return class extends (Base as typeof Widget) {
    static readonly controls = controls;
    static readonly url = url;
    // A subclass may have another layout with the same controls.
    override sJsonUrl: string | undefined = (this.constructor as { url?: string }).url;

    override Init(): void {
      this.topPanel = this;
      super.Init();
    }
  };
}

/** The class of a layout file: its named controls are fields, there from `Init` on. */
export function view<C extends Controls>(url: string, controls: C & UnusedIds<C, MUIPanel>): ViewClass<C, MUIPanel> {
  return createViewClass(MUIPanel, url, controls) as ViewClass<C, MUIPanel>;
}

/** The class of a layout file whose root is a picture: a part of other screens. */
export function imageView<C extends Controls>(
  url: string,
  controls: C & UnusedIds<C, MUIImage>,
): ViewClass<C, MUIImage> {
  return createViewClass(MUIImage, url, controls) as ViewClass<C, MUIImage>;
}

type NumbersBelow<N extends number, Counted extends number[] = []> = Counted['length'] extends N
  ? Counted[number]
  : NumbersBelow<N, [...Counted, Counted['length']]>;

/** From 1 to N. */
export type NumbersUpTo<N extends number> = Exclude<NumbersBelow<N> | N, 0>;

/** Numbered controls of one class: `...series('grid', 8, MUIGrid)` are grid1 to grid8. */
export function series<Name extends string, N extends number, C>(
  name: Name,
  count: N,
  Control: C,
): Record<`${Name}${NumbersUpTo<N>}`, C> {
  return Object.fromEntries(Array.from({ length: count }, (_, i) => [`${name}${i + 1}`, Control])) as never;
}

/** Returns numbered controls in their order: `SeriesOf(this, 'grid', 8)`. */
export function SeriesOf<
  Name extends string,
  N extends number,
  View extends Record<`${Name}${NumbersUpTo<N>}`, unknown>,
>(view: View, name: Name, count: N): View[`${Name}${NumbersUpTo<N>}`][] {
  return Array.from({ length: count }, (_, i) => view[`${name}${i + 1}` as `${Name}${NumbersUpTo<N>}`]);
}
