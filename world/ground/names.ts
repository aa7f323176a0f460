/** Letters that look like others, each before the one that it is taken for. */
const pairs = '0o1lilаaвbсcԁdеeһhіlјjкkӏlмmпnоoрpԛqгrѕsтtѵvԝwхxуyзzαaβbεeηnιlκkνvοoρpτtυuχxγyωwılſsɑaɡgℓløođd';
const shapes = new Map<string, string>();
const letters = [...pairs];
for (let i = 0; i < letters.length; i += 2) shapes.set(letters[i], letters[i + 1]);

/** Two names with one key look the same to a reader. */
export const nameKey = (name: string): string =>
  [...name.normalize('NFKC').toLowerCase()].map((letter) => shapes.get(letter) ?? letter).join('');

/** Who speaks under such a name is taken for the world itself. */
const offices = /系[统統]|公告|官方|客服|管理[员員]|[运運][营營]/;
const foreignOffices = new Set(['gm', 'admin', 'administrator', 'system', 'official', 'support'].map(nameKey));

/** Whether it belongs to those who run the world, however it is written. */
export function isOffice(name: string): boolean {
  const key = nameKey(name);
  // A digit stands for a letter, or for nothing but a number.
  const words = `${key} ${nameKey(name.replace(/\d/g, ' '))}`.split(/[^a-z]+/);
  return offices.test(key.replaceAll('·', '')) || words.some((word) => foreignOffices.has(word));
}

/** Letters, digits and the dot of foreign names; nothing that can't be seen, and no sign that is a whole sentence. */
export function isReadable(name: string): boolean {
  const plain = name.normalize('NFKC');
  return (
    /^[\p{L}\p{N}·]+$/u.test(name) && plain.length <= name.length && !/\p{Default_Ignorable_Code_Point}/u.test(plain)
  );
}

/** Signs that a stroke more or less tells apart. */
const twins = [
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
const twinOf = new Map(twins.flatMap((group) => [...group].map((sign) => [sign, group[0]] as const)));
const banner = (name: string): string => [...nameKey(name)].map((sign) => twinOf.get(sign) ?? sign).join('');

/** On a banner, from afar. */
export const looksLike = (one: string, other: string): boolean => banner(one) === banner(other);
