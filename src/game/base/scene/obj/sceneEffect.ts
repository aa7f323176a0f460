import { SceneActiveObject } from './sceneActiveObject';

/** An effect that the server puts on the map. */
export class SceneEffect extends SceneActiveObject {
  override Init(): void {
    super.Init();
    this.name = 'SceneEffect';
  }
}
