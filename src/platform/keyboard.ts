import { events } from './events';
import type { Node } from './node';

export interface KeyListener {
  down?(key: string): void;
  up?(key: string): void;
}

/** Keys by their usual names, and 'Back' for Escape and the browser's back. Heard while the node is in the scene. */
export function onKey(node: Node, listener: KeyListener): () => void {
  const stops = [
    events.on('keyDown', (key) => listener.down?.(key), node),
    events.on('keyUp', (key) => listener.up?.(key), node),
  ];
  return () => stops.forEach((stop) => stop());
}

const nameOf = (event: KeyboardEvent) => (event.key === 'Escape' ? 'Back' : event.key);

/** What is typed into a field is the field's matter. */
const isTyping = (event: KeyboardEvent) => event.target instanceof HTMLInputElement;

const down = (event: KeyboardEvent) => {
  if (!event.repeat && !isTyping(event)) events.emit('keyDown', nameOf(event));
};

const up = (event: KeyboardEvent) => {
  if (!isTyping(event)) events.emit('keyUp', nameOf(event));
};

/** One page of history is ours, so that going back reaches the game and not the page before it. */
const back = () => {
  history.pushState('game', '');
  events.emit('keyDown', 'Back');
  events.emit('keyUp', 'Back');
};

export function listenToKeys(signal: AbortSignal): void {
  window.addEventListener('keydown', down, { signal });
  window.addEventListener('keyup', up, { signal });
  window.addEventListener('popstate', back, { signal });
  if (history.state !== 'game') history.pushState('game', '');
}
