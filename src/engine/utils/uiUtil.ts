import { MAnimationObject } from '#engine/animation/animationObject';
import { FillIn } from '#engine/tool/fillIn';
import { MUIBackgroundImage } from '#engine/ui/base/backgroundImage';
import type { MUIButton } from '#engine/ui/base/button';
import { controlTypes } from '#engine/ui/base/controlTypes';
import type { MUIImage } from '#engine/ui/base/image';
import type { MUILabel } from '#engine/ui/base/label';
import { EnumPanelType } from '#engine/ui/base/panelEnums';
import { UIRes } from '#engine/ui/base/uiRes';
import type { Widget } from '#engine/ui/base/widget';
import { forever, scaleTo, sequence } from '#platform/action';
import { log } from '#platform/log';
import type { Node } from '#platform/node';
import type { Point } from '#platform/point';
import { GetCCColor } from './uiColor';

/** The layout types of controls that can be cloned, by their kind. */
const cloneableTypes: Record<string, string> = {
  [EnumPanelType.BUTTON]: 'Button',
  [EnumPanelType.CHECKBOX]: 'StateButton',
  [EnumPanelType.IMAGE]: 'Image',
  [EnumPanelType.LABEL]: 'Label',
  [EnumPanelType.GRID]: 'Grid',
};

const hostLabelPattern = '[a-z\\d\\u00a1-\\uffff](?:[a-z\\d\\u00a1-\\uffff-]*[a-z\\d\\u00a1-\\uffff])?';
const bytePattern = '(?:25[0-5]|2[0-4]\\d|1?\\d?\\d)';
const firstBytePattern = '(?:22[0-3]|2[01]\\d|1\\d\\d|[1-9]\\d?)';
const lastBytePattern = '(?:25[0-4]|2[0-4]\\d|1\\d\\d|[1-9]\\d?)';
const hostPattern = `(?:${firstBytePattern}(?:\\.${bytePattern}){2}\\.${lastBytePattern}|(?:${hostLabelPattern}\\.)+[a-z\\u00a1-\\uffff]{2,}|localhost)`;
const addressPattern = `^(?:https?|ftp)://(?:[^\\s@/]+@)?${hostPattern}(?::\\d{2,5})?(?:/\\S*)?$`;

interface RedDot extends Widget {
  isFirst?: boolean;
  isShow?: boolean;
}

const createPulseAction = () => forever(sequence(scaleTo(0.2, 0.7), scaleTo(0.2, 1)));

const iconPx = 74;
const fallbackIconPx = 60;

/** Helpers for all screens. */
export const UIUtil = {
  GetCCColor,

  /** Removes the markup from a text. A tag runs to the last ">" before the next "<". */
  GetTextByHtmlText(htmlText: string | null | undefined): string {
    if (htmlText == null) return '';
    if (typeof htmlText !== 'string') {
      log('UIUtil::GetTextByHtmlText ');
      return '';
    }
    const [first, ...parts] = htmlText.split('<');
    // A tag has at least one character between its brackets.
    return (
      first +
      parts.map((part) => (part.lastIndexOf('>') > 0 ? part.slice(part.lastIndexOf('>') + 1) : `<${part}`)).join('')
    );
  },

  _ConectParam: FillIn,

  /** Always from the layout's own text, so a label can be filled again and again. */
  ConnectLabelText(label: MUILabel, param: readonly unknown[]): void {
    if (label?.ptype === EnumPanelType.LABEL && label.jsonobj)
      label.SetString(UIUtil._ConectParam(label.jsonobj.text, param) ?? '');
  },

  ConnectLabelHtmlText(label: MUILabel, param: readonly unknown[]): void {
    if (label?.ptype === EnumPanelType.LABEL && label.jsonobj)
      label.SetString(UIUtil._ConectParam(label.jsonobj.htmlText, param) ?? '');
  },

  ObjIsString: (obj: unknown): boolean => typeof obj === 'string',

  /** A node with an icon. It shows the default if there is no such icon, or until that has loaded. */
  GetIconByUrl(url: string | null, defaultUrl?: string | null, isItem = true): MUIBackgroundImage {
    const isLoaded = isItem ? UIRes.GetIconByUrl(url) : UIRes.GetResByUrl(url);
    const isFallback = !isLoaded && Boolean(defaultUrl);
    const isLoading = isFallback && !!url && !UIRes.HasAtlasOf(url);
    const icon = new MUIBackgroundImage();
    const size = isFallback && !isLoading ? fallbackIconPx : iconPx;
    const SetPicture = (shown: string) => {
      icon.SetData(shown);
      icon.SetSize({ width: size, height: size });
      icon.setContentSize(size, size);
    };
    SetPicture((isFallback ? defaultUrl : url) ?? '');
    if (isLoading) UIRes.ApplyWhenLoaded(url, icon, () => SetPicture(url), true);
    return icon;
  },

  /** Changes the picture of an image. It takes the image's size, or with `isNew` its own unless it is sliced. */
  LoadImage(
    image: MUIImage,
    url: string,
    isScale9 = false,
    isNew = false,
    cb?: (this: MUIImage, url: string) => void,
  ): void {
    const rect = isScale9 ? image.jsonobj?.backgroundRect : null;
    image.SetImage(url, rect, isNew && !image.jsonobj?.Scale9Enable, () => cb?.call(image, url));
  },

  /** Sets one picture for all states of a button, whose size stays. */
  LoadButtonImage(button: MUIButton, url: string, isScale9 = false): void {
    button.SetImages([url, url, url], isScale9 ? (button.jsonobj?.upTypeRect ?? {}) : null);
  },

  /** Shows or hides a red dot, which pulsates. */
  SetRedTipVisible(tip: RedDot | null | undefined, bool: boolean): void {
    if (!tip) return;
    if (!tip.isFirst) {
      tip.isFirst = true;
      tip.setAnchor(0.5, 0.5);
      tip.setPosition(tip.x + tip.uiWidth / 2, tip.y + tip.uiHeight / 2);
    }
    tip.visible = bool;
    if (bool && !tip.isShow) tip.runAction(createPulseAction());
    else if (!bool) tip.stopAllActions();
    tip.isShow = bool;
  },

  /** Adds an animation over a button. The caller sets its position. */
  AddButtonEffect(btn: MUIButton & { effect?: MAnimationObject }, url: string): MAnimationObject {
    const effect = new MAnimationObject();
    effect.sResUrlBase = url;
    effect.setAnchor(0.5, 0.5);
    btn.addChild(effect);
    btn.effect = effect;
    effect.DoAction('stand5', 1);
    return effect;
  },

  /** A new control from the same layout node, as the layout has it; null for kinds that can't be copied. */
  CloneUI<T extends Widget>(target: T): T | null {
    const Control = controlTypes[cloneableTypes[target.ptype]];
    if (!Control || !target.jsonobj) return null;
    const copy = new Control();
    copy.topPanel = copy;
    copy.ParseJson(target.jsonobj);
    copy.Init();
    return copy as T;
  },

  /** Adds the positions of the node and its ancestors, up to `stopPanel` or the root. Scales are ignored. */
  LocalToGlobel(widget: Node, loc: Point, stopPanel: Node | null = null): Point {
    let { x, y } = loc;
    for (let node: Node | null = widget; node && node !== stopPanel; node = node.parent) {
      x += node.x;
      y += node.y;
    }
    return { x, y };
  },

  /** Removes a node without ending its actions. */
  UIRemoveSelf(uiobj: Node | null | undefined): void {
    uiobj?.removeFromParent(false);
  },

  /** Matches a whole web address, as opposed to a path among the resources. */
  urlRegExp: (): RegExp => new RegExp(addressPattern, 'i'),

  IsAncestorsVisible(node: Node | null | undefined): boolean {
    for (let at = node; at; at = at.parent) if (!at.visible) return false;
    return true;
  },
};
