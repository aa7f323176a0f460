/** Pairs of letters that look alike: each first one is replaced by the second. */
const lookalikePairs = '0o1lilаaвbсcԁdеeһhіlјjкkӏlмmпnоoрpԛqгrѕsтtѵvԝwхxуyзzαaβbεeηnιlκkνvοoρpτtυuχxγyωwılſsɑaɡgℓløođd';
const lookalikes = new Map<string, string>();
const pairLetters = [...lookalikePairs];
for (let i = 0; i < pairLetters.length; i += 2) lookalikes.set(pairLetters[i], pairLetters[i + 1]);

/** Names with the same key look the same. */
export const nameKey = (name: string): string =>
  [...name.normalize('NFKC').toLowerCase()].map((letter) => lookalikes.get(letter) ?? letter).join('');

/** Names with such words are taken for those of the staff or the system. */
const officialWords = /系[统統]|公告|官方|客服|管理[员員]|[运運][营營]/;
const officialLatinWords = new Set(['gm', 'admin', 'administrator', 'system', 'official', 'support'].map(nameKey));

/** True if a name looks like one of the staff or the system, however it is written. */
export function looksOfficial(name: string): boolean {
  const key = nameKey(name);
  // A digit may stand for a letter, or only follow a word.
  const words = `${key} ${nameKey(name.replace(/\d/g, ' '))}`.split(/[^a-z]+/);
  return officialWords.test(key.replaceAll('·', '')) || words.some((word) => officialLatinWords.has(word));
}

/** Only letters, digits and the dot of foreign names: no invisible ones, and none that stands for a whole phrase. */
export function hasOnlyVisibleLetters(name: string): boolean {
  const plain = name.normalize('NFKC');
  return (
    /^[\p{L}\p{N}·]+$/u.test(name) && plain.length <= name.length && !/\p{Default_Ignorable_Code_Point}/u.test(plain)
  );
}

/** Characters that differ by one stroke only. */
const similarCharacters = [
  '己已巳',
  '未末',
  '日曰',
  '土士',
  '戊戌戍',
  '人入',
  '千干于',
  '天夭',
  '侯候',
  '茶荼',
  '治冶',
  '祗祇',
  '汩汨',
];
const firstSimilar = new Map(similarCharacters.flatMap((group) => [...group].map((sign) => [sign, group[0]] as const)));
const shapeKey = (name: string): string => [...nameKey(name)].map((sign) => firstSimilar.get(sign) ?? sign).join('');

/** True if two names can't be told apart on a guild's banner. */
export const looksLike = (one: string, other: string): boolean => shapeKey(one) === shapeKey(other);
