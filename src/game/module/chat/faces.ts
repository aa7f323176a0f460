/** The folders of the living faces, in the order of their codes: "#10001" is the first. */
export const faceAniRes = [
  ...['017', '015', '016', '007', '018', '036', '037', '038', '043', '072', '087', '088'],
  ...['089', '090', '091', '092', '093', '094', '095', '096', '097', '098', '099'],
] as const;

/** What each says where no picture can stand. */
const names = [
  ...['微笑', '大笑', '大哭', '生气', '喜欢', '眨眼', '惊讶', '尴尬', '困了', '亲亲', '委屈', '得意'],
  ...['害羞', '晕了', '好冷', '财迷', '醉了', '坏笑', '吐舌', '无语', '加油', '抱拳', '疑问'],
];

const first = 10_001;
const code = /#(\d{5})/g;
const IndexOf = (digits: string) => Number(digits) - first;

export const FaceCode = (index: number): string => `#${first + index}`;

/** Faces take the place of their codes; what is no face's code stays text. */
export const DrawFaces = (text: string): string =>
  text.replace(code, (whole, digits: string) => (faceAniRes[IndexOf(digits)] ? `<custom href="${whole}">` : whole));

/** Which face a picture in the text stands for. */
export const FaceAt = (key: string | null): number => IndexOf(key?.slice(1) ?? '');

/** Markup as one line of plain words. */
export const WordsIn = (markup: string): string =>
  markup
    .replace(/<custom href="#(\d{5})">/g, (_, digits: string) => `[${names[IndexOf(digits)]}]`)
    .replace(/<[^>]*>/g, '');
