import { Node } from '#platform/node';

export class SceneTouchEffectLayer extends Node {}
