/** The families of effects, in the order of their numbers: the folders that hold their pictures. */
const folders = ['hit', 'locus', 'other', 'scene', 'uer', 'ui', 'wep', 'buff', 'monsters'];

export const GetEffectUrl = (type: number, index: number | string, appendDic = ''): string =>
  `res/animation/effect/${folders[type]}/${appendDic}${index}`;
