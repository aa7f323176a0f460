import type { Goods } from './cells.ts';
import { clothes, equipment, weapon } from './equipment.ts';
import { item } from './items.ts';
import type { FieldName } from './monsters.ts';
import type { gathered, PersonName } from './people.ts';

type Aim =
  | { talk: true }
  | { kill: FieldName; count: number }
  | { gather: keyof typeof gathered; count: number }
  /** A dungeon, by its number. */
  | { clear: number; called: string };

export interface Step {
  id: number;
  name: string;
  chapter: string;
  /** From this level on. */
  level: number;
  aim: Aim;
  /** Who takes the task in, and what he says then. */
  to: PersonName;
  says: string;
  gives?: readonly Goods[];
}

const rain = '听雨·山河残卷';
const bamboo = '竹海·黑风起';
const snow = '寒山·雪上空白';
const moon = '揽月·无字之人';
const talk = { talk: true } as const;

/** The main line, in order. Its numbers are known: some functions open with them, and two of them lead into the heart. */
// biome-ignore format: one row, one line
export const story: readonly Step[] = [
  { id: 10_001, name: '雨夜来客', chapter: rain, level: 1, aim: talk, to: 'master', says: '你醒了。昨夜的雨，把《山河卷》上的半壁江山洗成了白纸——从今往后，你便是新的守卷人。', gives: weapon(1) },
  { id: 10_002, name: '田里的墨迹', chapter: rain, level: 1, aim: { kill: 'boar', count: 5 }, to: 'master', says: '野猪身上沾着墨？卷上的走兽竟跑进了人间。此事不小，你去问问白芷。', gives: [[item.healing, 10]] },
  { id: 10_003, name: '问药', chapter: rain, level: 2, aim: talk, to: 'apothecary', says: '这墨带着药性，我得配些止血草来验。溪对岸就有，劳烦少侠跑一趟。', gives: clothes(1) },
  { id: 10_004, name: '溪边采药', chapter: rain, level: 3, aim: { gather: 'bloodGrass', count: 5 }, to: 'apothecary', says: '草汁一滴，墨便褪了……这不是墨，是字。有人把字从世上抹去了。', gives: [[equipment(1, 5)]] },
  { id: 10_005, name: '渡口水寇', chapter: rain, level: 4, aim: { kill: 'riverBandit', count: 8 }, to: 'ferryman', says: '少侠好身手！他们在河上搜一幅画，说是谁捡到残页，就把谁的名字也抹了。', gives: [[equipment(1, 3)], [equipment(1, 4)]] },
  { id: 10_006, name: '好铁不怕炼', chapter: rain, level: 6, aim: talk, to: 'smith', says: '要进竹海？把家伙拿来！铁某给你敲两锤。路上见着黑风寨的旗，别手软。', gives: [[item.forgingStone, 20]] },
  { id: 10_007, name: '翠微樵夫', chapter: bamboo, level: 8, aim: talk, to: 'woodcutter', says: '你也是来找那张纸的？山上的狐狸都疯了，见人就咬，先保住命再说吧。', gives: [[equipment(1, 2)]] },
  { id: 10_008, name: '疯狐', chapter: bamboo, level: 8, aim: { kill: 'fox', count: 8 }, to: 'woodcutter', says: '眼睛都是黑的，像滴了墨……谢了，少侠。寨子在竹海深处，沿着灯笼走。', gives: weapon(2) },
  { id: 10_009, name: '黑风寨前', chapter: bamboo, level: 11, aim: { kill: 'bandit', count: 10 }, to: 'woodcutter', says: '寨门开了！可领头的雷彪还在里面，他怀里总揣着一封信。', gives: clothes(2) },
  { id: 10_010, name: '雷彪授首', chapter: bamboo, level: 14, aim: { kill: 'chief', count: 1 }, to: 'monk', says: '信上无字？施主且把它凑近烛火……「无字门」三个字，贫僧以为世上再没人敢写了。', gives: [[equipment(2, 6)], [item.banditLetter]] },
  { id: 10_011, name: '一墨一山河', chapter: bamboo, level: 16, aim: talk, to: 'monk', says: '字是人心里的山水。无字门要天下人忘了自己的名字，忘了，便听话了。', gives: [[item.skillBook, 5]] },
  { id: 10_012, name: '墓园夜哨', chapter: bamboo, level: 17, aim: { kill: 'wordless', count: 10 }, to: 'monk', says: '他们在守墓，也在等你。你心里那团墨已经化开，今夜须闯一关。', gives: [[equipment(2, 7)], [equipment(2, 8)]] },
  { id: 10_030, name: '心魔', chapter: bamboo, level: 18, aim: { clear: 10_001, called: '战胜心魔' }, to: 'master', says: '能从自己心里走出来的人不多。你师公当年，便没有走出来。', gives: [[item.insight, 2]] },
  { id: 10_031, name: '北上寒山', chapter: snow, level: 20, aim: talk, to: 'hunter', says: '雪化不开，狼也不走。再往上就是寒山寺，可路让狼群给封了。', gives: weapon(3) },
  { id: 10_032, name: '狼径', chapter: snow, level: 21, aim: { kill: 'wolf', count: 10 }, to: 'hunter', says: '这下猎户们能回家过年了。师太托我带话：寺里的碑，一夜之间字全没了。', gives: [[equipment(3, 3)], [equipment(3, 4)]] },
  { id: 10_033, name: '鹿角上的霜', chapter: snow, level: 25, aim: { kill: 'deer', count: 10 }, to: 'novice', says: '鹿角磨的粉能让碑上的字显出来！师父在殿里等你。', gives: [[equipment(3, 5)]] },
  { id: 10_034, name: '雪虎吟风', chapter: snow, level: 30, aim: { kill: 'tiger', count: 8 }, to: 'abbess', says: '虎是卷上的虎，雪是卷上的雪。残页就在它们守着的高处。', gives: weapon(4) },
  { id: 10_035, name: '山河残页', chapter: snow, level: 33, aim: { gather: 'tornScroll', count: 1 }, to: 'abbess', says: '半壁江山，回来了一角。可是少侠，你照照这盆水——你的影子淡了。', gives: [[item.tornScroll]] },
  { id: 10_072, name: '心魔再临', chapter: snow, level: 34, aim: { clear: 10_002, called: '战胜心魔' }, to: 'abbess', says: '影子回来了。抹去你影子的人，在揽月台上设了擂。', gives: [[item.insight, 5]] },
  { id: 10_073, name: '揽月台', chapter: moon, level: 35, aim: talk, to: 'arenaMaster', says: '守卷人？台下那些蒙面人，没有一个说得出自己叫什么。你若赢了，便替他们把名字写回来。', gives: clothes(4) },
  { id: 10_074, name: '无名之剑', chapter: moon, level: 37, aim: { kill: 'duellist', count: 12 }, to: 'arenaMaster', says: '好！第一个想起自己名字的人哭了。白先生坐不住了，他在问鼎楼等你。', gives: [[equipment(4, 8)], [equipment(4, 9)]] },
  { id: 10_089, name: '问鼎第四层', chapter: moon, level: 40, aim: { clear: 17_004, called: '登上问鼎楼第四层' }, to: 'arenaMaster', says: '白先生只留下一张白纸。别急，江湖还长，纸总会被写满的。', gives: [[item.greatInsight]] },
  { id: 10_090, name: '落笔', chapter: moon, level: 42, aim: talk, to: 'master', says: '回来了？把笔拿稳。这一笔该怎么写，往后由你自己定。', gives: [[item.tornScroll], [item.boundGold, 500]] },
];
