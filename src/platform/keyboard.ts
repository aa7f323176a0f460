import { events } from './events';
import type { Node } from './node';

export interface KeyListener {
  down?(key: string): void;
  up?(key: string): void;
}

/**
 * Listens to keys while the node is in the scene. They have their names in `KeyboardEvent.key`; Escape and the
 * browser's back button are 'Back'. Returns a function that removes the listener.
 */
export function onKey(node: Node, listener: KeyListener): () => void {
  const removers = [
    events.on('keyDown', (key) => listener.down?.(key), node),
    events.on('keyUp', (key) => listener.up?.(key), node),
  ];
  return () => removers.forEach((remove) => remove());
}

/** Names of the pressed keys by their `code`, since a key may come up under another name if Shift has changed. */
const pressed = new Map<string, string>();

function onKeyDown(event: KeyboardEvent): void {
  // Ignores what is typed into an input field.
  if (event.target instanceof HTMLInputElement || event.target instanceof HTMLTextAreaElement) return;
  // The focus would move to the browser's own buttons.
  if (event.key === 'Tab') event.preventDefault();
  if (event.repeat) return;
  const name = event.key === 'Escape' ? 'Back' : event.key;
  pressed.set(event.code, name);
  events.emit('keyDown', name);
}

function onKeyUp({ code }: { code: string }): void {
  const name = pressed.get(code);
  if (pressed.delete(code)) events.emit('keyUp', name);
  if (name === 'Meta') releaseAll();
}

/** Keys come up unnoticed when the window loses the focus, and on a Mac also while Command is held. */
const releaseAll = () => [...pressed.keys()].forEach((code) => onKeyUp({ code }));

/**
 * The page has two history entries, and the game stays at the second: the browser's back button leads to the first,
 * which counts as the Back key. The game then steps forward and adds no entry, since browsers skip those that were added
 * without a touch: the next press would leave the page.
 */
const onHistoryStep = ({ state }: PopStateEvent) => {
  if (state === 'game') return;
  history.forward();
  events.emit('keyDown', 'Back');
  events.emit('keyUp', 'Back');
};

export function listenToKeys(signal: AbortSignal): void {
  window.addEventListener('keydown', onKeyDown, { signal });
  window.addEventListener('keyup', onKeyUp, { signal });
  window.addEventListener('blur', releaseAll, { signal });
  window.addEventListener('popstate', onHistoryStep, { signal });
  if (history.state !== 'game') history.pushState('game', '');
}
