import type { monsterBodies, npcBodies } from '../content/figures.ts';
import type { Gatherable } from '../content/gatherables.ts';
import { mapList, type PlaceName } from '../content/places.ts';
import { type CellPoint, cellOfFigure } from './ground.ts';

export interface NpcData {
  id: number;
  name: string;
  title: string;
  body: keyof typeof npcBodies;
  /** The monster's body that the NPC is shown with, for former enemies. */
  enemyBody?: keyof typeof monsterBodies;
  /** The key of another NPC, whose large picture is used for this one, too. */
  portraitNpc?: string;
  place: PlaceName;
  /** A cell, or the name of a figure in the map's painting, whose place the NPC takes. */
  cellOrFigure: string | CellPoint;
  /** The direction: 0 is up, then clockwise. */
  direction?: number;
  greeting: string;
  /** What the NPC says to a player who brings the cart of an escort. */
  escortText?: string;
}

const towerKeeper = (floor: number, greeting: string): NpcData => ({
  id: 1770 + floor,
  name: '守塔人',
  title: `第${floor}层`,
  body: 12,
  portraitNpc: 'monk',
  place: `tower${floor}` as PlaceName,
  cellOrFigure: 'tower keeper',
  greeting,
});

/** One for each floor of the old tower. They share a name and a picture. */
const towerKeepers = {
  keeper1: towerKeeper(1, '香未燃尽，你尚可回头。'),
  keeper2: towerKeeper(2, '这里有一本书写到你，只是没写结局。'),
  keeper3: towerKeeper(3, '每一柄剑，都在等一个没回来的人。'),
  keeper4: towerKeeper(4, '鼓响三声，楼上便知道有人来了。'),
  keeper5: towerKeeper(5, '花落在这一层，香在上一层。'),
  keeper6: towerKeeper(6, '脚下的玉，是来过的人磨亮的。'),
  keeper7: towerKeeper(7, '喝一杯再上去？上去的人都没喝。'),
  keeper8: towerKeeper(8, '这一层不点灯，灯要你自己带。'),
  keeper9: towerKeeper(9, '再往上就是天了。你带伞了吗？'),
};

/** All NPCs. `greeting` is the greeting over their heads. */
// biome-ignore format: one row, one line
const npcData = {
  master: { id: 1101, name: '陆听雨', title: '守卷人', body: 1, place: 'village', cellOrFigure: [41, 31], greeting: '雨声里有剑意，你可听见了？' },
  innkeeper: { id: 1102, name: '柳三娘', title: '听雨客栈', body: 6, place: 'village', cellOrFigure: 'innkeeper', greeting: '客官打尖还是住店？今日的桂花酿刚启封。' },
  merchant: { id: 1103, name: '钱多福', title: '布庄', body: 4, place: 'village', cellOrFigure: 'cloth merchant', greeting: '人靠衣装，少侠要不要换一身？' },
  apothecary: { id: 1104, name: '白芷', title: '药师', body: 3, place: 'village', cellOrFigure: 'apothecary', greeting: '刀伤三钱，剑伤五钱，情伤不治。' },
  smith: { id: 1105, name: '铁横山', title: '铁匠', body: 2, place: 'village', cellOrFigure: 'smith', greeting: '好铁不怕炼，好汉不怕打！' },
  ferryman: { id: 1106, name: '老渡', title: '船夫', body: 9, place: 'village', cellOrFigure: 'ferryman', greeting: '过了这条河，就是江湖。' },
  storyteller: { id: 1107, name: '说书人', title: '茶摊', body: 7, place: 'village', cellOrFigure: [34, 31], greeting: '上回说到，那《山河卷》一夜之间少了半壁……' },
  escort: { id: 1108, name: '镖头赵四海', title: '四海镖局', body: 5, place: 'village', cellOrFigure: [45, 30], greeting: '走镖走的是信义，不是路。' },
  bounty: { id: 1109, name: '捕头燕青山', title: '悬赏', body: 10, place: 'village', cellOrFigure: [43, 27], greeting: '榜上的人头，能者得之。' },
  woodcutter: { id: 1201, name: '阿木', title: '樵夫', body: 11, place: 'bamboo', cellOrFigure: 'woodcutter', greeting: '竹子开花那年，山上就来了强人。' },
  monk: { id: 1202, name: '了尘', title: '云游僧', body: 12, place: 'bamboo', cellOrFigure: 'wandering monk', greeting: '一花一世界，一墨一山河。' },
  waystation: { id: 1203, name: '镖师小何', title: '四海镖局', body: 13, place: 'bamboo', cellOrFigure: [33, 29], greeting: '货都在车上，少侠验过便好赶路。' },
  abbess: { id: 1301, name: '静云师太', title: '寒山寺住持', body: 8, place: 'snow', cellOrFigure: 'abbot', greeting: '雪落无声，人心有声。' },
  novice: { id: 1302, name: '小师太', title: '寒山寺', body: 14, place: 'snow', cellOrFigure: 'novice', greeting: '师父说，扫雪也是修行。' },
  hunter: { id: 1303, name: '石猛', title: '猎户', body: 15, place: 'snow', cellOrFigure: 'hunter', greeting: '雪地里的脚印，比人话可信。' },
  stationMaster: { id: 1304, name: '老驿丞', title: '寒山驿', body: 16, place: 'snow', cellOrFigure: [39, 41], greeting: '歇歇脚吧。信不急，人也别急。', escortText: '货到人齐，一件不少，好镖师！' },
  arenaMaster: { id: 1401, name: '沈月白', title: '揽月台主', body: 17, place: 'court', cellOrFigure: 'arena master', greeting: '上得此台，生死由剑，不由名。' },
  wineSeller: { id: 1402, name: '醉春', title: '酒娘', body: 18, place: 'court', cellOrFigure: 'wine seller', greeting: '赢了喝一碗，输了喝一坛。' },
  ninth: { id: 1403, name: '阿九', title: '忘过名字的人', body: 5, enemyBody: 13, portraitNpc: 'assassin', place: 'court', cellOrFigure: [25, 46], greeting: '我在练习写自己的名字，“九”字的钩总是写歪。' },
  harbourHost: { id: 1701, name: '海三娘', title: '望海楼', body: 18, portraitNpc: 'wineSeller', place: 'harbour', cellOrFigure: 'innkeeper', greeting: '潮来一船鱼，潮去一船客。客官从哪条船上来？' },
  helmsman: { id: 1702, name: '船老大', title: '碧波船帮', body: 9, portraitNpc: 'ferryman', place: 'harbour', cellOrFigure: 'ferryman', greeting: '风浪再大，也大不过人心里的浪。' },
  faceless: { id: 1703, name: '白先生', title: '守灯人', body: 17, enemyBody: 16, portraitNpc: 'whiteMaster', place: 'harbour', cellOrFigure: [45, 50], greeting: '风从海上来，不带任何人的名字。' },
  desertHost: { id: 1711, name: '沙里红', title: '驼铃客栈', body: 6, portraitNpc: 'innkeeper', place: 'desert', cellOrFigure: 'innkeeper', greeting: '进了大漠，水比银子值钱，命比水便宜。' },
  caravaneer: { id: 1712, name: '金驼主', title: '西行驼队', body: 4, portraitNpc: 'merchant', place: 'desert', cellOrFigure: 'caravan leader', greeting: '听见驼铃，就还没走错路。' },
  judge: { id: 1721, name: '独眼判官', title: '恶人榜', body: 10, place: 'redrock', cellOrFigure: 'wanted poster keeper', greeting: '谷里没有好人，只有还没被揭榜的人。' },
  croupier: { id: 1722, name: '铁面', title: '赌坊庄家', body: 10, enemyBody: 17, portraitNpc: 'ironFace', place: 'redrock', cellOrFigure: 'croupier', greeting: '买定离手，离了手就别回头。' },
  swordsmith: { id: 1731, name: '欧冶长', title: '铸剑师', body: 2, portraitNpc: 'smith', place: 'forge', cellOrFigure: 'smith', greeting: '好剑认人，不认价钱。' },
  captain: { id: 1741, name: '岳镇山', title: '禁军统领', body: 5, enemyBody: 18, portraitNpc: 'inkGeneral', place: 'imperial', cellOrFigure: 'captain of the guard', greeting: '天子脚下，刀剑入鞘。' },
  steward: { id: 1781, name: '云伯', title: '山庄总管', body: 16, portraitNpc: 'stationMaster', place: 'guild', cellOrFigure: 'steward', greeting: '山庄的灯总留一盏，给晚归的人。' },
  drillMaster: { id: 1782, name: '石镇岳', title: '武库教头', body: 5, portraitNpc: 'escort', place: 'guild', cellOrFigure: 'weapon master', greeting: '木桩不会还手，可它记得你每一次偷懒。' },
  weaver: { id: 1783, name: '绣云娘', title: '山庄织坊', body: 6, portraitNpc: 'innkeeper', place: 'guild', cellOrFigure: 'cloth merchant', greeting: '帮旗上的字，是我一针一针绣的。' },
  umpire: { id: 1791, name: '裴无争', title: '论剑台主', body: 17, portraitNpc: 'arenaMaster', place: 'platform', cellOrFigure: 'arena master', greeting: '天下第一？这座台上刻过的名字，都磨平了。' },
  ...towerKeepers,
  herald: { id: 1742, name: '宣旨官', title: '皇城', body: 7, portraitNpc: 'storyteller', place: 'imperial', cellOrFigure: 'herald', greeting: '圣上说，卷上的山河，也是山河。' },
} as const satisfies Record<string, NpcData>;

export type NpcName = keyof typeof npcData;

const allNpcsByName = new Map(
  (Object.entries(npcData) as [NpcName, NpcData][]).map(([name, one]) => [
    name,
    {
      ...one,
      portrait: one.portraitNpc ?? name,
      cell: typeof one.cellOrFigure === 'string' ? cellOfFigure(one.place, one.cellOrFigure) : one.cellOrFigure,
      map: mapList[one.place].id,
    },
  ]),
);
export const allNpcs = [...allNpcsByName.values()];
export const npcByName = (name: NpcName) => allNpcsByName.get(name)!;

/** Things to gather. To the client they are NPCs, too. */
export const gatherables = {
  bloodGrass: {
    id: 1150,
    name: '止血草',
    look: 'herb',
    place: 'village',
    cells: [
      [31, 52],
      [34, 52],
      [33, 54],
      [36, 54],
      [37, 52],
    ],
  },
  namePaper: {
    id: 1250,
    name: '写着名字的纸',
    look: 'scroll',
    place: 'bamboo',
    cells: [
      [51, 46],
      [47, 45],
      [55, 45],
      [49, 48],
      [53, 48],
    ],
  },
  foxTrail: {
    id: 1251,
    name: '狐狸叼落的纸',
    look: 'scroll',
    place: 'bamboo',
    cells: [
      [22, 24],
      [20, 23],
      [24, 23],
      [21, 26],
      [25, 25],
    ],
  },
  snowHerb: {
    id: 1351,
    name: '雪里青',
    look: 'snowHerb',
    place: 'snow',
    cells: [
      [27, 46],
      [29, 47],
      [31, 45],
      [33, 47],
      [30, 48],
    ],
  },
  nameCard: {
    id: 1450,
    name: '揉皱的名帖',
    look: 'scroll',
    place: 'court',
    cells: [
      [29, 43],
      [26, 41],
      [30, 40],
      [34, 39],
      [38, 42],
    ],
  },
  tideWord: {
    id: 1750,
    name: '潮水里的字',
    look: 'scroll',
    place: 'harbour',
    cells: [
      [38, 35],
      [34, 36],
      [31, 36],
      [43, 36],
      [48, 35],
    ],
  },
  burntLine: {
    id: 1760,
    name: '没烧尽的半句',
    look: 'scroll',
    place: 'desert',
    cells: [
      [39, 51],
      [36, 50],
      [42, 50],
      [34, 52],
      [45, 51],
    ],
  },
  bittenLetter: {
    id: 1352,
    name: '叼破的信',
    look: 'scroll',
    place: 'snow',
    cells: [
      [36, 51],
      [39, 53],
      [42, 51],
      [36, 54],
      [43, 54],
    ],
  },
  charcoal: {
    id: 1353,
    name: '雪里的炭',
    look: 'charcoal',
    place: 'snow',
    cells: [
      [36, 34],
      [38, 35],
      [34, 35],
      [32, 34],
      [35, 33],
    ],
  },
  oldCampfire: {
    id: 1354,
    name: '埋着的火堆',
    look: 'charcoal',
    place: 'snow',
    cells: [
      [31, 9],
      [28, 8],
      [33, 11],
      [30, 11],
      [26, 9],
    ],
  },
  tornScroll: { id: 1350, name: '山河卷残页', look: 'scroll', place: 'snow', cells: [[55, 30]] },
} as const satisfies Record<
  string,
  { id: number; name: string; look: Gatherable; place: PlaceName; cells: readonly CellPoint[] }
>;
