/// <reference types="vite/client" />
import '#platform/headless';
import { expect, test, vi } from 'vitest';
import type { MUIPanel } from '#engine/ui/base/panel';
import type { Controls, ViewClass } from '#engine/ui/base/view';
import { createTestStage } from '../../../test/stage.ts';

type AnyView = ViewClass<Controls, MUIPanel>;

const files = import.meta.glob<Record<string, AnyView>>([
  './**/*.ts',
  '!./**/*.test.ts',

  '../../../tools/gallery/samples.ts',
]);

test('every view finds its controls in its layout', async () => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  await createTestStage();
  const loaded = await Promise.all(Object.values(files).map((load) => load()));
  const views = loaded.flatMap((file) => Object.entries(file).filter(([, View]) => View?.url));
  const faults = views.flatMap(([name, View]) => {
    const panel = new View() as MUIPanel & Record<string, unknown>;
    panel.LoadPanel(undefined, () => {});
    if (!panel.jsonobj) return [`${name} has no layout ${View.url}`];
    return Object.entries(View.controls)
      .filter(([id, Control]) => !(panel[id] instanceof Control))
      .map(([id]) => `${name} has no ${id} of its kind`);
  });
  expect(faults).toEqual([]);
});
