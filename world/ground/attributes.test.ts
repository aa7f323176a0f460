import { expect, test, vi } from 'vitest';
import { RoleAttributes } from './attributes.ts';
import type { Role } from './role.ts';

test('a source that throws costs its own part of the attributes, and is logged', () => {
  const errors = vi.spyOn(console, 'error').mockImplementation(() => {});
  const attributes = new RoleAttributes();
  attributes.addSource('gear', () => {
    throw new Error('no such item');
  });
  attributes.addSource('titles', (_, sum) => sum.set(1, 60));
  expect(attributes.of({ level: 1 } as Role).get(1)).toBe(60);
  expect(errors).toHaveBeenCalledWith('attributes of gear:', new Error('no such item'));
});
