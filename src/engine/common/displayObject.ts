import { Sprite } from '#platform/sprite';
import { Displayed } from './displayNode';

/** A picture with the life of a `DisplayNode`. */
export class DisplayObject extends Displayed(Sprite, 'DisplayObject') {}
