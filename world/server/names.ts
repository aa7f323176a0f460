/** Foreign letters that look like ours, each before the one that it is taken for. */
const pairs = 'аaвbсcԁdеeһhіiјjкkӏlмmпnоoрpԛqгrѕsтtѵvԝwхxуyзzαaβbεeηnιiκkνvοoρpτtυuχxγyωwıiſsɑaɡgℓløođd';
const shapes = new Map<string, string>();
const letters = [...pairs];
for (let i = 0; i < letters.length; i += 2) shapes.set(letters[i], letters[i + 1]);

export const nameLength = { least: 2, most: 12 };

/** Two names with one key look the same to a reader. */
export const nameKey = (name: string): string =>
  [...name.normalize('NFKC').toLowerCase()].map((letter) => shapes.get(letter) ?? letter).join('');

/** Letters, digits and the dot of foreign names; nothing that can't be seen. */
export const isReadable = (name: string): boolean =>
  /^[\p{L}\p{N}·]+$/u.test(name) && !/\p{Default_Ignorable_Code_Point}/u.test(name.normalize('NFKC'));
