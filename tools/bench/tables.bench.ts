import { deflateSync } from 'node:zlib';
import { BinStream } from '../../src/engine/net/binStream.ts';
import { Inflate } from '../../src/engine/net/inflate.ts';
import { Q_item } from '../../src/game/data/bean/items.ts';
import { table, WriteTable } from '../../src/game/data/table.ts';

const rowCount = 20_000;
const nameParts = ['赤霄', '青冥', '寒霜', '流云', '听雨', '问剑', '破军', '残月'];

function createItemRow(i: number): Record<string, unknown> {
  const name = `${nameParts[i % 8]}${nameParts[(i >> 3) % 8]}剑·${i}`;
  return {
    ...Object.fromEntries(
      Object.entries(Q_item.columns).map(([column, { name }]) => [column, name === 'Int' ? i % 7 : null]),
    ),
    q_id: 100_000 + i,
    q_name: name,
    q_sell_price: i * 13,
    q_cooldown: 1000,
    q_append: '武器',
    q_describe: `以玄铁铸成的${name}，剑身隐有寒光，相传出自听雨镇的老铁匠之手。`,
    q_output: '江湖历练、首领掉落',
    q_tiny_icon: 1000 + (i % 200),
  };
}

/** Returns the bytes in use after garbage collection, which frees buffers only after a moment. */
const measureUsedBytes = async () => {
  for (let i = 0; i < 3; i++) {
    global.gc?.();
    await new Promise((done) => setTimeout(done, 5));
  }
  const { heapUsed, arrayBuffers } = process.memoryUsage();
  return heapUsed + arrayBuffers;
};

async function measureReading(read: () => unknown): Promise<{ ms: number; bytes: number }> {
  let ms = Number.POSITIVE_INFINITY;
  for (let round = 0; round < 15; round++) {
    const start = performance.now();
    read();
    ms = Math.min(ms, performance.now() - start);
  }
  const bytesBefore = await measureUsedBytes();
  const keptResults = [read()];
  const bytes = (await measureUsedBytes()) - bytesBefore;
  keptResults.pop();
  return { ms, bytes };
}

export default async function bench() {
  if (!global.gc) {
    const { setFlagsFromString } = await import('node:v8');
    setFlagsFromString('--expose-gc');
    global.gc = (await import('node:vm')).runInNewContext('gc') as NodeJS.GCFunction;
  }
  const rows = Array.from({ length: rowCount }, (_, i) => createItemRow(i));
  const json = JSON.stringify(rows);
  const body = deflateSync(WriteTable(Q_item.columns, rows));
  const packedRows = deflateSync(body);
  rows.length = 0;

  const ours = await measureReading(() => {
    class Rows extends table('q_item', 'q_id', Q_item.columns) {}
    Rows.SetData(new BinStream(Inflate(Inflate(packedRows))));
    const list = Rows.GetList();
    if (list[rowCount - 1].q_id !== 100_000 + rowCount - 1 || !list[7].q_name) throw new Error('misread');
    return list;
  });
  const theirs = await measureReading(() => JSON.parse(json));
  return [
    { name: 'reading 20,000 item rows, compared with JSON.parse', ratio: theirs.ms / ours.ms, goal: 1 },
    { name: 'memory of 20,000 item rows, compared with JSON.parse', ratio: theirs.bytes / ours.bytes, goal: 2 },
  ];
}
