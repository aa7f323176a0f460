type Test = (item: unknown, index: number, list: readonly unknown[]) => unknown;

function findLastIndex(this: readonly unknown[], isWanted: Test): number {
  let index = this.length - 1;
  while (index >= 0 && !isWanted(this[index], index, this)) index--;
  return index;
}

function findLast(this: readonly unknown[], isWanted: Test): unknown {
  return this[findLastIndex.call(this, isWanted)];
}

// Adds these functions to lists where the browser lacks them: Firefox before 104, and all with a Chromium before 97.
for (const [name, value] of Object.entries({ findLast, findLastIndex }))
  if (!(name in Array.prototype))
    Object.defineProperty(Array.prototype, name, { value, writable: true, configurable: true });

export {};
