import { Packr } from 'msgpackr';
import protobuf from 'protobufjs';
import { BinStream } from '../../src/engine/net/binStream.ts';
import { Byte, Id, list, Short, Str, VarInt, VarLong } from '../../src/engine/net/codec.ts';
import { Long } from '../../src/engine/net/long.ts';
import { Position } from '../../src/engine/net/position.ts';
import { protocol } from '../../src/game/net/protocol.ts';
import { patch } from '../../test/patch.ts';

const { record, received } = protocol({ module: 101, manager: 'map' });

class Figure extends record({
  id: Id,
  name: Str,
  guild: Str,
  title: Str,
  job: Byte,
  sex: Byte,
  level: VarInt,
  hp: VarInt,
  maxHp: VarInt,
  mp: VarInt,
  speed: VarInt,
  power: VarLong,
  weapon: VarInt,
  clothes: VarInt,
  wing: VarInt,
  horse: VarInt,
  state: VarInt,
  direction: Byte,
  position: Position,
  team: Short,
  steps: list(Byte),
}) {}
class Round extends received(101125, { line: VarInt, figures: list(Figure) }) {}

const familyNames = '赵钱孙李周吴郑王冯陈褚卫蒋沈韩杨';
const givenNames = '清风明月长安云鹤听雨问剑青山';

function createFigures(): Figure[] {
  return Array.from({ length: 200 }, (_, i) => {
    const figure = new Figure();
    figure.id = new Long(0x10000000000 + i * 7919);
    figure.name = familyNames[i % 16] + givenNames[(i * 5) % 14] + givenNames[(i * 3 + 1) % 14];
    figure.guild = i % 3 ? `听雪楼${i % 7}` : null;
    figure.title = i % 4 ? '一代宗师' : null;
    patch(figure, {
      job: (i % 4) + 1,
      sex: (i % 2) + 1,
      level: 30 + (i % 70),
      hp: 8000 + i * 37,
      maxHp: 16000 + i * 37,
    });
    patch(figure, {
      mp: 1000 + i,
      speed: 240,
      power: 1286540 + i * 991,
      weapon: 1000 + (i % 20),
      clothes: 2000 + (i % 20),
    });
    patch(figure, {
      wing: i % 9,
      horse: i % 12,
      state: i * 64,
      direction: i % 8,
      team: i % 50,
      steps: [99, 2, 35 + (i % 9)],
    });
    figure.position = new Position(1000 + i * 11, 900 + i * 7);
    return figure;
  });
}

const protobufType = protobuf
  .parse(`syntax = "proto3";
message Position { sint32 x = 1; sint32 y = 2; }
message Figure { fixed64 id = 1; string name = 2; string guild = 3; string title = 4; uint32 job = 5; uint32 sex = 6; int32 level = 7;
  int32 hp = 8; int32 maxHp = 9; int32 mp = 10; int32 speed = 11; uint64 power = 12; int32 weapon = 13; int32 clothes = 14; int32 wing = 15;
  int32 horse = 16; int32 state = 17; uint32 direction = 18; Position position = 19; int32 team = 20; bytes steps = 21; }
message Round { int32 line = 1; repeated Figure figures = 2; }`)
  .root.lookupType('Round');

/** Returns the shortest time of many short runs, which nothing else has delayed. */
function measureBestMs(action: () => unknown): number {
  let bestMs = Number.POSITIVE_INFINITY;
  for (let round = 0; round < 60; round++) {
    const start = performance.now();
    for (let i = 0; i < 10; i++) action();
    bestMs = Math.min(bestMs, performance.now() - start);
  }
  return bestMs;
}

export default async function bench() {
  const round = new Round();
  round.line = 1;
  round.figures = createFigures();
  const plainObject = {
    line: 1,
    figures: round.figures.map((figure) => ({
      ...figure,
      id: { low: figure.id.lValue | 0, high: figure.id.hValue, unsigned: true },
      guild: figure.guild ?? '',
      title: figure.title ?? '',
      position: { x: figure.position.x, y: figure.position.y },
      steps: Uint8Array.from(figure.steps),
    })),
  };
  const protobufMessage = protobufType.create(plainObject);
  const packr = new Packr({ useRecords: true });
  const packrObject = {
    line: 1,
    figures: plainObject.figures.map((figure) => ({ ...figure, id: BigInt(figure.id.low), steps: [...figure.steps] })),
  };

  const stream = new BinStream();
  const copyWithOurs = () => {
    stream.Clear();
    round.writing(stream);
    const copy = new Round();
    copy.reading(new BinStream(stream.Bytes()));
    return copy;
  };
  const copyWithProtobuf = () => protobufType.decode(protobufType.encode(protobufMessage).finish());
  const copyWithPackr = () => packr.unpack(packr.pack(packrObject));
  for (let warmUpRound = 0; warmUpRound < 3; warmUpRound++)
    for (const copyMessage of [copyWithOurs, copyWithProtobuf, copyWithPackr]) measureBestMs(copyMessage);
  const ourMs = measureBestMs(copyWithOurs);
  return [
    {
      name: 'a message with 200 players, compared with protobufjs',
      ratio: measureBestMs(copyWithProtobuf) / ourMs,
      goal: 2,
    },
    {
      name: 'a message with 200 players, compared with msgpackr with records',
      ratio: measureBestMs(copyWithPackr) / ourMs,
      goal: 1,
    },
  ];
}
