/** The folder of each effect type, in the order of their numbers in `EffectUtil`. */
const effectFolders = ['hit', 'locus', 'other', 'scene', 'uer', 'ui', 'wep', 'buff', 'monsters'];

export const GetEffectUrl = (type: number, index: number | string, appendDic = ''): string =>
  `res/animation/effect/${effectFolders[type]}/${appendDic}${index}`;
