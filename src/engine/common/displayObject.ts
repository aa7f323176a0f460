import { Sprite } from '#platform/sprite';
import { WithDisplayLifecycle } from './displayNode';

/** A picture with the life of a `DisplayNode`. */
export class DisplayObject extends WithDisplayLifecycle(Sprite, 'DisplayObject') {}
