/** Folders of the animated faces, in the order of their codes: "#10001" is the first. */
export const faceAniRes = [
  ...['017', '015', '016', '007', '018', '036', '037', '038', '043', '072', '087', '088'],
  ...['089', '090', '091', '092', '093', '094', '095', '096', '097', '098', '099'],
] as const;

/** The faces' names, for places where no picture can be shown. */
const faceNames = [
  ...['微笑', '大笑', '大哭', '生气', '喜欢', '眨眼', '惊讶', '尴尬', '困了', '亲亲', '委屈', '得意'],
  ...['害羞', '晕了', '好冷', '财迷', '醉了', '坏笑', '吐舌', '无语', '加油', '抱拳', '疑问'],
];

const firstCode = 10_001;
const faceCodePattern = /#(\d{5})/g;
const FaceIndexOfDigits = (digits: string) => Number(digits) - firstCode;

export const FaceCode = (index: number): string => `#${firstCode + index}`;

/** Replaces the codes of faces by markup. Unknown codes stay text. */
export const AddFaceMarkup = (text: string): string =>
  text.replace(faceCodePattern, (whole, digits: string) =>
    faceAniRes[FaceIndexOfDigits(digits)] ? `<custom href="${whole}">` : whole,
  );

/** Returns the index of the face with this code. */
export const FaceIndexOf = (key: string | null): number => FaceIndexOfDigits(key?.slice(1) ?? '');

/** Returns the text without markup, with the names of its faces. */
export const PlainText = (markup: string): string =>
  markup
    .replace(/<custom href="#(\d{5})">/g, (_, digits: string) => `[${faceNames[FaceIndexOfDigits(digits)]}]`)
    .replace(/<[^>]*>/g, '');
