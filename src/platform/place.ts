import type { Container, Matrix } from 'pixi.js';

// Private fields of PixiJS.

/** Is called at each change of a position. */
interface Observer {
  _onUpdate(position?: unknown): void;
}

interface Position {
  _observer: Observer;
  /** The observer while it isn't called. */
  silenced?: Observer;
  /** How many of the views that share the position are silenced. */
  silences?: number;
}

interface Internals {
  _position: Position;
  _didContainerChangeTick: number;
}

const internalsOf = (view: Container) => view as unknown as Internals;
const noObserver: Observer = { _onUpdate: () => {} };

/** Gives a view the other's position: moving one moves both. */
export function sharePlace(view: Container, other: Container): void {
  const place = internalsOf(other)._position;
  const { _observer: first } = place;
  internalsOf(view)._position = place;
  place._observer = {
    _onUpdate(position) {
      first._onUpdate(position);
      (view as unknown as Observer)._onUpdate(position);
    },
  };
}

/** Keeps PixiJS from hearing that a view moves, for views whose position is read in every frame. */
export function silence(view: Container): void {
  const place = internalsOf(view)._position;
  place.silences = (place.silences ?? 0) + 1;
  if (place.silences > 1) return;
  place.silenced = place._observer;
  place._observer = noObserver;
}

export function unsilence(view: Container): void {
  const place = internalsOf(view)._position;
  if (--place.silences! === 0) place._observer = place.silenced!;
}

/** The view's current local transform, also if it is silenced. */
export function transformOf(view: Container): Matrix {
  internalsOf(view)._didContainerChangeTick++;
  view.updateLocalTransform();
  return view.localTransform;
}
