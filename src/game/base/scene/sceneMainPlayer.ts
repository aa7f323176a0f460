import { DisplayNode } from '#engine/common/displayNode';

/** The local player's own figure. */
export class SceneMainPlayer extends DisplayNode {}
