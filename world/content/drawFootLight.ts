import { footLight } from '../art/effect/footLight.ts';
import { type Files, webp } from './files.ts';

export const drawFootLight = (): Files => ({ light: webp(footLight()) });
