import { QuickStandIn } from '../world/testing/quickStandIn';
import './play.page';

const quick = new QuickStandIn('li', 'secret');
export type Quick = typeof quick;
// The game looks for it only when it starts, after its host has answered.
Object.assign(window, { quick });
