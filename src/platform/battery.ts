interface Battery extends EventTarget {
  /** From 0 to 1. */
  level: number;
}

/** What the browser tells of the machine's battery, in percent; below 0 where it doesn't. */
export const battery = { charge: -1 };

const asked = (globalThis.navigator as { getBattery?(): Promise<Battery> } | undefined)?.getBattery?.();
asked?.then(
  (own) => {
    const read = () => void (battery.charge = Math.round(own.level * 100));
    own.addEventListener('levelchange', read);
    read();
  },
  () => {},
);
