import { Sprite } from '#platform/sprite';
import { WithDisplayLifecycle } from './displayNode';

/** A picture that can be disposed of and pooled like a `DisplayNode`. */
export class DisplayObject extends WithDisplayLifecycle(Sprite, 'DisplayObject') {}
