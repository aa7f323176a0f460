import { otherBrowsers } from '../test/webDriver.ts';
import { installPackages } from './chromium.ts';

// Installs the browsers other than Chromium in which `test/browsers.test.ts` tries the game. It skips missing ones.
const missing = otherBrowsers.filter(({ isInstalled }) => !isInstalled);
const reason = missing.length && installPackages(...missing.flatMap(({ packages }) => packages.split(' ')));
if (reason) console.log(`The game isn't tried in ${missing.map(({ name }) => name).join(' and ')}: ${reason}`);
