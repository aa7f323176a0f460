interface Battery extends EventTarget {
  /** From 0 to 1. */
  level: number;
}

/** The battery's charge in percent; below 0 if the browser doesn't tell. */
export const battery = { charge: -1 };

const asked = (globalThis.navigator as { getBattery?(): Promise<Battery> } | undefined)?.getBattery?.();
asked?.then(
  (manager) => {
    const read = () => void (battery.charge = Math.round(manager.level * 100));
    manager.addEventListener('levelchange', read);
    read();
  },
  () => {},
);
