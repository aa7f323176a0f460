import type { Container, Matrix } from 'pixi.js';

/** Is told of every change of a position: the renderer's own way, which its types keep to themselves. */
interface Observer {
  _onUpdate(position?: unknown): void;
}

interface Place {
  _observer: Observer;
  /** Who isn't told meanwhile, and for how many views. */
  waiting?: Observer;
  silences?: number;
}

interface Placed {
  _position: Place;
  _didContainerChangeTick: number;
}

const placed = (view: Container) => view as unknown as Placed;
const nobody: Observer = { _onUpdate: () => {} };

/** Gives a view the other's position: moving one moves both. */
export function sharePlace(view: Container, other: Container): void {
  const place = placed(other)._position;
  const { _observer: first } = place;
  placed(view)._position = place;
  place._observer = {
    _onUpdate(position) {
      first._onUpdate(position);
      (view as unknown as Observer)._onUpdate(position);
    },
  };
}

/** Where a view is read in every frame, nobody needs to be told that it moves. */
export function silence(view: Container): void {
  const place = placed(view)._position;
  place.silences = (place.silences ?? 0) + 1;
  if (place.silences > 1) return;
  place.waiting = place._observer;
  place._observer = nobody;
}

export function unsilence(view: Container): void {
  const place = placed(view)._position;
  if (--place.silences! === 0) place._observer = place.waiting!;
}

/** As it is now, also of a view that moves silently. */
export function transformOf(view: Container): Matrix {
  placed(view)._didContainerChangeTick++;
  view.updateLocalTransform();
  return view.localTransform;
}
