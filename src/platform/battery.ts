interface Battery extends EventTarget {
  /** From 0 to 1. */
  level: number;
}

/** The battery's charge in percent; below 0 if the browser doesn't tell. */
export const battery = { percent: -1 };

const request = (globalThis.navigator as { getBattery?(): Promise<Battery> } | undefined)?.getBattery?.();
request?.then(
  (manager) => {
    const update = () => void (battery.percent = Math.round(manager.level * 100));
    manager.addEventListener('levelchange', update);
    update();
  },
  () => {},
);
