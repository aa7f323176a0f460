import { GameFont } from '#engine/common/gameFont';
import { FillIn } from '#engine/tool/fillIn';
import { ColorUtil } from './colorUtil';

type Values = readonly unknown[] | null | undefined;

const tenThousand = 10_000;
const hundredMillion = 100_000_000;

const weekdays = ['周日', '周一', '周二', '周三', '周四', '周五', '周六', '周日', '每日'];
const numerals = '一二三四五六七八九十';

/** Rounds before the last division, so that an exact half is rounded up. */
function ToFixedUnits(num: number, unit: number, fixed: number): string {
  const steps = 10 ** fixed;
  return (Math.round((num * steps) / unit) / steps).toFixed(fixed);
}

/** Builds the texts that players read: placeholders, markup, short numbers. */
export const TextUtil = {
  /** The server's own texts count from "{0}". */
  FormatStr: (text: string, values?: Values, isServer = false): string => FillIn(text, values, isServer ? 0 : 1),

  ConectParam: (text: string, values?: Values): string => TextUtil.FormatStr(text, values),

  /** The colour as hexadecimal digits, with or without "0x". */
  AddColor: (text: string | number, colour: string): string => `<font color='#${colour}'>${text}</font>`,

  AddHyperlink: (text: string, target: string): string => `<a href="${target}">${text}</a>`,

  GetHtmlStr(
    text: string | number | null | undefined,
    colour: string | number = '#ffffff',
    size = 0,
    isChangeLine = false,
    font: string = GameFont.DEFAULT,
  ): string {
    if (text == null) return '';
    const html = typeof colour === 'number' ? ColorUtil.NumToHtmlC(colour) : colour.replace(/0x/gi, '#');
    const sized = size > 0 ? `size = '${size}' ` : '';
    const colored = `color='${html.startsWith('#') ? html : `#${html}`}'`;
    const content = TextUtil.ReplaceEnter(String(text), true);
    return `<font face ='${font}'${sized}${colored}>${content}</font>${isChangeLine ? '<br>' : ''}`;
  },

  /** Tables write a line's end as a backslash and an n. */
  ReplaceEnter: (text: string, isMarkup = false): string => text.replace(/\\n/gi, isMarkup ? '<br>' : '\n'),

  LineFeedStr: (text: string): string => text.replaceAll('|', '\n'),

  /** Takes out each "<" up to the next ">" of its line; a bracket that none closes is text. */
  RemoveHTMLTag: (text: string | null | undefined): string =>
    text ? text.replace(/<[^>\r\n]*(>?)/g, (stretch, end) => (end ? '' : stretch)) : '',

  /** A gain with a plus sign, or a dash for 0. */
  Gain: (value = 0): string => (value ? `+${value}` : '—'),

  /** 12500 becomes 1.3万; what is below 10000 stays the number that it is. */
  FormatNum(num: number, fixed = 1): string | number {
    if (num >= hundredMillion) return `${ToFixedUnits(num, hundredMillion, fixed)}亿`;
    return num >= tenThousand ? `${ToFixedUnits(num, tenThousand, fixed)}万` : num;
  },

  /** At most `length` digits and a unit, rounded down, so that it never shows more than there is. */
  NumberCutLength(num: number, length: number): string {
    const FitsLength = () => num < tenThousand || String(num).length <= length;
    if (FitsLength()) return String(num);
    num = Math.floor(num / tenThousand);
    if (FitsLength()) return `${num}万`;
    return `${TextUtil.NumberCutLength(Math.floor(num / tenThousand), length)}亿`;
  },

  /** The last `length` characters, with up to four zeros before them. */
  GetNumStr(value: string | number, length: number): string {
    const text = `0000${value}`;
    return text.slice(Math.max(0, text.length - length));
  },

  /** Two digits each, whatever the hours; `TimeUtil.SecondToDHMS2` writes longer ones whole. */
  SecondToHMS2(seconds: number): string {
    const wholeSeconds = Math.max(0, Math.trunc(seconds));
    const parts = [wholeSeconds / 3600, (wholeSeconds % 3600) / 60, wholeSeconds % 60];
    return parts.map((part) => TextUtil.GetNumStr(Math.trunc(part), 2)).join(':');
  },

  /** "[10,20]" becomes its parts. */
  StringToArray: (text: string | null | undefined): string[] => (text ? text.slice(1, -1).split(',') : []),

  GetWeekStr: (day: number): string => weekdays[day] ?? '',

  GetReslineLayerName(layer: number): string {
    if (!(layer >= 1 && layer <= 18)) return '';
    return `${layer > 10 ? '十' : ''}${numerals[(layer - 1) % 10]}阶`;
  },
};
