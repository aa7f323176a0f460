import { QuickStandIn } from '../world/testing/quickStandIn';
import './play.page';

const quick = new QuickStandIn('li', 'secret');
export type Quick = typeof quick;
// The game looks for `window.quick` only at its start, after the host has answered.
Object.assign(window, { quick });
