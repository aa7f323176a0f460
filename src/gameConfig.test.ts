/*
 * Each case sets a build type and addresses, runs `ApplyPresets`, and compares the resulting list
 * and current server.
 */
import { expect, test } from 'vitest';
import { patch } from '../test/patch.ts';
import { ApplyPresets, GameConfig, type ServerRecord } from './gameConfig';

/**
 * Appears in the result only when the presets leave the list alone.
 */
const given = [{ NAME: 'given' }] as ServerRecord[];
const addresses = {
  开发3服: { SERVER_IP: '10.0.0.3', SERVER_ID: 30 },
  手游测试服: { SERVER_IP: '10.0.0.1' },
  版署服: { SERVER_IP: '10.0.0.2' },
};

// In type 6, 开发3服 is second among the servers found, but its own `SERVER_ID` 30 is spread last and
// wins over the computed number.
test.each([
  ['review', 1, addresses, ['版署服 10.0.0.2:8000 1'], '版署服'],
  [
    'test with developer servers',
    6,
    addresses,
    ['手游测试服 10.0.0.1:8040 1', '开发3服 10.0.0.3:7777 30'],
    '手游测试服',
  ],
  ['ordinary', 3, addresses, ['given undefined:undefined undefined'], undefined],
  ['review without addresses', 1, undefined, ['given undefined:undefined undefined'], undefined],
])('servers of a build type: %s', (_, type, presetServers, servers, current) => {
  patch(GameConfig, { type, presetServers, serverList: given, current: undefined });
  ApplyPresets();
  const shown = GameConfig.serverList.map((one) => `${one.NAME} ${one.SERVER_IP}:${one.SERVER_PORT} ${one.SERVER_ID}`);
  expect([shown, GameConfig.current?.NAME]).toEqual([servers, current]);
});
