import { Node } from './node';

/** The root of everything shown: it fills the window. */
export class Scene extends Node {}
