/** Letters that look like others, each before the one that it is taken for. */
const pairs = '0o1lilаaвbсcԁdеeһhіlјjкkӏlмmпnоoрpԛqгrѕsтtѵvԝwхxуyзzαaβbεeηnιlκkνvοoρpτtυuχxγyωwılſsɑaɡgℓløođd';
const shapes = new Map<string, string>();
const letters = [...pairs];
for (let i = 0; i < letters.length; i += 2) shapes.set(letters[i], letters[i + 1]);

export const nameLength = { least: 2, most: 12 };

/** Two names with one key look the same to a reader. */
export const nameKey = (name: string): string =>
  [...name.normalize('NFKC').toLowerCase()].map((letter) => shapes.get(letter) ?? letter).join('');

/** Letters, digits and the dot of foreign names; nothing that can't be seen, and no sign that is a whole sentence. */
export function isReadable(name: string): boolean {
  const plain = name.normalize('NFKC');
  return (
    /^[\p{L}\p{N}·]+$/u.test(name) && plain.length <= name.length && !/\p{Default_Ignorable_Code_Point}/u.test(plain)
  );
}
