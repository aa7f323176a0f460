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

/** Keys that are down, by their place on the keyboard: with another key held, one may come up under another name. */
const pressed = new Map<string, string>();

function down(event: KeyboardEvent): void {
  // What is typed into a field is the field's matter.
  if (event.target instanceof HTMLInputElement || event.target instanceof HTMLTextAreaElement) return;
  // It would leave the page for the browser's own buttons.
  if (event.key === 'Tab') event.preventDefault();
  if (event.repeat) return;
  const name = event.key === 'Escape' ? 'Back' : event.key;
  pressed.set(event.code, name);
  events.emit('keyDown', name);
}

function up({ code }: { code: string }): void {
  const name = pressed.get(code);
  if (pressed.delete(code)) events.emit('keyUp', name);
}

/** Another window has the keys now; nobody would hear them come up. */
const releaseAll = () => [...pressed.keys()].forEach((code) => up({ code }));

/** One page of history is ours, so that going back reaches the game and not the page before it. */
const back = () => {
  history.pushState('game', '');
  events.emit('keyDown', 'Back');
  events.emit('keyUp', 'Back');
};

export function listenToKeys(signal: AbortSignal): void {
  window.addEventListener('keydown', down, { signal });
  window.addEventListener('keyup', up, { signal });
  window.addEventListener('blur', releaseAll, { signal });
  window.addEventListener('popstate', back, { signal });
  if (history.state !== 'game') history.pushState('game', '');
}
