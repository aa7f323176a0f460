/** Letters that look like others, each before the one that it is taken for. */
const pairs = '0o1lilаaвbсcԁdеeһhіlјjкkӏlмmпnоoрpԛqгrѕsтtѵvԝwхxуyзzαaβbεeηnιlκkνvοoρpτtυuχxγyωwılſsɑaɡgℓløođd';
const shapes = new Map<string, string>();
const letters = [...pairs];
for (let i = 0; i < letters.length; i += 2) shapes.set(letters[i], letters[i + 1]);

export const nameLength = { least: 2, most: 12 };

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
