import { footLight } from '../art/effect/footLight.ts';
import { type Files, png } from './files.ts';

export const drawFootLight = (): Files => ({ light: png(footLight()) });
