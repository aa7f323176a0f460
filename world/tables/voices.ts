import { bossOf } from './dungeon.ts';
import { type FieldName, field } from './monsters.ts';

/** When somebody dares to fight him, when half of his life is gone, and at the end. */
export type Voice = readonly [dared: string, hurt: string, beaten: string];

// biome-ignore format: one row, one line
const ofDungeons: Readonly<Record<number, Voice>> = {
  11001: ['这片竹子，一根竹一条命。你是第几根？', '好刀！……可惜我只认旧主。', '竹子……又要开花了……'],
  11002: ['大当家在睡觉，轻点打。', '你吵醒他了！', '完了……这个月的赏钱……'],
  11003: ['你杀过我一回，我记得。', '影子是砍不疼的！……怎么会疼？', '原来……我也会有影子……'],
  11004: ['嗷——老子一只眼，照样看得见你发抖！', '狼不怕疼，狼怕没有明天！', '崽儿们……散了吧……'],
  11005: ['山，封了。人，留下。', '雪下大些！再下大些！', '雪停了啊……'],
  11006: ['吼——', '吼！！', '呜……'],
  11007: ['灯灭了，就没有人记得谁动的手。', '你身上……有光？', '别点灯……我怕看见自己……'],
  11008: ['来，交上你的名字，换一页白纸。', '放肆！先生还没有讲完！', '此生……竟无一字……'],
  11009: ['先生不在，我替他写你。', '写坏了，重来。', '墨……干了……'],
  10013: ['我在石头里等了三百年，你拔得出来吗？', '有点力气！再来！', '拿去吧……剑归你了……'],
  13001: ['咴——！', '咴咴——！！', '（它低下头，肯让你骑了。）'],
  13002: ['火候未到，不许进炉！', '好铁！越打越亮！', '成了……你这块，成了……'],
  13003: ['子曰……你别打，让我说完！', '君子动口不动手！哎哟！', '有辱……斯文……'],
  13004: ['昂——！谁替我点的眼睛？', '云来！雨来！', '画龙的人……你回来了？'],
  13005: ['嘘……听见了吗？石头里有人敲门。', '这块是我的！都是我的！', '门……开了……'],
  13006: ['施主，借书要还。', '阿弥陀佛，贫僧要还手了。', '你带走吧……抄完……记得还……'],
  15001: ['看得起我的宝贝，就拿命来换。', '加价！我加价！', '亏了……亏大了……'],
  15002: ['楼上请。下不下得来，看你本事。', '别碰那只瓶子！', '碎了就碎了吧……'],
  15003: ['一万金，买你转身就走。', '两万！三万！', '原来真有……买不来的……'],
  10001: ['你不是人，你是一滴没干的墨。', '你想要的，我都要！给我！', '你赢了……那我是谁？'],
  10002: ['他们都骗你。你不恨吗？', '恨啊！你倒是恨啊！', '……原来不恨，也能活。'],
};

// biome-ignore format: one row, one line
const ofLands: Partial<Record<FieldName, Voice>> = {
  glutton: ['年夜饭？开饭啦！', '别打肚子！别打肚子！', '嗝……还没吃饱……'],
  chief: ['黑风寨的地界，留下买路钱！', '弟兄们，并肩子上！', '信……别看那封信……'],
  fireTiger: ['吼——！', '（它脚下的雪化开了。）', '呜……'],
  whiteMaster: ['赏月的人不带剑。你不是来赏月的。', '好身手。你师父，也是这么输给我的。', '月亮……原来也是画的……'],
  seaKing: ['龙王的船，也是你上得的？', '起浪！把他给我淹了！', '潮……退了……'],
  wicked: ['我这只手，写过一道假诏。', '左手刀，右手悔！', '它……早就不疼了……'],
  brokenSword: ['剑断了，将军没断。', '全军——只剩我，也叫全军！', '收兵……收兵了……'],
  chamberlain: ['圣上歇了。咱家，不歇。', '放肆！惊了圣驾！', '咱家……替他磕了一辈子头……'],
};

/** Floors of the tower are kept by people of few words. */
const ofTower: Voice = ['上楼，先过我。', '有几分意思。', '请上楼。'];
const floors = Array.from({ length: 20 }, (_, i) => [bossOf(17_001 + i), ofTower] as const);

/** Leaders speak; by the numbers of their kinds. */
export const voices: ReadonlyMap<number, Voice> = new Map([
  ...Object.entries(ofDungeons).map(([zone, voice]) => [bossOf(Number(zone)), voice] as const),
  ...Object.entries(ofLands).map(([name, voice]) => [field(name as FieldName).id, voice] as const),
  ...floors,
]);
