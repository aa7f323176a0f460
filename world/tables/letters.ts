import { disguisePill, maskOf } from './disguises.ts';
import { divineFeed } from './divine.ts';
import { item } from './items.ts';
import { lineMaterial } from './lines.ts';
import { cloakCloth, clothOf, petBell } from './looks.ts';
import { person } from './people.ts';

/** What people write to a role, by the level at which they do. */
export interface Correspondence {
  level: number;
  from: ReturnType<typeof person>;
  title: string;
  text: string;
  goods: readonly (readonly [model: number, num: number])[];
}

const letter = (
  level: number,
  from: Parameters<typeof person>[0],
  title: string,
  text: string,
  ...goods: Correspondence['goods'][number][]
): Correspondence => ({ level, from: person(from), title, text, goods });

export const letters: readonly Correspondence[] = [
  letter(
    1,
    'master',
    '初入江湖',
    '你既踏进听雨镇，便算半个江湖人了。\n行囊里的东西先用着，别省。剑不够快，就多挥几次；人看不清，就多听几句。\n雨停之前，来井边找我。',
    [item.healing, 10],
    [item.boundGold, 100],
  ),
  letter(
    10,
    'innkeeper',
    '桂花酿开封了',
    '少侠，听说你在镇外教训了那帮山贼，半条街都在说。\n桥头埋的桂花酿今日启封，给你留了一坛，另备下些盘缠。累了就回来坐坐，酒钱记我账上。',
    [item.attackElixir, 2],
    [item.boundGold, 200],
  ),
  letter(
    12,
    'monk',
    '坐忘',
    '施主赶路太急，剑也跟着急。\n贫僧有个笨法子：睡前点一炷香，人歇着，心还在练。醒来时，总比昨日多懂一招。香赠你两炷，灯就不必留了。',
    [item.offlineIncense, 2],
  ),
  letter(
    12,
    'waystation',
    '那匹枣红马，吃得惯吗',
    '少侠，镖局的伙计都说，那马一驮上您就不认我们了。\n它嘴刁，只吃这个。喂勤些，它会变样的，赵镖头那匹就是这么养出来的，如今连云都踩得住。',
    [lineMaterial(1), 30],
  ),
  letter(
    13,
    'master',
    '换身衣裳',
    '昨日在井边见你，袖口短了两寸。个子长了，自己不知道？\n箱底有我年轻时的一身旧衣，洗干净了，寄给你。穿旧的不丢人，穿脏的才丢人。',
    [clothOf('听雨初见'), 1],
  ),
  letter(
    15,
    'smith',
    '好铁给你留着',
    '你那把剑的豁口，隔着三条街我都瞧见了。\n这几块石头拿去，来我炉边敲两锤，剑就是新的。别跟我客气，客气我就收钱了。',
    [item.forgingStone, 15],
  ),
  letter(
    18,
    'smith',
    '剑会发光，不是眼花',
    '你腰里那把剑，夜里自己亮，是不是？别怕，是剑认了主。\n铺子后头还剩些火晶，喂给它。等它换了光，拿来我瞧瞧，这辈子我还没打出过一把。',
    [lineMaterial(2), 20],
  ),
  letter(
    20,
    'apothecary',
    '刀伤三钱，剑伤五钱',
    '近来林子里不太平，抬回来的人一日比一日多。\n药你先拿着，不算钱。只一条：活着回来，让我看看伤口收得好不好。',
    [item.healing2, 20],
    [item.defenceElixir, 2],
  ),
  letter(
    22,
    'storyteller',
    '戏班留下的箱子',
    '城隍庙前唱戏的班子散了，箱子抵了我三个月的茶钱。打开一看，全是脸。\n有一张红衣的，扮过女侠，满堂彩。你拿去戴，别说是我给的——说书人的底，不能露。',
    [maskOf('红衣女侠'), 1],
    [disguisePill, 20],
  ),
  letter(
    22,
    'storyteller',
    '有个孩子在找先生',
    '说书摊前蹲着个孩子，抱一根比他还高的墨，谁问都只说一句：我家先生会写字，也会打架。\n老朽一听，这说的不就是您么？他饭量小，爱吃这个。',
    [lineMaterial(3), 20],
  ),
  letter(
    24,
    'apothecary',
    '它不肯吃药，只肯跟你',
    '雪地里捡来的小狐狸，腿伤养好了，赶也赶不走，整日蹲在门槛上望着镇口。\n我问它等谁，它叼来了你落下的药包。铃铛给你，摇一摇，它就来。',
    [petBell(1), 1],
  ),
  letter(
    25,
    'woodcutter',
    '竹子又开花了',
    '俺不会写字，这信是托镖师小何写的。\n竹海西边的花谢了，山上的人也散了不少，都说是你的功劳。俺砍了根好竹子，小何说你用不上，就换成了书。',
    [item.skillBook, 6],
  ),
  letter(
    28,
    'storyteller',
    '且听下回分解',
    '近日茶摊上说的全是你。只是有位客官嫌你的名号不够响，拍了桌子。\n名字是自己的，响不响也由自己。这张帖子你留着，哪天想换个叫法，我这醒木就跟着改口。',
    [item.renameCard, 1],
  ),
  letter(28, 'hunter', '山上冷', '我缝了件披风，红的，雪里好找人。\n针脚丑，暖和。', [cloakCloth(1), 1]),
  letter(
    30,
    'escort',
    '镖银已结清',
    '走镖的规矩，人情要还在明处。\n上回你顺手救下的那趟镖，东家多给了一成，四海镖局不敢独吞。哪日想走一趟镖，报我赵四海的名字。',
    [item.supplyToken, 2],
    [item.boundGold, 500],
  ),
  letter(
    32,
    'monk',
    '壁上少了一条龙',
    '贫僧寺中旧壁，昨夜少了一条龙。点过睛的，自会寻人。\n它若绕着施主转，便是与施主有缘。此丹是当年画它的朱砂所制。',
    [lineMaterial(5), 20],
  ),
  letter(
    34,
    'escort',
    '给书童寻了头脚力',
    '您那小书童走一步蹦两步，瞧着都替他累。\n镖局有头小驴，脾气好，驮得动他，也驮得动他那些书。草料一并奉上，不收您钱。',
    [lineMaterial(4), 20],
  ),
  letter(
    35,
    'monk',
    '一花一世界',
    '施主别来无恙。\n贫僧行至寒山，见雪中有一行足印，走得急，却没有踩坏一株草。想来是施主。前路风大，此物或可御寒。',
    [item.greatInsight, 1],
  ),
  letter(
    36,
    'arenaMaster',
    '出剑之前',
    '我见你在台下看人比武，手指一直在动。\n招不在手上，在心里那本书上。这些心得我用不着了，你翻完它，再来台上找我。',
    [lineMaterial(6), 20],
  ),
  letter(
    40,
    'hunter',
    '雪地里的脚印',
    '那头白狼王我追了七年，你三个时辰就办了。我服。\n坐骑爱吃这个，比草料管用。下回上山，叫我。',
    [lineMaterial(1), 20],
  ),
  letter(46, 'abbess', '步步生莲', '雪地里，施主走过的地方开了花。\n莫回头看，花便一直开。此物可养足下之花。', [
    lineMaterial(8),
    20,
  ]),
  letter(
    45,
    'wineSeller',
    '一碗酒，两副身骨',
    '昨夜台下有人赌你若换了身骨，剑还认不认得你。我押了认得。\n西域客商抵酒钱的东西，我留着没用。你若有胆试，赢了回来喝一碗，输了喝一坛。',
    [item.changeCard, 1],
  ),
  letter(
    45,
    'smith',
    '四把剑的名字',
    '昨夜炉子自己着了，火里响了四声，像有人点名：湛卢、赤霄、承影、纯钧。\n都是死了千年的剑。它们问我要吃的，我一个打铁的哪有？只有这点砂，你拿去试试。',
    [divineFeed(1, 0), 20],
    [divineFeed(1, 1), 2],
  ),
  letter(
    50,
    'abbess',
    '雪落无声',
    '寺里的钟修好了，第一声是为你敲的。\n你带回的残页，已与旧卷对上。画里那座桥，桥上原该有一个人。你若想知道是谁，便来。',
    [item.exchangeToken, 2],
    [item.revival, 5],
  ),
  letter(
    50,
    'master',
    '起手第一式',
    '当年我教你握笔，你偏要当剑使。如今看来，是我教错了，还是你学对了？\n笔也好，剑也好，起手都是一横。把这一横写满九遍，你就懂了。',
    [lineMaterial(9), 20],
  ),
  letter(
    54,
    'smith',
    '剑里住了个姑娘',
    '你别笑我。昨夜我给你磨剑，磨着磨着，有人说"轻点"。\n是剑里的。她说她叫小青，要吃露水。我这儿只有这个，你拿去哄哄她。',
    [lineMaterial(10), 20],
  ),
  letter(
    58,
    'master',
    '墨还没干',
    '残卷上的墨，二十年了，昨夜又湿了。我拿它染了一匹布，裁成衣裳，晾在院里。\n今早去收，袖子上多了一座山。你替我看看，是哪一座。',
    [clothOf('墨染山河'), 1],
  ),
  letter(
    60,
    'arenaMaster',
    '揽月台等你',
    '江湖上人人有名，台上只有输赢。\n我看过你出剑，收得比出得好，这样的人不多。月圆之夜，台上灯笼为你留着。',
    [item.insight, 5],
    [item.boundGold, 1000],
  ),
];
