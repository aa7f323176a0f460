import type { NpcName } from './people.ts';
import type { Goal } from './story.ts';

interface NpcTalk {
  to: NpcName;
  text: string;
}

export interface Interlude {
  level: number;
  name: string;
  /** In each scene the player talks to an NPC, does what the NPC asks for, and hunts monsters of the own level. */
  scenes: readonly (NpcTalk & Goal & { huntGoalText: string })[];
  lastTalk: NpcTalk;
}

/**
 * From level 24 on, the main quest gives only a part of the experience that a level takes. An interlude follows the
 * steps of the level: a story of its own that lasts until the player has enough experience, and whose end raises the
 * level.
 */
// biome-ignore format: one row, one line
export const interludes: readonly Interlude[] = [
  { level: 24, name: '多一条嗓子', scenes: [
    { to: 'hunter', text: '夜里狼嚎，多出一条嗓子。跑调。三晚了，都在老松那边。狼不跑调。你把树底下的清一清，我再听一夜。', kill: 'wolf', count: 12, huntGoalText: '守着老松听' },
    { to: 'stationMaster', text: '老松上跑调的是个人，戏班撵出来的。喊救命，狼就扑；学狼叫，狼就坐下。他只好唱了三宿，如今狐狸也来听。梯子我有，劳你引开听戏的。', kill: 'whiteFox', count: 12, huntGoalText: '护住梯子' },
  ], lastTalk: { to: 'hunter', text: '唱戏的救下来了。没冻坏。今早下山，走到半道，狼在后头嚎了一声。他站住，哭了。说唱了二十年，头一回有人要他再来一段。' } },
  { level: 25, name: '隔山一盘棋', scenes: [
    { to: 'stationMaster', text: '我同师太隔山下棋，三年没分胜负，步步是高招。棋靠小师太两头传，孩子天天叫狼撵着跑。你把道清了，让她慢慢走。', kill: 'wolf', count: 12, huntGoalText: '护送传棋的' },
    { to: 'novice', text: '坏啦！从前狼一撵，我就把棋忘了，到门口现编一步。如今没狼撵，我一步都没传错，他俩倒不高兴了！道上有响马，你再送我一趟，我去认错。', kill: 'highwayman', count: 10, huntGoalText: '陪她磨蹭' },
  ], lastTalk: { to: 'abbess', text: '传棋的事，她招了。贫尼与驿丞亲手下了两日，才知道彼此都是臭棋。今早商量过了，照旧。施主，道上的狼，还是留两只吧。' } },
  { level: 26, name: '咸袖子', scenes: [
    { to: 'stationMaster', text: '驿站住了个贩枣的，一天到晚说笑话。怪的是鹿专追他，不吃枣，只舔他右边袖子，堵得他出不了门。你去撵一撵。', kill: 'deer', count: 12, huntGoalText: '拦在驿站门口' },
    { to: 'hunter', text: '鹿舔那贩枣的，是袖子咸。昨夜我瞧见了，他蹲在马棚后头，一把一把抹脸。枣筐底下是骨灰坛，他媳妇。今晚别让鹿去吵他。', kill: 'deer', count: 12, huntGoalText: '守着马棚' },
  ], lastTalk: { to: 'stationMaster', text: '贩枣的要走，满屋人还追问鹿为啥舔他，他快笑不动了。我往他袖里一掏，掏出包盐：瞧，漏了。他给我作了个揖。盐是灶上的。' } },
  { level: 27, name: '铁匠噤声', scenes: [
    { to: 'abbess', text: '铁施主上山补钟，偏巧崖上悬了一大片雪，一声高的也经不起。他已答应不开口。只是鹿还在崖下顶角，劳施主去劝开。', kill: 'deer', count: 12, huntGoalText: '看住雪崖' },
    { to: 'novice', text: '铁伯伯前天一锤砸在大拇指上，怕震塌雪崖，到现在还没喊！脸都紫啦！师父说，把崖底下腾空就许他喊。人搬完了，就剩鹿！', kill: 'deer', count: 14, huntGoalText: '腾空崖下' },
  ], lastTalk: { to: 'smith', text: '听见没有！就一个“疼”字，半座山的雪，全下来了！痛快！……其实昨儿就不疼了。可全寺都捂好耳朵等着，我能不喊吗！' } },
  { level: 28, name: '三亩好地', scenes: [
    { to: 'bounty', text: '寒山有块空地，三亩，溜平，一粒石子没有。新搬来的张李两家都说是祖产，打了一冬。我要丈量，鹿总踢我的桩。你去清场。', kill: 'deer', count: 12, huntGoalText: '看着界桩' },
    { to: 'stationMaster', text: '那三亩地，捕头判了一家一半。张家说太爷在那儿种过麦，李家说祖坟就在底下，都要连夜动土。你挡着鹿，我倒想看看。', kill: 'deer', count: 12, huntGoalText: '等两家动土' },
  ], lastTalk: { to: 'hunter', text: '争地的两家，一镐下去，全掉进去了。捞上来了。那是个湖，冻着。我知道。没人问我。……这会儿裹着一条被子，在争鱼。' } },
  { level: 29, name: '多出一位客', scenes: [
    { to: 'stationMaster', text: '雪把一对小夫妻困在驿站，媳妇偏偏今夜要生！稳婆到了半山，叫鹿群堵住了。我这儿只有个接生过马的，就是我。快去！', kill: 'deer', count: 12, huntGoalText: '给稳婆开道' },
    { to: 'novice', text: '驿站的娃娃生下来了，可是不哭，脸青青的。稳婆要雪里青煎水给他擦身。他爹在院里劈柴，把驿站的凳子都劈了。你快采呀！', gather: 'snowHerb', count: 4, huntGoalText: '守着产房' },
  ], lastTalk: { to: 'stationMaster', text: '哭了，六斤四两，拿称信的秤称的。进门两位，出门三位，簿子得补一行。从何处来，我空着。来此何事，他不答。我填的：长住。' } },
  { level: 30, name: '不冷衫', scenes: [
    { to: 'merchant', text: '我得了件宝贝！一个后生穿着单衫站在雪里，浑身冒汗，三十两卖给了我。我一穿，冻得咬了舌头！他往鹿林跑了，您给我追！', kill: 'deer', count: 12, huntGoalText: '搜鹿林' },
    { to: 'hunter', text: '卖单衫的，找着了。倒在沟里，身边的雪化了一圈。冒汗不假，是发烧。三十两寄回家了，自己没留药钱。采雪里青。快。', gather: 'snowHerb', count: 5, huntGoalText: '守到退烧' },
  ], lastTalk: { to: 'merchant', text: '那骗子退烧了？药钱我结，人归我！烧得站都站不住，还能把一件破褂子卖给我钱多福！送什么官，明儿就给我站柜台！' } },
  { level: 31, name: '郝大胆', scenes: [
    { to: 'storyteller', text: '茶客郝大胆，空手打虎的事吹了二十年，其实见猫都绕道。如今儿子非要上山看爹打虎，他真去了！您赶在前头，替他清清场。', kill: 'tiger', count: 12, huntGoalText: '暗中跟着父子' },
    { to: 'hunter', text: '漏了一只，冲孩子去的。郝大胆尿了裤子，扑上去，咬住虎耳朵没撒嘴。虎跑了。他背上开了三道，挪不动。血味招虎，你挡着。', kill: 'tiger', count: 12, huntGoalText: '护着伤号' },
  ], lastTalk: { to: 'storyteller', text: '郝大胆能下地了。满座请他讲打虎，他捧着茶碗，半天才说：没打过，都是吹的。他儿子噌地站上板凳：我爹不用打，我爹用咬的！' } },
  { level: 32, name: '带路鬼', scenes: [
    { to: 'stationMaster', text: '这个月七位客人，都说夜里有个青衣人招手，说“跟我来，有近路”，领到驿站门口，他一跺脚就没了。你去虎道上访访。', kill: 'tiger', count: 12, huntGoalText: '夜巡虎道' },
    { to: 'abbess', text: '那青衣人是个伥鬼，专替虎骗人进洞。只是他生前便不认路，三年没领对一回，虎都瘦了。施主挡住虎，贫尼念经送他往西去。', kill: 'tiger', count: 12, huntGoalText: '护一场法事' },
  ], lastTalk: { to: 'stationMaster', text: '那带路鬼超度了。师太指明了西天，他磕了三个头，欢欢喜喜往东去了。昨夜三更，又送来一位客。我给他在门口搁了条板凳。' } },
  { level: 33, name: '搓背的师傅', scenes: [
    { to: 'stationMaster', text: '后山汤泉来了位搓背师傅，不说话，手巾糙，劲儿匀。雾大，我没瞧清脸，已经欠了人家三回钱。近来道上有虎，你送我去还。', kill: 'tiger', count: 12, huntGoalText: '守着汤泉路' },
    { to: 'hunter', text: '汤泉边，没有人脚印。给驿丞搓背的是虎，用舌头。老母虎，丢了崽的。别的虎可不这么想。他又下水了。别喊。外头的，归你。', kill: 'tiger', count: 12, huntGoalText: '等他洗完' },
  ], lastTalk: { to: 'stationMaster', text: '石猛都说了，给我搓背的是虎。我在床上抖了两天。如今改他给我搓，人是好人。……你别告诉他，手艺差得远。' } },
  { level: 34, name: '菩萨的手', scenes: [
    { to: 'novice', text: '我擦菩萨，把木头手擦掉了，骨碌碌滚下坡，叫老虎叼走啦！山下的瞎婆婆今天要来，她年年都得拉着那只手说话。你快找找！', kill: 'tiger', count: 12, huntGoalText: '翻找虎窝' },
    { to: 'abbess', text: '木手寻回来，已嚼成了柴。忆雪钻到菩萨身后，把自己的手伸了出去。瞎婆婆拉着说了两个时辰，还没完。莫让虎来惊动。', kill: 'tiger', count: 12, huntGoalText: '守着殿门' },
  ], lastTalk: { to: 'novice', text: '瞎婆婆没发觉！我装菩萨，一动都没动！可她今天又爬上来一趟，供了一盒冻疮膏。她跟师父说，菩萨还小，别老叫菩萨碰凉水。' } },
  { level: 35, name: '输的喂虎', scenes: [
    { to: 'arenaMaster', text: '两个剑客赌命，输的上寒山喂虎。姓杜的赢了，下台就忘，问对手谁输了，对手没吭声。他便上山去了。劳你赶在虎前头。', kill: 'tiger', count: 12, huntGoalText: '沿山寻人' },
    { to: 'hunter', text: '来喂虎的，找着了，坐在石头上等。后头又追来一个，鞋跑没了，喊“是我输的”。两个抢一块石头，打起来了。虎围着看。你去。', kill: 'tiger', count: 14, huntGoalText: '等两人打完' },
  ], lastTalk: { to: 'wineSeller', text: '抢着喂虎的那两个，都在姐姐店里。姓杜的死活不信自己赢过。另一个只好站到桌上，比划自己是怎么趴下的。第八遍了。' } },
  { level: 36, name: '补不完的衣裳', scenes: [
    { to: 'wineSeller', text: '剑客小孟，衣裳一破就往缝穷的巧姑那儿跑。坏在他越练越好，半个月没人划得着他了。你上台搅一搅，趁乱给他袖子来一下。', kill: 'duellist', count: 12, huntGoalText: '找空子下手' },
    { to: 'arenaMaster', text: '小孟袖上那道口子，巧姑看了一眼，说再深半寸就伤着筋了。她拎着尺子来问是谁划的，已放倒九个。你先混进人堆里打着，别抬头。', kill: 'duellist', count: 12, huntGoalText: '混在人堆里' },
  ], lastTalk: { to: 'wineSeller', text: '小孟招了，衣裳是成心弄破的。巧姑没言语，一剪子把他那件袍子铰成十七片，说这回费工，得补个三五十年，叫他搬过去等。' } },
  { level: 37, name: '报招的老崔', scenes: [
    { to: 'arenaMaster', text: '台边有个老崔，谁出什么招，他就喊什么，喊了十年，人人嫌吵。昨日他哑了，台上一天抬下去六个。蹊跷。你先去压压场。', kill: 'duellist', count: 12, huntGoalText: '压住场子' },
    { to: 'wineSeller', text: '姐姐琢磨出来了：老崔报招，回回比剑早半拍，是喊给挨剑的人听的！他这会儿还扒着台沿干张嘴。你去顶着，我给他灌梨膏。', kill: 'duellist', count: 14, huntGoalText: '顶到他出声' },
  ], lastTalk: { to: 'arenaMaster', text: '老崔又能喊了。我问他这等眼力，何苦在台下报招。他说十年前他儿子那一场，那一剑他也看出来了。人多，他没好意思喊。' } },
  { level: 38, name: '早饭', scenes: [
    { to: 'ninth', text: '醉春给我一个蛋，叫我煮了当早饭。里头有心跳。我从前靠听这个找人。现在焐在怀里，拔不了剑了。门外那些人，你来，好吗？', kill: 'duellist', count: 12, huntGoalText: '替阿九挡门' },
    { to: 'wineSeller', text: '阿九抱着那个蛋，在房梁上三天没动。他说从前等着杀人，七天也等过。刚才壳响了！台下偏又打得震天，你去叫他们小点声！', kill: 'duellist', count: 12, huntGoalText: '等着破壳' },
  ], lastTalk: { to: 'ninth', text: '蛋里是只鸭子。它头一眼看见我，没有跑。现在我去哪儿，它去哪儿，啪嗒，啪嗒。我练了十几年，走路没有声音。全白练了。' } },
  { level: 39, name: '金盆洗手', scenes: [
    { to: 'arenaMaster', text: '霍老爷子借台金盆洗手，给两百个仇家下了帖，要当面赔罪。一个没来，帖子全揉了扔在台下。他说见帖如见人，劳你拾回来摆上。', gather: 'nameCard', count: 5, huntGoalText: '守着金盆' },
    { to: 'wineSeller', text: '霍老爷子照着仇家的名单，冲空椅子挨个磕头。端盆的丫头问了两遍：就这些？他说就这些。台下有人起哄，你去，让他磕完。', kill: 'duellist', count: 12, huntGoalText: '拦着起哄的' },
  ], lastTalk: { to: 'arenaMaster', text: '霍老爷子洗完手，当夜死在客房。端盆的丫头不见了。两百个仇家的名单后头，添了一行小字：“还有个卖梨的，挡过你的马。”' } },
  { level: 40, name: '不睡觉的人', scenes: [
    { to: 'wineSeller', text: '有个穿灰袍的蒙面客，连打七天七夜不合眼。更怪的是口味：早上要辣，晌午要糖，夜里只喝烂粥。你上台摸摸他的底。', kill: 'duellist', count: 12, huntGoalText: '盯着灰袍客' },
    { to: 'arenaMaster', text: '灰袍客的裤脚，早上放下，晌午卷三折。是一家三口，只有一身体面衣裳，轮着挣出场钱。输家要去堵门，你拦下，容他们换班。', kill: 'duellist', count: 14, huntGoalText: '把着换衣的门' },
  ], lastTalk: { to: 'wineSeller', text: '台主给灰袍那家送了三身衣裳，今儿一齐来了。吃辣的是爹，吃糖的是闺女。夜里那个，一场没输过的，是奶奶。她说她觉少。' } },
  { level: 41, name: '先关着', scenes: [
    { to: 'arenaMaster', text: '我今日才知道，后院柴房关着个贼，偷过一把茶壶。家父当年说“先关着”，便关到如今。我要放人，守卫不让。劳你开条路。', kill: 'guard', count: 12, huntGoalText: '把住柴房门' },
    { to: 'wineSeller', text: '柴房那个贼？老米呀，天天来姐姐这儿打醋，钥匙就挂他腰上。守卫的饭都是他做的。如今他背着包袱不肯迈步，守卫又来抢人，你去！', kill: 'guard', count: 12, huntGoalText: '送老米出门' },
  ], lastTalk: { to: 'arenaMaster', text: '老米放了，在街上站了一下午。傍晚他走进我书房，当着我的面，把那只茶壶揣进怀里，等着。守卫都看我。我说，先关着。' } },
  { level: 42, name: '藏好了没有', scenes: [
    { to: 'wineSeller', text: '街上孩子拉阿九捉迷藏，那是前天的事。孩子早回家吃饭了，他到现在没出来！就剩台子底下没找，守卫不让进，你去闯一闯。', kill: 'guard', count: 12, huntGoalText: '满台找阿九' },
    { to: 'arenaMaster', text: '阿九藏在台底的横木上，不肯下来，说从前被找着的都没回来过。我把捉迷藏的孩子请来了。守卫不放小孩进场，还得劳你。', kill: 'guard', count: 12, huntGoalText: '护着孩子们找' },
  ], lastTalk: { to: 'ninth', text: '那个最小的从我底下过了四回，快哭了。我就咳了一声。她揪住我的脚，喊“找着啦”，高兴成那样。明天还藏。我打算露一只鞋。' } },
  { level: 43, name: '十文钱', scenes: [
    { to: 'wineSeller', text: '姐姐跟台主打赌：不报家门，他一天挣不来十文钱。他摆摊卖烤芋头，全是糊的，队倒排出半条街，个个粘着假胡子。去，轰走！', kill: 'guard', count: 12, huntGoalText: '轰走假主顾' },
    { to: 'arenaMaster', text: '原来买芋头的都是自家守卫，钱我退了。眼下一文未进，他们又换了裙子，在巷口排队。劳你拦到日落，我想等一个生人。', kill: 'guard', count: 14, huntGoalText: '拦到日落' },
  ], lastTalk: { to: 'arenaMaster', text: '赌输了，只挣得一文。是个赶车的，咬了一口芋头，骂了我半条街，问我爹怎么教的。骂完，蹲下教我看火。你尝尝，这个没糊。' } },
  { level: 44, name: '船钱', scenes: [
    { to: 'ferryman', text: '你那份船钱，陆先生塞我鱼篓里，我塞回他伞里，来回六趟了。这回他托了揽月台的守卫，说非交到我手上不可。你去截住！', kill: 'guard', count: 12, huntGoalText: '截住送钱的' },
    { to: 'arenaMaster', text: '守卫送那份船钱，叫老渡拿篙子捅下河三回。他们觉得丢了揽月台的脸，正披甲列队，要去强付。三十文的事。你快拦一拦。', kill: 'guard', count: 14, huntGoalText: '堵住营门' },
  ], lastTalk: { to: 'ferryman', text: '船钱？谁说我不要。三十文，我这辈子头一回跟人要账。海上风大，你给我记牢了：别人给的不算，捎来的不算。你回来，自己给。' } },
  { level: 45, name: '第九回出殡', scenes: [
    { to: 'harbourHost', text: '盐贩子葛大的娘又死了！两年死了八回，我随了八回份子！那棺材八个人抬都打晃，一路往下漏白的。你去，把我的份子要回来！', kill: 'smuggler', count: 12, huntGoalText: '盯着送葬的' },
    { to: 'bounty', text: '葛家的棺材我开了。四百斤私盐，上头躺着老太太，嗑着瓜子，问我前头怎么不哭了。盐扣下了。她那些孝子贤孙要来抢，你挡着。', kill: 'smuggler', count: 12, huntGoalText: '看守私盐' },
    { to: 'harbourHost', text: '装死的葛老太在我店里住下了。她说儿子忙，就出殡那天，肯陪她从街头走到街尾。这两天她不大吃饭。你去盐堆里，把葛大揪来！', kill: 'smuggler', count: 14, huntGoalText: '满码头找葛大' },
    { to: 'bounty', text: '葛家报了第九回丧。我验过，这回是真的。街坊没一个信，葛大的同伙还要往棺材里塞盐，他一个人趴在盖上护着。你去搭把手。', kill: 'smuggler', count: 12, huntGoalText: '守一夜灵' },
  ], lastTalk: { to: 'harbourHost', text: '葛老太送走了，份子我随了第九回。起棺的时候，葛大照老样子一使劲，差点掀翻了。他愣在当街，问我：我娘怎么这么轻？' } },
  { level: 46, name: '旱鸭子', scenes: [
    { to: 'helmsman', text: '盐贩子要跟我赌泊位，比凫水，谁先到对面礁石算谁的！我喝多了，应了！你去把字据抢回来！别问为什么，老子……那天有事！', kill: 'smuggler', count: 12, huntGoalText: '追讨字据' },
    { to: 'harbourHost', text: '赌凫水的字据贴满码头了，赖不掉。船老大不会水！你当他的船为啥从来不翻？这会儿正趴我后院板凳上练呢，别让盐贩子瞧见。', kill: 'smuggler', count: 12, huntGoalText: '把着后院' },
    { to: 'helmsman', text: '板凳上我游得挺好，一进澡盆就呛！不练了！潮里不是有字吗？你多捞几个三点水的，我挑个“浮”字贴肚皮上！我认得它！', gather: 'tideWord', count: 4, huntGoalText: '守到锣响' },
    { to: 'harbourHost', text: '坏了！船老大贴的那个是“沉”！锣一响就没了影，只剩一串泡，直直往礁石去。盐贩子要往泡上撒网，你快拦住！', kill: 'smuggler', count: 14, huntGoalText: '跟着那串泡' },
  ], lastTalk: { to: 'helmsman', text: '赢了！那小子叫潮冲出去二里地，老子从海底走过去的！就一口气！如今全港的娃都要跟我学凫水。我说了，这是家传，不教！' } },
  { level: 47, name: '八哥的口诀', scenes: [
    { to: 'harbourHost', text: '店里飞来只八哥，一口老头腔，翻来覆去就一句：“往左，再往左，下去三寸，就这儿。”盐贩子认定是藏宝的口诀，上门抢鸟了！', kill: 'smuggler', count: 12, huntGoalText: '护着八哥' },
    { to: 'helmsman', text: '那帮盐贩子照着八哥的口诀挖宝，从龙王庙一路往左，挖了七十个坑！眼看挖到我拴船的桩子了！往左往左，他们就不会往右吗！打！', kill: 'smuggler', count: 14, huntGoalText: '守着缆桩' },
    { to: 'harbourHost', text: '八哥今早多说了一句：“轻点，你要我的命啊。”盐贩子更来劲，说宝贝底下出过人命，把鸟的旧主陶婆婆堵在家里了。快去接人！', kill: 'smuggler', count: 12, huntGoalText: '接陶婆婆' },
    { to: 'helmsman', text: '陶婆婆一进门，八哥喊“往左”，她手就抬起来了，在半空里挠。那是她过世的老头子，叫她挠背呢！……都给我出去！你，堵门！', kill: 'smuggler', count: 10, huntGoalText: '不许人打扰' },
  ], lastTalk: { to: 'harbourHost', text: '八哥跟陶婆婆回家了。昨晚我路过，窗里老头腔喊“往左”，她骂：“自己没长手？”过了一会儿，又小声问：“是这儿不？”' } },
  { level: 48, name: '药不灵', scenes: [
    { to: 'helmsman', text: '老蔡和老丁合使一条船，好得穿一条裤子。其实是死对头，各卖了一年日子，把仇卖没了！盐贩子要拿这事去讹钱，给我拦住！', kill: 'smuggler', count: 12, huntGoalText: '拦住嚼舌的' },
    { to: 'harbourHost', text: '老蔡想记起闺女出嫁那天，非喝解药不可。可老丁烧他的船，也在那一年。老丁不知情，还张罗着陪他喝。盐贩子要来砸药炉，你去。', kill: 'smuggler', count: 12, huntGoalText: '守着药炉' },
    { to: 'helmsman', text: '解药喝到第三天，老蔡不跟老丁说话了，半夜起来磨斧子。老丁把船让给他，自己划个木盆出了海！外头全是海寇，快追！', kill: 'pirate', count: 12, huntGoalText: '守着滩头等' },
    { to: 'harbourHost', text: '老蔡拎着斧子追出海，劈的是海寇的缆绳，把老丁拖回来了。俩人在滩上坐着，谁也不看谁。别让盐贩子凑过去，叫他们坐够。', kill: 'smuggler', count: 10, huntGoalText: '看住那片滩' },
  ], lastTalk: { to: 'apothecary', text: '老蔡和老丁一道来退药，都说不灵，什么也没想起来。出门时，老蔡哼着闺女出嫁那天的唢呐调。我的药没有不灵的。钱，我退了。' } },
  { level: 49, name: '认错了娘', scenes: [
    { to: 'helmsman', text: '有头小鲸跟着我的船进了港，一个劲儿拱船底！说是小的，比我家屋还大！海寇扛着叉子来了，要拿它熬油。敢！给我打回去！', kill: 'pirate', count: 12, huntGoalText: '护着小鲸' },
    { to: 'harbourHost', text: '那小鲸拱船底，是找奶吃呢。船老大的船黑背白肚，它认作娘了！我磨了三缸豆浆，半道叫海寇当酒劫了去。孩子饿着呢，追！', kill: 'pirate', count: 12, huntGoalText: '护送豆浆' },
    { to: 'helmsman', text: '小鲸喝饱了，贴着船底睡觉，我一起锚它就哭，三天没打鱼了！夜里它一叫，我还得爬起来敲船帮答应。海寇交给你，当娘的走不开！', kill: 'pirate', count: 14, huntGoalText: '等小鲸睡醒' },
    { to: 'harbourHost', text: '渔船捎信来，外海有头大鲸，绕着一处叫了五天。船老大嘴上说终于清静了，一张帆升了一上午。海寇封着港口，你替他打开。', kill: 'pirate', count: 12, huntGoalText: '守住出海口' },
  ], lastTalk: { to: 'helmsman', text: '送到了！小鲸见着亲娘，头都没回！白眼狼！船底叫它蹭秃了一大块，伙计要补漆，我看谁敢！……你说，外海有没有豆浆？' } },
  { level: 50, name: '有零有整', scenes: [
    { to: 'helmsman', text: '我丈母娘叫海寇绑了！条子钉在舱门上，赎金十一两四钱，外加六文！绑票还带零头的？一文不给！你去把人给我要回来！', kill: 'pirate', count: 12, huntGoalText: '等海寇交人' },
    { to: 'harbourHost', text: '海寇来我这儿喊冤了，说没绑船老大的丈母娘，倒贴也不敢。如今他们嫌坏了名声，要上船讨说法。你去跳板上拦着！', kill: 'pirate', count: 12, huntGoalText: '拦在跳板上' },
    { to: 'helmsman', text: '邪门！我舱板底下藏着私房钱，昨夜一数，十一两四钱零六文，跟赎金一文不差！这绑匪惹不起。我去礁上搁钱，你把海寇撵远点！', kill: 'pirate', count: 11, huntGoalText: '盯着赎金' },
    { to: 'harbourHost', text: '赎金是船老大丈母娘自己取的，人在我楼上打了三天牌。她疑心女婿攒钱养相好，拆开钱袋，里头有张订寿材的单子。她要回家，你开个道。', kill: 'pirate', count: 10, huntGoalText: '送老太太回家' },
  ], lastTalk: { to: 'helmsman', text: '丈母娘回来了，私房钱也回了舱板底下！我给她订的寿材，单子上批了一行：“不急，再攒二十年。”我又数一遍，少六文！她打牌输的！' } },
  { level: 51, name: '三文一卦', scenes: [
    { to: 'harbourHost', text: '码头相面的吴半仙，叫海寇堵了！那伙人小时候都让他相过，个个“一脸贼相”，从此没船肯雇。如今来算账了，你先去把人拉开！', kill: 'pirate', count: 12, huntGoalText: '护着卦摊' },
    { to: 'helmsman', text: '海寇跟吴半仙赌上了！他不是说没有相不了的脸吗？好，抬去灯塔，相塔上那位！相不出就扔海里！你跟去，别让他们半道就扔！', kill: 'pirate', count: 12, huntGoalText: '跟着上灯塔' },
    { to: 'faceless', text: '相面的看了我一天。他找眉毛，我指给他大概的地方。我付过三文卦钱，想听他说完。门外的海寇等不及了，劳你请他们再等等。', kill: 'pirate', count: 13, huntGoalText: '等半仙开口' },
    { to: 'harbourHost', text: '吴半仙认栽了，在塔上直哭，说他当年见谁衣裳破，就说谁是贼相。海寇听完，半天没吭声，接着全去搬石头了。快去，真要出人命！', kill: 'pirate', count: 14, huntGoalText: '守住塔门' },
  ], lastTalk: { to: 'faceless', text: '相面的退了我三文，说：“看不出，往后你自己看着办。”海寇放下石头，问这一卦卖不卖。今早卦摊排了长队，他对谁都只说这一句。' } },
  { level: 52, name: '背上的海图', scenes: [
    { to: 'harbourHost', text: '后厨躲进来个胖子，背上刺着藏宝图。海寇养了他二十年，不许他挨刀，不许他晒太阳。他说就想自己上一回街。追兵到了，你挡挡！', kill: 'pirate', count: 12, huntGoalText: '陪胖子逛街' },
    { to: 'helmsman', text: '胖子背上那张图，我看了！一座长岛，一头宽一头窄，周围一圈点子！跑了半辈子海没见过！潮里兴许漂着岛名，你捞几个字来对对！', gather: 'tideWord', count: 4, huntGoalText: '等他对海图' },
    { to: 'harbourHost', text: '岛名没对上。胖子说，图是他娘咽气前刺的，那年他六岁，刚叫海寇掳上船。守灯的见识广，你送他去问问。当心，海寇满街找他！', kill: 'pirate', count: 13, huntGoalText: '护他去灯塔' },
    { to: 'faceless', text: '他背上不是岛，是一只鞋样，那圈点子是针脚。他娘只会画这个。她对满船的人说，这孩子破一块皮，宝就没了。拦住海寇，让他坐一会儿。', kill: 'pirate', count: 12, huntGoalText: '让他坐一会儿' },
  ], lastTalk: { to: 'harbourHost', text: '胖子留下了，天天在我院里晒太阳。他求我把背上的鞋样描下来，照着做了一双。图跟着他长了二十年，你猜怎么着？穿上正合脚。' } },
  { level: 53, name: '谁先冒头', scenes: [
    { to: 'helmsman', text: '港里两个老头比憋气，一年一回，比了四十年没分输赢！今早又下去了，谁先冒头谁是孙子！镇海兽正往那儿凑，你去赶开！', kill: 'tideBeast', count: 12, huntGoalText: '看着水面' },
    { to: 'harbourHost', text: '比憋气的老蚝和老蛏，一个时辰没冒头了！往年也就两炷香。怪的是老蛏下水前，跟我赊了半只烧鸡。你把礁边清出来，好下人去捞！', kill: 'tideBeast', count: 13, huntGoalText: '守着捞人的绳' },
    { to: 'faceless', text: '那两个憋气的没淹着。塔底有个不进水的洞，他们年年在里头下棋，下完一齐冒头。今年镇海兽堵了洞口。去吧，装作碰巧。', kill: 'tideBeast', count: 14, huntGoalText: '碰巧守在洞口' },
    { to: 'helmsman', text: '洞口通了，俩老头还不出来！我从海底走过去偷听，老蚝说他肺坏了，游不回去，叫老蛏自己走。老蛏骂他想赖个赢！快，把水道清干净！', kill: 'tideBeast', count: 12, huntGoalText: '守住水道' },
  ], lastTalk: { to: 'harbourHost', text: '憋气的上来了！老蛏拿裤腰带拖着老蚝，满码头都瞧见他先冒的头。他当众喊了声爷爷。如今天天去煎药，进门就喊：爷爷，还没死呢？' } },
  { level: 54, name: '披红的阿怯', scenes: [
    { to: 'harbourHost', text: '卖蛤蜊的阿怯，见鸡都绕着走，昨儿竟拖回一整只镇海兽！全港给他披红，还推他去守滩。他腿抖得走不成道，你替他顶一阵。', kill: 'tideBeast', count: 12, huntGoalText: '替英雄守滩' },
    { to: 'helmsman', text: '阿怯打死的那只镇海兽，我敲了敲，空的！是蜕下来的壳！我没声张。可一到夜里，成群的镇海兽往他家柴房挤！你去拦下，我瞧瞧！', kill: 'tideBeast', count: 13, huntGoalText: '守着柴房' },
    { to: 'harbourHost', text: '壳的正主在阿怯柴房里，软得像块年糕，盖着他的被子。同类专吃刚蜕壳的，他是为引开它们才拖走壳。新壳还得几天，你帮他守着。', kill: 'tideBeast', count: 14, huntGoalText: '等新壳长硬' },
    { to: 'helmsman', text: '柴房那只壳硬了，回海了！偏有人说阿怯是捡的壳，逼他明早当众再打一只！他连后事都交代了！你先把滩上凶的收拾掉，能少一只是一只！', kill: 'tideBeast', count: 12, huntGoalText: '给阿怯压阵' },
  ], lastTalk: { to: 'harbourHost', text: '滩上来了只顶大的，壳崭新。阿怯闭着眼一伸手，还差三尺，它就翻了，肚皮朝天。满港叫好！它等人散了才走，钳子上还挂着一角被面。' } },
  { level: 55, name: '活的才值钱', scenes: [
    { to: 'helmsman', text: '滩上搁浅一头鲸！比我三条船还长，还喘气呢！全港提着刀来分肉，镇海兽也闻着味儿上来了！先把带钳子的撵走，咱们再商量！', kill: 'tideBeast', count: 12, huntGoalText: '守着大鲸' },
    { to: 'harbourHost', text: '都把刀放下！京里有位大老爷要买这头鲸，出一万两，只要活的。倒空的三百个墨坛子，涮净了轮班浇水！客官，你管镇海兽。', kill: 'tideBeast', count: 13, huntGoalText: '护着浇水的人' },
    { to: 'helmsman', text: '给鲸浇了三天水，买主还没影！杀猪的把自家帐子拆了给它遮阴，娃娃们管它叫大姑！镇海兽夜里啃它尾巴，你去！敢啃我们大姑！', kill: 'tideBeast', count: 14, huntGoalText: '给大姑守夜' },
    { to: 'faceless', text: '今夜大潮，鲸若能下水，一万两就没了。我去提醒，见杀猪的在挖沟，说是排水。全港都在排水，一直排到海里。沟口有镇海兽，劳你。', kill: 'tideBeast', count: 12, huntGoalText: '等大潮上来' },
  ], lastTalk: { to: 'harbourHost', text: '鲸走啦。我备了一桌酒，打算招认：京里没有什么大老爷。还没张嘴，杀猪的先来敬我，说三娘，下回编五千两就够，一万太假。' } },
  { level: 56, name: '天上晒鱼的', scenes: [
    { to: 'desertHost', text: '我那伙计栓子害了相思。每天晌午，沙上起蜃景，里头有个姑娘晒鱼，他就爬上沙丘去看。沙狼都摸准他的时辰了，你去看着点。', kill: 'sandWolf', count: 12, huntGoalText: '陪栓子看蜃景' },
    { to: 'harbourHost', text: '蜃景里晒鱼的？左手戴镯子？那是我后院的阿鲤！她也天天望海，说云里有个傻子，老坐在沙堆上。我叫她明儿挥挥手，你别让狼搅了！', kill: 'sandWolf', count: 12, huntGoalText: '等姑娘挥手' },
    { to: 'desertHost', text: '蜃景里的姑娘一挥手，栓子从沙丘上滚下来了。今早他结了工钱，要去碧波港，还不许捎信，说要吓她一跳。东边狼多，你送送。', kill: 'sandWolf', count: 13, huntGoalText: '送栓子东去' },
    { to: 'harbourHost', text: '坏了！阿鲤留了张条，搭车去大漠找那个栓子了，说要吓他一跳！他走的北道？她走的南道！先别管了，南道有沙狼，快去接人！', kill: 'sandWolf', count: 14, huntGoalText: '在南道接人' },
  ], lastTalk: { to: 'desertHost', text: '阿鲤到了，栓子也到了。今儿晌午起蜃景，他在天上晒鱼，她在我这儿坐沙丘。两人比划了半天：你别动，我过去。这会儿都在收拾包袱。' } },
  { level: 57, name: '还有多远', scenes: [
    { to: 'desertHost', text: '今夜要是有人在窗外问“还有多远”，别搭腔。年年这几天来，沙上没脚印。他一来，狼就跟着嚎，客人没法睡，你去叫狼闭嘴。', kill: 'sandWolf', count: 12, huntGoalText: '在窗外守夜' },
    { to: 'monk', text: '夜夜问路的亡人？告诉他“到了”，多半便肯歇下。老板娘说答过二十年，他不信？怪了。施主驱开狼，听一听他后头还说什么。', kill: 'sandWolf', count: 12, huntGoalText: '听他下一句' },
    { to: 'desertHost', text: '问路的说“红丫头又哄我”？是我爹。那年断水，他瞎了眼，问一回，我说一回到了，哄他走了两天。他埋在西边，狼在刨，你去一趟。', kill: 'sandWolf', count: 14, huntGoalText: '守着旧坟' },
    { to: 'desertHost', text: '我想了一宿。爹今夜再问还有多远，我照实说。这话我十二岁就该说，没敢。你把狼赶远些，自己也站远些，不许听。', kill: 'sandWolf', count: 13, huntGoalText: '远远地守着' },
  ], lastTalk: { to: 'desertHost', text: '我说，爹，还有四十里，水没了，我拖不动你了。窗外静了好久。他说，那你先走，爹歇歇。……昨夜没人来。你那间房，窗纸该换了。' } },
  { level: 58, name: '旱地买船', scenes: [
    { to: 'caravaneer', text: '我叫女婿去买十头骆驼，他买回来一条船！船！这儿八百里没有河！还卡在沙梁上了，叫狼围着！你去救！先救拉船的骆驼！', kill: 'sandWolf', count: 12, huntGoalText: '护着拖船的' },
    { to: 'desertHost', text: '金驼主跟女婿赌上了：十天里那条船沾得着水，他就管女婿叫哥。那傻小子不求雨，不挖河，天天给船底抹油。狼老去舔，你赶赶。', kill: 'sandWolf', count: 12, huntGoalText: '看着那条船' },
    { to: 'helmsman', text: '大漠那条船？我卖的！那小子不问快不快，不问稳不稳，光问漏不漏！问了八遍！老子的船滴水不漏！你看紧喽，别叫狼挠坏我的招牌！', kill: 'sandWolf', count: 13, huntGoalText: '等十天期满' },
    { to: 'caravaneer', text: '第十天了！女婿给船底绑了两根滑木，半夜拉去了甜水泉！那泉眼才脸盆大，我看他怎么下水！……你跟去，那边狼多，他跑得慢！', kill: 'sandWolf', count: 14, huntGoalText: '守着甜水泉' },
  ], lastTalk: { to: 'caravaneer', text: '船回来了！水在船里头！满满一船，顶三十头骆驼驮的！我说这不算，他问沾没沾着！行，哥，我叫了！叫完一回头，我闺女站那儿，等我叫嫂子！' } },
  { level: 59, name: '初七不宜', scenes: [
    { to: 'caravaneer', text: '天上飘下来半页黄历：“三月初七，大凶，切不可”，底下烧没了！明天就是初七！切不可什么？全队都不敢动了！快去找下半句！', gather: 'burntLine', count: 4, huntGoalText: '挡狼等初七' },
    { to: 'desertHost', text: '捡回来的半句，有“饮水”，有“起身”，有“出声”。金驼主说宁可全信，如今四十号人躺在沙上装死。狼可高兴了，你快去吧。', kill: 'sandWolf', count: 14, huntGoalText: '守着装死的人' },
    { to: 'caravaneer', text: '初七过了！没死人！再一看黄历的边，是四十一年前的！大伙都笑，就赶驼的老葛不笑，非要知道那天切不可什么！你再给他翻翻！', gather: 'burntLine', count: 5, huntGoalText: '等老葛拼纸' },
    { to: 'desertHost', text: '黄历拼上了，是“切不可嫁娶”。老葛正是那天成的亲。他说怪不得穷了一辈子，是他害了老伴，蹲到狼窝边不肯回来。你去看着他。', kill: 'sandWolf', count: 12, huntGoalText: '等葛婶来领人' },
  ], lastTalk: { to: 'caravaneer', text: '葛婶拧着耳朵把老葛领回来了！她说那页黄历她早看过，日子就是她挑的！大凶，花轿半价！老葛问，就不怕？她说初八她爹就回来了！' } },
  { level: 60, name: '第八回买马', scenes: [
    { to: 'caravaneer', text: '这匹马我买过七回！黑的、红的、花的，全是它染的！一到半夜就跑回老马贼那儿！今儿第八回，你去截住接应的，我看它往哪儿跑！', kill: 'horseThief', count: 12, huntGoalText: '盯着那匹马' },
    { to: 'desertHost', text: '金驼主那匹马，他头一回就认出来了，年年照买，就图跟那老马贼吵一架。可今年没染色，要价才一文。不对劲，你找几个马贼问问。', kill: 'horseThief', count: 12, huntGoalText: '打听卖马的' },
    { to: 'caravaneer', text: '马贼说，卖马的老骗子病得起不来了！一文钱，他是真卖！谁许他真卖了！我把缰绳解了，叫马照老规矩跑回去！路上有人套马，你护着！', kill: 'horseThief', count: 14, huntGoalText: '护老马回去' },
    { to: 'desertHost', text: '马赶上了。老骗子摸着它骂，说这回不是叫你回来的。天亮人就没了。马站在坟前不走，他那些同伙要拉去卖肉，你去拦下。', kill: 'horseThief', count: 13, huntGoalText: '等马站够' },
  ], lastTalk: { to: 'caravaneer', text: '第四天，马自己走回驼队了！我夜夜不拴，它夜夜不跑！今早我买了桶黑染料，刷到一半，它抬起腿，等我刷肚子。这活儿，它比我熟！' } },
  { level: 61, name: '井里有金子', scenes: [
    { to: 'desertHost', text: '打井的老侯，一口井挖了十一年，昨儿挖出两粒金子，满店嚷嚷。这地方，嚷这个？马贼已经去了。井随他们占，你把人抢出来。', kill: 'horseThief', count: 12, huntGoalText: '护着老侯' },
    { to: 'caravaneer', text: '六十个马贼在老侯的井里挖金子！一天下去三丈！老侯不哭，还在边上指点，说往左！又来一伙要抢井，他求你拦下，别耽误工夫！', kill: 'horseThief', count: 13, huntGoalText: '别耽误挖井' },
    { to: 'desertHost', text: '老侯今早喝粥，我瞧见了，他那两颗金牙没了。井里的金子就是这么来的。马贼也快回过味了，可底下刚见湿泥，你再替他撑一夜。', kill: 'horseThief', count: 14, huntGoalText: '撑到井出水' },
    { to: 'caravaneer', text: '出水了！老侯的井出水了！马贼没挖着金子，泡了一身泥，提着刀满处找他！他抱着碗趴在井沿上，非等水澄清了尝头一口！你快去！', kill: 'horseThief', count: 12, huntGoalText: '等水澄清' },
  ], lastTalk: { to: 'desertHost', text: '井水是苦的，骆驼都不喝。老侯把那一碗喝完了，说，偏了，该往右。今早他扛着锹来辞行，没提别的，就是一直盯着我的金耳坠看。' } },
  { level: 62, name: '两个犯人', scenes: [
    { to: 'desertHost', text: '店里来了一个解差，一个犯人，枷一人扛一天。问谁是犯人，两个都说是我。公文叫马贼抢了，你去要回来，我好知道房钱跟谁收。', kill: 'horseThief', count: 12, huntGoalText: '看着那副枷' },
    { to: 'bounty', text: '公文我看了。高的是犯人，矮的是解差，限三个月押到，走了四年。去过哪儿，路引上有戳。路引叫沙狐叼了？你去找，我翻旧档。', kill: 'sandFox', count: 12, huntGoalText: '等捕头翻档' },
    { to: 'caravaneer', text: '路引上全是药铺的戳？那就对了！我见过！解差半道瘫了，犯人没跑，戴着枷背他求医，背了三年！他俩又上路了，前头有马贼，快追！', kill: 'horseThief', count: 13, huntGoalText: '护两人过沙' },
    { to: 'bounty', text: '查清了。犯人是冤的，早已赦免。解差误期，按律流三千里。他俩都知道，所以抢着当犯人。我补了道公文，别让马贼再抢了。', kill: 'horseThief', count: 12, huntGoalText: '等公文送到' },
  ], lastTalk: { to: 'desertHost', text: '新公文到了：矮的流放，着高的押送。限期那一栏，燕捕头空着。两人看了半天，问我哪边的杏先熟。枷没带走，我拿来搁碗，窟窿正合适。' } },
  { level: 63, name: '打雷的厨子', scenes: [
    { to: 'desertHost', text: '我那厨子打呼噜，房梁都掉土，沙狐还蹲一圈跟着叫，客人退了一半。我托人问白芷讨药了。药到之前，你先把帮腔的赶走。', kill: 'sandFox', count: 12, huntGoalText: '赶开帮腔的' },
    { to: 'apothecary', text: '止鼾的药，一丸管一夜，拿蜜和的。沙狐爱甜，半道准来偷，你去迎一迎。对了，问问他屋里还睡着谁。这么大动静，那人怎么睡得着？', kill: 'sandFox', count: 12, huntGoalText: '守着药包' },
    { to: 'caravaneer', text: '厨子的呼噜呢！我走夜路全靠它找客栈！昨夜绕了三十里！还撞见他那聋闺女，五岁，光着脚往沙狐窝里扔药丸子！快去把娃抱回来！', kill: 'sandFox', count: 14, huntGoalText: '护着小丫头' },
    { to: 'desertHost', text: '厨子那闺女听不见，打小趴在爹胸口睡。药一灵，胸口不震了，她当爹死了，摇了三宿。药停了。今夜你看住沙狐，让她睡个整觉。', kill: 'sandFox', count: 13, huntGoalText: '让她睡个整觉' },
  ], lastTalk: { to: 'desertHost', text: '呼噜照打，房钱减两成。今早那丫头没见着她爹，满院子找，急了，一仰脖，“呼——噜”一声。厨子举着勺从灶房冲出来，说：哎！' } },
  { level: 64, name: '进贡的神笔', scenes: [
    { to: 'desertHost', text: '官差挨屋搜笔，说真的那支，画什么活什么，搜不着就不走。那就给他们一支。去薅些沙狐毛，我把刷锅的炊帚打扮打扮。', kill: 'sandFox', count: 12, huntGoalText: '避开搜屋的' },
    { to: 'caravaneer', text: '炊帚插上狐毛，还是炊帚！得有来历！你去捡几片烧剩的书，越看不懂越好，我糊在杆上！糊完埋进沙里，叫官差自己挖出来！', gather: 'burntLine', count: 4, huntGoalText: '等官差来挖' },
    { to: 'desertHost', text: '官差挖出“神笔”了，明早当堂试，要画只鸡。我在桌底下藏了只真的，灌了酒，到时一踢就醒。沙狐闻着鸡来了，你给我守住。', kill: 'sandFox', count: 14, huntGoalText: '看住那只鸡' },
    { to: 'caravaneer', text: '鸡是蹦出来了！可他画的公鸡，蹦出来是母的，还下了个蛋！领头的盯着蛋，叫人全出去，单留下老板娘！你把沙狐撵进院，搅个乱子！', kill: 'sandFox', count: 13, huntGoalText: '在院外接应' },
  ], lastTalk: { to: 'desertHost', text: '领头的关上门说，这炊帚他认得，天天见我刷锅。又说，弟兄们三年没回家了。今早黄绸裹着，八个人抬走的。蛋他也要了，说是物证。' } },
  { level: 65, name: '一个瓜', scenes: [
    { to: 'desertHost', text: '后墙根结了个西瓜，大漠里独一个。金驼主说籽是他吐的，瓜归他。呸，水还是我泼的呢！沙狐也惦记上了，你先看着，谁都不许碰。', kill: 'sandFox', count: 12, huntGoalText: '守着瓜秧' },
    { to: 'caravaneer', text: '那瓜是我的！我出十两，她不卖！她出二十两，我也不让！问她要瓜干什么，她不说！我也不说！我写信请陆先生断了，你别让沙狐得手！', kill: 'sandFox', count: 13, huntGoalText: '等人断瓜' },
    { to: 'master', text: '争瓜的信，来了两封。大主意我拿过一回，小的也不敢拿了。只是两封都问你爱不爱吃甜，又都叫我瞒着。……再守几夜吧，别说破。', kill: 'sandFox', count: 12, huntGoalText: '守瓜装糊涂' },
    { to: 'caravaneer', text: '闹了半天，她争瓜也是给你饯行！那也得算我送的！瓜还欠半个月，可你等不了了，明早就切！最后一夜，沙狐全来了，守住喽！', kill: 'sandFox', count: 14, huntGoalText: '守最后一夜' },
  ], lastTalk: { to: 'desertHost', text: '瓜切开了，白瓤。金驼主啃着说甜，你也别拆穿他。拢共三粒黑籽，都在你那块上。别咽，吐墙根去。这回是你吐的，明年熟了，你自己来争。' } },
  { level: 66, name: '榜首不称职', scenes: [
    { to: 'judge', text: '榜首，有人不服，说你一件坏事没干过。我得给你补一件。坡上那伙亡命徒正分赃，你去抢。抢完站着别走，让大伙都看看。', kill: 'outlaw', count: 12, huntGoalText: '当众逞凶' },
    { to: 'judge', text: '叫你抢赃，你打完人不拿钱，全让失主捡了回去，还敲着锣送匾来。丢人。再给你一回：亡命徒在河上垒了道坝，去扒了，越缺德越好。', kill: 'outlaw', count: 13, huntGoalText: '不许人修坝' },
    { to: 'judge', text: '坝一扒，下游旱了三年的地全浇上了，听说要给你立庙。我没辙，只好发文去听雨镇查你的底。信差胆小，你把谷口给他清出来。', kill: 'outlaw', count: 11, huntGoalText: '把着谷口' },
    { to: 'innkeeper', text: '恶人谷来问你干过什么坏事？可算有人管了！三顿酒，两碗面，一碟花生，赊到今天！账我抄去了，谁拦着不让念，你给我揍！', kill: 'outlaw', count: 12, huntGoalText: '护着人念账' },
  ], lastTalk: { to: 'judge', text: '你的账念完，全谷没人吭声。有个劫过皇纲的小声问：欠着柳三娘的，还敢回去吃？我说，还添饭。他把自己的椅子给你搬来了。' } },
  { level: 67, name: '四十丈地道', scenes: [
    { to: 'judge', text: '谷里有个老耿，挖了十三年地道。这谷没墙没门，抬腿就能走，他偏挖。如今亡命徒疑心底下有宝，要抢他的洞。你去拦拦。', kill: 'outlaw', count: 12, huntGoalText: '守着洞口' },
    { to: 'judge', text: '问出来了，老耿的地道不是往外逃，是往府城大牢挖。当年越狱，他踩着同屋的肩膀上的墙。三百里，已挖了四十丈。我去信打听，你开路。', kill: 'outlaw', count: 11, huntGoalText: '巡着送信的路' },
    { to: 'bounty', text: '给老耿垫脚的那个，叫孙六，八年前就遇赦了，在城里卖葱。我把地道的事一说，他收了摊，买了把锹。人快到谷口了，你接一下。', kill: 'outlaw', count: 13, huntGoalText: '接应孙六' },
    { to: 'judge', text: '孙六不肯见老耿。他量了量地道，往前走出五丈，换上旧囚衣，自己刨个坑下去了。这两天别让亡命徒从上头过，土薄。', kill: 'outlaw', count: 12, huntGoalText: '不许人踩地皮' },
  ], lastTalk: { to: 'judge', text: '地道通了。老耿攥着孙六说，别出声，跟我走。两人爬了四十五丈出来，老耿直纳闷，三百里这么不经挖。孙六说，我那头也没闲着。' } },
  { level: 68, name: '卖案底', scenes: [
    { to: 'judge', text: '进谷得有案底。今早来个逃荒的婆子，碗都端不稳，案底是“单刀灭人满门”。她说三文钱买的。去问问亡命徒，谁在做这买卖。', kill: 'outlaw', count: 12, huntGoalText: '盘查摊子' },
    { to: 'judge', text: '卖案底的叫胡善人，专卖给逃荒的，放火两文，灭门三文，还立字据。人人念他的好。他的字据存在毒娘子门下，你取来，我对对。', kill: 'poisoner', count: 10, huntGoalText: '看着对字据' },
    { to: 'bounty', text: '胡善人卖的十九桩案子，我查了，不是编的，全是他自己干的。苦主已经上路，他们只认字据。那些逃荒的还睡在谷口，你快去。', kill: 'outlaw', count: 14, huntGoalText: '守着窝棚' },
    { to: 'judge', text: '苦主照着字据找灭门的凶手，婆子站起来，还没人家的刀高。他们不傻，退到谷外等胡善人。他雇了亡命徒护身，你去替他辞了。', kill: 'outlaw', count: 13, huntGoalText: '盯住胡家的门' },
  ], lastTalk: { to: 'judge', text: '胡善人说案底卖光了，他是清白人，我办不得。有理。可清白人留在谷里，只能当榜首，榜首有人了。我送他出的谷。外头没响多久。' } },
  { level: 69, name: '一口好棺材', scenes: [
    { to: 'croupier', text: '我这桌有一局，开了九年没结。老焦和老麻是死对头，合买了口楠木棺材，谁先死归谁。昨天老焦去订了砒霜。这算作弊，你去截下。', kill: 'poisoner', count: 12, huntGoalText: '截住送药的' },
    { to: 'croupier', text: '砒霜没了，老焦还想抢那口棺材，脱光了躺在风口。老麻连夜给他压了三床被，骂他休想。现下老麻自己找亡命徒寻衅去了，快追。', kill: 'outlaw', count: 12, huntGoalText: '拦着人寻死' },
    { to: 'apothecary', text: '恶人谷两个老头，各订了十斤补药，都写明灌给对方，说不能便宜他先死。这么恨人的，我头回见。药发了，别叫毒娘子的人掺东西。', kill: 'poisoner', count: 13, huntGoalText: '看着两只药罐' },
    { to: 'croupier', text: '争棺材的那两位，如今搬到一屋，互相盯着吃药，夜里轮流探鼻息。棺材倒没人管了，毒娘子的门人拿它养蝎子。赌注不能丢，去要回来。', kill: 'poisoner', count: 12, huntGoalText: '看守赌注' },
  ], lastTalk: { to: 'croupier', text: '棺材抬回来，一落地就散了，早叫虫蛀空了。我说这局作废。老焦老麻红光满面，坐了半晌，出门合栽了棵楠木苗。成材要六十年。' } },
  { level: 70, name: '一日一解', scenes: [
    { to: 'croupier', text: '我这儿扫地的阿成，叫毒娘子的小徒弟青杏下了毒，每日得去讨一粒解药，讨了三年，胖了十斤。我想看看是什么毒。你去弄一粒来。', kill: 'poisoner', count: 12, huntGoalText: '等着验药' },
    { to: 'apothecary', text: '青杏给阿成下的毒，是山楂。解药也是山楂。……这病我不治。不过她师门已经起疑，把她关了，要看阿成断了药死不死。你去照应着。', kill: 'poisoner', count: 13, huntGoalText: '守着阿成的屋' },
    { to: 'croupier', text: '阿成头一天就尝出那毒是山楂。可他不死，下毒的青杏就是欺师，要填蛇坑。今早他弄了包真毒，当着她师姐们咽了，正吐血。止血草，快。', gather: 'bloodGrass', count: 5, huntGoalText: '挡住收尸的' },
    { to: 'croupier', text: '阿成的血止住了。毒娘子夸青杏下手够狠，放了人。她一路哭着往这儿跑，师姐们起了疑，追来验尸。你挡一挡，白芷正在里头下针。', kill: 'poisoner', count: 14, huntGoalText: '护着白芷下针' },
  ], lastTalk: { to: 'apothecary', text: '阿成的毒，我清干净了。青杏问会不会复发，我看了看他俩，说会。方子开了：山楂，一日一粒，得有人看着吃。先吃五十年。' } },
  { level: 71, name: '蜜饯案', scenes: [
    { to: 'judge', text: '毒娘子床头一罐蜜饯，一夜空了。她放话，三天交不出贼，全谷的井都别想喝。门人已经提着药包上了井台，你先去把人请下来。', kill: 'poisoner', count: 12, huntGoalText: '看住井台' },
    { to: 'judge', text: '蜜饯案有些怪。门闩着，窗封着，地上撒的毒粉没一个脚印，四十颗核还拿手绢包得齐齐整整。我要进屋再验，门人不让。你去说说。', kill: 'poisoner', count: 13, huntGoalText: '把门候验' },
    { to: 'croupier', text: '蜜饯的事，我只说我看见的。毒娘子昨夜来押注，蒙着面纱，左脸比右脸大一圈，喝口凉茶，把桌角掰了。她门人正来灭我的口，劳驾。', kill: 'poisoner', count: 12, huntGoalText: '护着人证' },
    { to: 'judge', text: '偷蜜饯的是谁，你知我知。照实判，她没脸，全谷没命。我翻了一夜律条，有了。你去押个刽子手来，要手稳的，叫他别带刀，带钳子。', kill: 'hangman', count: 10, huntGoalText: '清场候刑' },
  ], lastTalk: { to: 'judge', text: '蜜饯案结了。案犯槽牙一颗，潜伏苦主口中三十余年，趁夜作案，人赃并获，已于午时正法。苦主捂着脸说判得公道，问同伙能不能从轻。' } },
  { level: 72, name: '半夜的朱批', scenes: [
    { to: 'judge', text: '谷里闹鬼。墙上但凡有错字，过一夜准叫红笔圈了，连茅房都没放过。刽子手吓得见墙就劈，快劈到我的榜了。你去拦住，顺便蹲一宿。', kill: 'hangman', count: 12, huntGoalText: '蹲守榜墙' },
    { to: 'croupier', text: '圈错字的鬼，我见着了。三更天，从我账本上爬过去，五根指头，夹支笔，后头没有人。字像是宫里的。大漠烧过太傅的书，捡几片来对对。', gather: 'burntLine', count: 4, huntGoalText: '替赌坊守夜' },
    { to: 'judge', text: '笔迹对上了，半夜改错字的，是谷主砍掉的那只右手。它当了半辈子太傅，闲不住。刽子手要去刨它的坟。别让刨，它又没改错。', kill: 'hangman', count: 13, huntGoalText: '守着一座小坟' },
    { to: 'judge', text: '我问谷主手还疼不疼，他回条子了，左手写的，就俩字：不疼。我想把它压在那只手的坟头，过一夜。刽子手要抢回去，你看着点。', kill: 'hangman', count: 12, huntGoalText: '守到鸡叫' },
  ], lastTalk: { to: 'judge', text: '谷主那张“不疼”，今早我收回来了。笔画一处没错，可“不”字上，还是画了个红圈。我给他送了上去。他看完说，批得对。' } },
  { level: 73, name: '十九年的午时', scenes: [
    { to: 'judge', text: '十九年前，老屠正要砍个偷牛的，有人喊“刀下留人”，喊完没下文。他不敢砍也不敢放，带回家养到如今。同行嫌丢脸，要替他砍。去拦。', kill: 'hangman', count: 12, huntGoalText: '守着老屠家' },
    { to: 'croupier', text: '老屠和那偷牛的，每天午时一个跪、一个举刀，等一刻钟，再一道回家做饭。我托人去查当年那声“刀下留人”了，你别让刽子手截了回话。', kill: 'hangman', count: 11, huntGoalText: '在路口等回话' },
    { to: 'storyteller', text: '十九年前，府城法场？老朽正在隔壁茶楼说书，一拍醒木：“刀下留人！”……那天嗓子是亮了些。哎哟，门外那个刽子手听见了，快追！', kill: 'hangman', count: 14, huntGoalText: '堵住刑场' },
    { to: 'judge', text: '“刀下留人”是说书的喊的，不是赦令，刽子手全磨上刀了。老屠把偷牛的挡在身后，说要砍也轮不到你们。你顶一阵，我问问原话。', kill: 'hangman', count: 13, huntGoalText: '拖过午时' },
  ], lastTalk: { to: 'storyteller', text: '原话是“刀下留人，且听下回分解”。判官批了：那就等下回，说了再砍。唉，那是老朽最好的一部书，下回尤其好。……您别问，死也不说。' } },
  { level: 74, name: '大盗的儿子', scenes: [
    { to: 'judge', text: '来了个后生，跪在我补的旧榜底下磕头，说“夜劫府库、力敌百人”的那位是他爹。那八个字是我编的。他找刽子手报仇去了，别让他死。', kill: 'hangman', count: 12, huntGoalText: '替后生断后' },
    { to: 'judge', text: '那后生叫陈小满，他爹是先砍头、后补榜的第六十个。究竟是干什么的，我当年没问。遗物都在刽子手的库里，你去找。', kill: 'hangman', count: 13, huntGoalText: '守着库房翻找' },
    { to: 'croupier', text: '陈小满他爹的遗物我看了：一根扁担，半筐干姜。是个走错路的姜贩子。可小满昨夜跟我夸口，为了像他爹，已杀过三个人。先把他找回来。', kill: 'outlaw', count: 12, huntGoalText: '满谷找人' },
    { to: 'judge', text: '铁面劝我别说。可陈小满明天要去劫府库，照着我编的那八个字。我得告诉他，他爹是卖姜的。你把刽子手挡在外头，他要动手，你别进来。', kill: 'hangman', count: 14, huntGoalText: '守在门外' },
  ], lastTalk: { to: 'judge', text: '陈小满没动手。他把扁担搁上肩试了试，正合适，又放下，投案去了，秋后问斩。他的榜也是我写的，三条人命。这回一个字没编。' } },
  { level: 75, name: '抓周', scenes: [
    { to: 'croupier', text: '谷里生的头一个娃娃满周岁，要在我桌上抓周。全谷都送了家伙：飞刀、迷香、撬棍。刽子手还要抬口铡刀来，桌子受不住，你去劝回。', kill: 'hangman', count: 12, huntGoalText: '看着抓周的桌' },
    { to: 'croupier', text: '出怪事了。给娃娃抓周的家伙，摆上去六十件，一夜少了二十。恶人谷里丢东西，传出去不好听。刽子手在我后窗转了半宿，去问问。', kill: 'hangman', count: 13, huntGoalText: '夜里抓贼' },
    { to: 'judge', text: '抓周的贼拿着了，四十多个，各偷各的。偷飞刀的说，万一她真抓着呢，这行当夜里睡不着。刽子手只当是外贼，正乱砍人，你去喝住。', kill: 'hangman', count: 12, huntGoalText: '弹压场面' },
    { to: 'croupier', text: '明早抓周，桌上一件不剩，我那副骰子也没了，别问。他们想换点正经东西，翻遍全谷没有，急得要下山去抢算盘。堵住，一个别放。', kill: 'outlaw', count: 14, huntGoalText: '堵着下山的路' },
  ], lastTalk: { to: 'croupier', text: '抓周那张桌是空的。娃娃看了一圈，抓住桌沿，站起来了，下了地就往谷口走。两百个恶人弯着腰、张着手跟在后头。这一门，没人押中。' } },
  { level: 76, name: '头一位客', scenes: [
    { to: 'judge', text: '谷主一走，没头可砍了。刽子手里手艺最好的崔一刀，改行剃头，招牌写着“一刀就好”。没客人，倒有同行来砸店。你去照看照看。', kill: 'hangman', count: 12, huntGoalText: '照看剃头铺' },
    { to: 'croupier', text: '崔一刀的剃头铺，总算进去一个。他顺嘴问了句“还有什么话要留”，那人把藏银子的地方全招了。亡命徒正赶去刨，你拦一下。', kill: 'outlaw', count: 12, huntGoalText: '看着人家银子' },
    { to: 'smith', text: '崔一刀订的剃刀打好了！他来信嫌轻，问有没有二十斤的！没有！还捎去一面镜子，剃头哪能没镜子！路上别叫那帮砍头的碰碎喽！', kill: 'hangman', count: 11, huntGoalText: '护送镜子' },
    { to: 'judge', text: '镜子一挂，崔一刀的手抖了。他看了半辈子后脖颈，没见过人家的脸。他砍的人，榜都是我补的，这头一个该我去坐。你守着门，别惊了他。', kill: 'hangman', count: 14, huntGoalText: '不许人出声' },
  ], lastTalk: { to: 'judge', text: '剃完了，破了三处。我掸掸衣裳站起来，崔一刀吓得退到墙根。他说干了三十年，头一回见做完的活自己起身。我给了五文，说下月还来。' } },
  { level: 77, name: '灶里的猫', scenes: [
    { to: 'swordsmith', text: '炉火差一成，怎么添炭都上不去。我点了点，火里的虎少了一只，最小的。大的几只正闹，你去压一压，我请个会看脚印的来。', kill: 'furnaceTiger', count: 12, huntGoalText: '压着炉口' },
    { to: 'hunter', text: '小虎的脚印，焦的，好认。下山，过桥，进了瞎眼田婆婆的灶膛。没出来。大虎也闻着了，正往那儿去。草房。拦住。', kill: 'furnaceTiger', count: 13, huntGoalText: '守住小桥' },
    { to: 'swordsmith', text: '我去讨虎，田婆婆说那是她的猫，天冷自己来的，就是不让摸。她一伸手，小虎就往灶里缩，憋得火苗都蓝了。我没开口。你再挡几天。', kill: 'furnaceTiger', count: 12, huntGoalText: '护着草房' },
    { to: 'swordsmith', text: '小虎想舔田婆婆，不敢，把她的锅底舔穿了三口。这么下去要出事。我打样东西，得用最韧的铁，火候不够，你把大虎往炉里赶。', kill: 'furnaceTiger', count: 14, huntGoalText: '赶虎添火' },
  ], lastTalk: { to: 'swordsmith', text: '打了只铁手套，夹层填的灰。田婆婆戴上，从头摸到尾，说这猫瘦。如今小虎白天上工，天黑下山。近来的剑都有股烤红薯味，你多担待。' } },
  { level: 78, name: '天上的铁', scenes: [
    { to: 'swordsmith', text: '后山掉下来一块天铁，我等这样的料，等了四十年。炉火虎把它围在坑里，轮着舔。你去赶开，趁热，我这就套车。', kill: 'furnaceTiger', count: 12, huntGoalText: '守着大坑' },
    { to: 'swordsmith', text: '这块天铁怪，打一锤，轻一两。昨天八十斤，今早得拿砧子压着，夜里还朝北边发亮。虎见了光就扑。你看着点，再有三天就成剑了。', kill: 'furnaceTiger', count: 13, huntGoalText: '看住天铁' },
    { to: 'helmsman', text: '北边那颗小星哪去了！老子认了它三十年，昨夜一抬头，没了！六条船还在外海打转！听说掉你们山上了？快去，别叫老虎啃了！', kill: 'furnaceTiger', count: 12, huntGoalText: '虎口护星' },
    { to: 'swordsmith', text: '天铁是人家认路的星。我坐了一夜。剑只差开刃，我这辈子不会有更好的了。……把虎赶进炉，火要最旺。打回圆的，打到它自己飘起来。', kill: 'furnaceTiger', count: 14, huntGoalText: '催火到天明' },
  ], lastTalk: { to: 'swordsmith', text: '星上去了，六条船也回了港。船老大捎话，说比从前还亮。我没敢应。左下角有一锤打偏了，一到晴天，全天下都看得见。' } },
  { level: 79, name: '师父的遗作', scenes: [
    { to: 'smith', text: '师兄肯说软话，那桩旧账也该算了！师父临终留下半截铁条，他说是剑，我说是菜刀，吵到分家！铁条还在老炉膛里，叫虎压着，去掏！', kill: 'furnaceTiger', count: 12, huntGoalText: '守着掏炉膛' },
    { to: 'swordsmith', text: '师父的铁条找着了。长一尺半，一头扁，还带点弯。不像剑，也不像菜刀。我叫师弟来，顺着师父的锤印往下打。他嗓门招虎，你去接。', kill: 'furnaceTiger', count: 13, huntGoalText: '清出山道' },
    { to: 'swordsmith', text: '我和师弟一人一锤，接着打师父的遗作。扁的那头，分出了五个齿。怕是失传的奇门兵器，连剑魂都围上来看。请它们让让，挡光。', kill: 'swordGhost', count: 10, huntGoalText: '拦着看热闹的' },
    { to: 'swordsmith', text: '师父那件东西，五个齿都朝里弯，偏偏不留刃口。师弟忽然不嚷了，我也看出来了。还差一道淬火，你把虎带远些，我们想自己待会儿。', kill: 'furnaceTiger', count: 12, huntGoalText: '远远守着' },
  ], lastTalk: { to: 'smith', text: '师父打的是个痒痒挠！最后那年他老喊，来个人，来个人，我俩光顾着在前头吵！……东西供坟上了。我先试了试，够得着。哪儿都够得着。' } },
  { level: 80, name: '五十年的订单', scenes: [
    { to: 'swordsmith', text: '来了个胖老头，开酱园的，拿着五十年前的单子，要退定钱。他订的剑早成了剑魂，闹得最凶的那口。退钱得先验货，你去把它找出来。', kill: 'swordGhost', count: 12, huntGoalText: '挨个认剑' },
    { to: 'swordsmith', text: '酱园掌柜的剑找着了，不认他。它等的是个十八岁的，翻墙来订剑，说三天后来取，要去荡平天下。它嫌胖子挡了山路，发起脾气，你去按住。', kill: 'swordGhost', count: 13, huntGoalText: '护着老掌柜' },
    { to: 'wineSeller', text: '酱园那老掌柜在姐姐这儿喝了一宿。当年第二天他爹就病了，想着先看几天铺子。今早他翻出件白衫，扣都扣不上，又上山了。你给开开路。', kill: 'swordGhost', count: 12, huntGoalText: '陪他慢慢爬山' },
    { to: 'swordsmith', text: '老掌柜穿着白衫，在他那口剑跟前站了半天，只说：那位少侠托我带个话，他忙，不来了，人过得还行。剑魂全炸了。挡着，让他说完。', kill: 'swordGhost', count: 14, huntGoalText: '让他把话说完' },
  ], lastTalk: { to: 'swordsmith', text: '定钱他没退，剑也没拿。临走脚下一滑，满把攥在刃上，爬起来拍拍手，下山了。那口剑是我开的刃，头发落上去都断。他连皮都没破。' } },
  { level: 81, name: '剑主是只鹅', scenes: [
    { to: 'swordsmith', text: '打赢剑魂，报上名，剑就认你，这话是我说的。今早伙房的鹅把一口剑撵进了水沟，叫了一声“嘎”。剑认了。别的剑魂嫌丢人，要围它，去拉开。', kill: 'swordGhost', count: 12, huntGoalText: '给鹅解围' },
    { to: 'swordsmith', text: '那口剑如今飘在鹅后头，鹅看谁，它砍谁。三天，又收服了七口。伙房到茅房的路叫它们占了，徒弟们憋得脸青。你去打条道出来。', kill: 'swordGhost', count: 13, huntGoalText: '守住茅房的路' },
    { to: 'arenaMaster', text: '听闻欧先生那里出了位嘎大侠，八剑随身，从不答话。我台上去了三位高手，回来都捂着腿肚子，不肯细说。第四位已经动身，有劳你护他周全。', kill: 'swordGhost', count: 12, huntGoalText: '给高手掠阵' },
    { to: 'swordsmith', text: '鹅手下有二十口剑了，昨夜睡在我的砧子上，我站了一宿。伙房的刘婶探亲，今天回来，还不知情。你先去把剑引开，别伤着她。', kill: 'swordGhost', count: 14, huntGoalText: '引开鹅的剑' },
  ], lastTalk: { to: 'swordsmith', text: '刘婶进门，一把掐住鹅脖子，说：反了你了，不认得我刘桂香？打赢了，名也报了。二十口剑眼下在后院排着，给她晾被单。鹅很香。' } },
  { level: 82, name: '指路的剑', scenes: [
    { to: 'ninth', text: '我替人收着一把剑，上头刻着“回家”。它生锈了，我怕人家来取时不高兴，想送去修修。听说山上的剑魂欺生，你陪它去，好不好？', kill: 'swordGhost', count: 12, huntGoalText: '护剑上山' },
    { to: 'swordsmith', text: '阿九送来的“回家”，是我打的。当娘的订的，儿子不认路。拿线吊起来，谁提着，剑尖就指谁的家。剑魂听见了，都来抢，你挡着，我除锈。', kill: 'swordGhost', count: 13, huntGoalText: '守着磨石' },
    { to: 'swordsmith', text: '指家的那把剑修好了。我让剑魂挨个提了一回，剑尖光打转，停不下来。有一口转了整夜，天亮就疯了，带得满山都闹。怪我。你去陪它们打一场。', kill: 'swordGhost', count: 14, huntGoalText: '陪剑魂撒气' },
    { to: 'swordsmith', text: '原主回话，说人已到家，指家的剑送给阿九。我犯愁：那孩子没爹没娘，提起来也打转，怎么办？想把它焊死，没下去手。你开路，送去吧。', kill: 'swordGhost', count: 12, huntGoalText: '送剑下山' },
  ], lastTalk: { to: 'ninth', text: '剑好像没修好。我提着它绕台走了三圈，走到哪儿，它都指着酒铺后头，我洗碗坐的那个小板凳。……你别告诉欧师傅。我不想再修了。' } },
  { level: 83, name: '张嘴的铜人', scenes: [
    { to: 'swordsmith', text: '有个铜人不守炉了。跑到风口站着，张着嘴，九天没合上。别的铜人当它是逃兵，要拖去化了。你拦一拦，我还没查出毛病。', kill: 'bronzeMan', count: 12, huntGoalText: '拦着铜人' },
    { to: 'swordsmith', text: '我搭梯子看了。那铜人嘴里有个泥窝，四个燕子蛋。它躲着炉子，是怕把蛋焐熟。炉火虎偏爱往它腿上蹭，蹭一下烫一截。撵走。', kill: 'furnaceTiger', count: 12, huntGoalText: '等燕子出壳' },
    { to: 'swordsmith', text: '铜人嘴里的燕子出壳了，一天拉它一下巴。我铸它，是叫它力举千斤的。如今剑魂一响，大燕子就不敢回来喂食。叫它们小声些。', kill: 'swordGhost', count: 12, huntGoalText: '护着燕子喂食' },
    { to: 'swordsmith', text: '小燕学飞，最笨的那只掉在炉道上。那铜人一个月没动，膝盖锈死了，是直挺挺扑过去罩住的。巡炉的不会拐弯，快，要踩上了。', kill: 'bronzeMan', count: 14, huntGoalText: '守住炉道' },
  ], lastTalk: { to: 'swordsmith', text: '四只燕子都飞了，头也没回。我给那铜人敲平了背，叫它归队。今早去开炉，炉边一个都没有。全在风口站着，一排，张着嘴。' } },
  { level: 84, name: '第七锤', scenes: [
    { to: 'swordsmith', text: '师父传的锤法，打六锤，第七锤悬着，停一口气再落。他说这叫养铁。你那支笔出不得错，我想弄明白养的是什么。敲些铜来，我试。', kill: 'bronzeMan', count: 12, huntGoalText: '守着试锤' },
    { to: 'swordsmith', text: '试了四十块。第七锤停的，不如不停的。我照着停了五十年。不会是师父错，准是火不够旺。去取虎身上的火，我再试四十块。', kill: 'furnaceTiger', count: 12, huntGoalText: '看住炉火' },
    { to: 'smith', text: '师兄问第七锤为啥要停？停什么停！我进门晚，师父教我，一口气抡到底！好哇，老头子藏私！你去问那些老剑，它们挨过他的锤！', kill: 'swordGhost', count: 12, huntGoalText: '听老剑的锤印' },
    { to: 'swordsmith', text: '师父的剑我都验了。早年的不停，晚年的也不停，只有当中三年，第七锤是停的。那三年的炉簿垫在铜人脚底下，你请它们抬抬脚。', kill: 'bronzeMan', count: 14, huntGoalText: '等他翻炉簿' },
  ], lastTalk: { to: 'swordsmith', text: '炉簿上有了。“收一徒，名冶长，八岁。拉风箱，六下便要喘一口。”……你那支笔，第七锤我还是要停。差是差一点，你担待。' } },
  { level: 85, name: '山下也有一个', scenes: [
    { to: 'swordsmith', text: '山下有人摆摊，也叫欧冶长，一天卖二十口剑。我一年才打几口。我去会会他。铜人见我出门就要跟着，太招摇，你把它们留下。', kill: 'bronzeMan', count: 12, huntGoalText: '替他看家' },
    { to: 'swordsmith', text: '见着那个假欧冶长了。他看了看我的手，说年纪大了点，肯吃苦还能学。我如今是他徒弟。师父叫我备火，你替我去虎身上取些。', kill: 'furnaceTiger', count: 12, huntGoalText: '等他学艺回来' },
    { to: 'swordsmith', text: '假欧冶长的手艺不坏，坏在心。每口剑他都在根上暗锉一道，一碰就断。我带回一捆，剑魂见了，要下山劈他。先按住，我得问个明白。', kill: 'swordGhost', count: 12, huntGoalText: '堵住下山的路' },
    { to: 'swordsmith', text: '问了。他的断剑专卖给约了决斗的，两头都卖。他儿子死在一口好剑上，我打的。今夜我请他上山，铜人不认生客，你开条路。', kill: 'bronzeMan', count: 14, huntGoalText: '守着两人说话' },
  ], lastTalk: { to: 'swordsmith', text: '他卖了六年假剑，一个人没死。如今满江湖都说，欧冶长老了，不中用了。我把真印给了他。他那方刻错了，冶字多一点。' } },
  { level: 86, name: '门洞里的人', scenes: [
    { to: 'captain', text: '今早又是两道旨，一道不许进城，一道不许出城。有个卖蒜的，正走到门洞当中。两头的禁卫都要拿他。岳某不便动手，你便。', kill: 'palaceGuard', count: 12, huntGoalText: '守着门洞' },
    { to: 'captain', text: '卖蒜的在门洞里住下了。往前是抗旨，往后也是抗旨，躺着不犯法。禁卫想饿他出来，把送饭的扣了。你去，把那只篮子要回来。', kill: 'palaceGuard', count: 10, huntGoalText: '护着送饭的' },
    { to: 'merchant', text: '皇城门洞里那位，是财神哪！货不许进，不许出，可没说不许卖给他！东手买，西手卖，全城的米都打那儿过！我的布叫禁卫拦了，您快去！', kill: 'palaceGuard', count: 12, huntGoalText: '给货车开道' },
    { to: 'captain', text: '卖蒜的在门洞里过手了八千石米，一文没加，城里没断一顿。上头知道了，两道旨都撤，要等他出来问话。你拖住禁卫，让他混进人堆。', kill: 'palaceGuard', count: 14, huntGoalText: '拖到人散' },
  ], lastTalk: { to: 'captain', text: '卖蒜的走脱了。全城凑钱谢他，岳某追出五里才追上。他蹲在路边，正发愁回去怎么跟媳妇交代：出来这些天，一头蒜也没卖。' } },
  { level: 87, name: '西门第三岗', scenes: [
    { to: 'captain', text: '有个卖花的姑娘，天天对着西门第三岗说一句“我中意你”，说完就跑。禁卫当值，不许动，不许答。如今为抢这班岗打起来了，去拉开。', kill: 'palaceGuard', count: 12, huntGoalText: '替他们站岗' },
    { to: 'captain', text: '查了，第三岗七个人轮，盔一扣，一个模样。七个都说卖花姑娘中意的是自己，要比武定亲。你挨个打一遍，都输了，就不必比了。', kill: 'palaceGuard', count: 14, huntGoalText: '陪禁卫过招' },
    { to: 'wineSeller', text: '那卖花姑娘头一天结巴，如今说顺了，还添了句“你呢”？听姐姐的，她是拿不许笑的人练嘴呢！快去拦着，那七个要抬聘礼上门了！', kill: 'palaceGuard', count: 12, huntGoalText: '拦下七份聘礼' },
    { to: 'captain', text: '卖花姑娘今日没停，过了街，对修伞的说了。一个字没错。第三岗那七个要去看看他哪里好，还带着刀。你去，把刀留下。', kill: 'palaceGuard', count: 10, huntGoalText: '守着修伞摊' },
  ], lastTalk: { to: 'captain', text: '卖花姑娘出嫁，那七个去抬的轿，一路稳得很。轿子是八抬的，还缺一个，岳某补上了。……上月初六，岳某替过一班岗。' } },
  { level: 88, name: '谁锁的门', scenes: [
    { to: 'captain', text: '岳某夜夜忘了锁门，好叫禁卫出城看爹娘。怪了，连着三夜，有人替岳某锁上。巡夜的一多，他就不露面。你把巡夜的引开。', kill: 'palaceGuard', count: 12, huntGoalText: '盯着城门锁' },
    { to: 'bounty', text: '锁城门的是个老贼，我追过他。他为皇城那把锁练了二十年，到了一看，没锁。他气不过，锁上再撬。三夜了，没撬开。别让禁卫伤他的手。', kill: 'palaceGuard', count: 10, huntGoalText: '护着老贼' },
    { to: 'captain', text: '坏了。老贼今夜锁得早，六十个探家的禁卫关在了城外，他还把铁丝断在锁眼里。五更点卯，不到的斩。查铺的来了，你挡住。', kill: 'palaceGuard', count: 14, huntGoalText: '挡住查铺的' },
    { to: 'captain', text: '四更了，城门锁还没开。老贼手抖，说自己是个废物。门外六十个当兵的，正隔着门缝小声夸他。换岗的又来了，再给他挣一炷香。', kill: 'palaceGuard', count: 12, huntGoalText: '等那一声锁响' },
  ], lastTalk: { to: 'captain', text: '锁开了，六十个，一个没误卯。上头追问城门为何夜夜不锁，老贼全认了，死活不许岳某分一点。通缉的榜，他要了十张，说送亲戚。' } },
  { level: 89, name: '磕头的庄稼汉', scenes: [
    { to: 'herald', text: '圣上的废纸里跑出来一个百姓，什么也不会，走一步，磕一个头，一路磕到了后苑。禁卫要拿水泼了他。好歹是条命，少侠去拦拦。', kill: 'palaceGuard', count: 12, huntGoalText: '守着后苑' },
    { to: 'herald', text: '咱家给那磕头的一把锄头，他冲锄头磕。想教他种地，可满宫没一个会的，农书又都烧了。劳您去大漠的灰里翻翻，有半句也好。', gather: 'burntLine', count: 4, huntGoalText: '不许人进后苑' },
    { to: 'herald', text: '农书只剩半句：“一步一穴，深寸许。”咱家回头一瞧，他磕的那一溜坑，正好！咱家跟在后头点豆子，您挡着禁卫，别叫他们踩了。', kill: 'palaceGuard', count: 12, huntGoalText: '看着豆子地' },
    { to: 'herald', text: '他在前头磕，咱家在后头点，种了三亩豆。影卫报上去，说有人往御苑里埋东西，今夜要来刨。再有一宿就出芽了，少侠，就一宿。', kill: 'shadowGuard', count: 12, huntGoalText: '等豆子出芽' },
  ], lastTalk: { to: 'herald', text: '豆子出了。今早圣驾路过，满园子都跪下，他也跪，头磕到一半，停住了。脑门底下有棵苗。他就那么梗着脖子，一直到圣驾过去。' } },
  { level: 90, name: '九十九', scenes: [
    { to: 'herald', text: '北边那个院子封了五十年，近来夜夜有人踢毽子。嗒，嗒，踢到九十九就停，再从头来。影卫围着不让近前，您去瞧瞧。咱家不去。', kill: 'shadowGuard', count: 12, huntGoalText: '守着空院子' },
    { to: 'captain', text: '空院里草齐腰，没有人，毽子自己起落。旧档上说，太后许过一个宫女，踢满一百就放她回家。后半页叫影卫撕了，你去拿来。', kill: 'shadowGuard', count: 10, huntGoalText: '等他拼旧档' },
    { to: 'monk', text: '那宫女的旧档写着：毽子九十九，未放，次年病故。可贫僧在墙外数了三夜，回回都是一百。施主再去清一清院子，问问当年报数的是谁。', kill: 'shadowGuard', count: 12, huntGoalText: '再数一夜毽子' },
    { to: 'herald', text: '给她数毽子的是咱家。那年十三，宫里只有她跟咱家说话。咱家少报了一个。……今夜咱家去那院子。您把影卫请远些，别叫人打岔。', kill: 'shadowGuard', count: 14, huntGoalText: '替他把着院门' },
  ], lastTalk: { to: 'herald', text: '咱家拿宣旨的嗓子报的：一百。毽子落了地，院门自己开了。过门槛的时候，有人在咱家后脑勺上弹了一下。还是那么疼。' } },
  { level: 91, name: '孙婆婆谋反', scenes: [
    { to: 'captain', text: '影卫报上来一桩谋反。主犯孙婆婆，八十一，独居，没牙。密报已经写了三尺厚。岳某想看看她怎么个反法，你去截几页来。', kill: 'shadowGuard', count: 12, huntGoalText: '守在巷口' },
    { to: 'captain', text: '密报看了。孙婆婆夜夜对着墙说话，腌菜，腿疼，猫。听墙根的刚要走，她就来一句“我还有个同党”。如今要拿同党了，把名单抢来。', kill: 'shadowGuard', count: 12, huntGoalText: '拖住拿人的' },
    { to: 'herald', text: '孙婆婆供的同党，咱家查了：老伴，两个儿子，隔壁的老姐妹。十四个，都在城外坟地里。上头觉着受了耍，要锁她来问，您快去。', kill: 'shadowGuard', count: 14, huntGoalText: '护着小院' },
    { to: 'captain', text: '孙婆婆招了。她早知道墙外有人，六年了，头一回有人听她说完。同党她也编不出了。听墙根的那个要回去写结案，别的影卫要抢功，你送一程。', kill: 'shadowGuard', count: 10, huntGoalText: '等结案文书' },
  ], lastTalk: { to: 'captain', text: '孙婆婆的案子没结成。那影卫写的是：“案情重大，尚须长听。”岳某昨夜路过，墙根底下多了个小板凳，还绑着棉垫。' } },
  { level: 92, name: '冰窖里的后生', scenes: [
    { to: 'herald', text: '宫里的冰窖化了，里头有个后生在骂朝廷，说要开仓，要减赋，骂得真好。影卫进去三拨，没找着人，正拿搬冰的撒气。您去管管。', kill: 'shadowGuard', count: 12, huntGoalText: '守着冰窖' },
    { to: 'novice', text: '皇城的冰，是从我们山上凿的呀！那不是人，是谁忘掉的话，化完就没啦！拿雪里青裹上，能化得慢一点。你快采，人家还没来领呢！', gather: 'snowHerb', count: 5, huntGoalText: '护着那块冰' },
    { to: 'captain', text: '会骂人的那块冰，是个赶考的书生，四十年前过寒山时发的誓。听口音，是如今的相爷。他若想起来，兴许肯开仓。影卫要砸冰，拦住。', kill: 'shadowGuard', count: 14, huntGoalText: '等相爷下朝' },
    { to: 'herald', text: '相爷肯来听冰了，一个人，没坐轿。冰只剩拳头大，刚够说一遍。咱家这心，多少年没这么跳过了。少侠，一个影卫也别放进来。', kill: 'shadowGuard', count: 12, huntGoalText: '把住窖门' },
  ], lastTalk: { to: 'herald', text: '相爷听到冰化完，袖子都哭湿了，说四十年没见过这样的好后生。出了窖，他拉着咱家的手，悄悄吩咐：查查是谁。此人不可留。' } },
  { level: 93, name: '三百张肿脸', scenes: [
    { to: 'captain', text: '今早三百个影卫，面具全戴歪了，走路吸凉气。他们长的都是圣上的脸，岳某怕是有人下毒。你去摘几张面具，看看底下怎么了。', kill: 'shadowGuard', count: 12, huntGoalText: '挨个看脸' },
    { to: 'apothecary', text: '三百个影卫，都肿左腮？不是毒，是牙。照着谁画的，就是谁在疼，少说忍了半年。采些止血草来。治那一个就行，我不出三百份。', gather: 'bloodGrass', count: 5, huntGoalText: '护着药进宫' },
    { to: 'herald', text: '圣上牙疼不肯说，是不敢让人拿着铁器近身。咱家哄好了，用丝线，一头拴牙，一头拴门。铁甲卫不是爱踹门么？您去招他们过来。', kill: 'ironGuard', count: 10, huntGoalText: '等那一脚' },
    { to: 'captain', text: '圣上的牙一掉，影卫全消了肿。只剩一个还肿着，细看，肿的是右边。别的影卫说他长得不对，要抹了他。你去把人抢出来。', kill: 'shadowGuard', count: 14, huntGoalText: '护着肿脸的' },
  ], lastTalk: { to: 'captain', text: '肿右脸的影卫招了，当值时偷吃了一年麦芽糖。岳某给他药，他不要。捂着腮帮子，疼得直掉泪，逢人就说：这颗是我自己的。' } },
  { level: 94, name: '踹不开的门', scenes: [
    { to: 'captain', text: '铁甲卫进门从来用脚。槐树巷的乔木匠，被踹一回，换一扇更厚的，换到第九扇，贴了张战书。如今半个营都去了，你先劝退一些。', kill: 'ironGuard', count: 12, huntGoalText: '等木匠做门' },
    { to: 'smith', text: '乔木匠找我打门轴？找对人了！踹门的畜生，我叫他脚脖子朝后长！就是缺好铁！他们那靴子不是铁的吗？给我扒来！', kill: 'ironGuard', count: 14, huntGoalText: '护着门轴进巷' },
    { to: 'croupier', text: '皇城那场脚对门，我开了盘。三脚为限，门开算输。全城都押门，押的是饭钱。影卫想趁夜锯门闩。我的局，不许别人出千。', kill: 'shadowGuard', count: 12, huntGoalText: '看住门闩' },
    { to: 'captain', text: '两脚了，乔木匠的门纹丝不动，就是房上有些掉土。铁甲卫的头儿退到巷口助跑，手下想跟着一起撞。说好一个人踹，多出来的归你。', kill: 'ironGuard', count: 12, huntGoalText: '等第三脚' },
  ], lastTalk: { to: 'captain', text: '第三脚，房塌了，门没开。那铁甲卫瘸着腿站了半天，抬起手，敲了三下。乔木匠坐在瓦堆上，跟他脸对着脸，说：不在家。' } },
  { level: 95, name: '一人一块砖', scenes: [
    { to: 'captain', text: '有个五岁的孩子追蛤蟆，钻进宫墙底下的水沟，卡住了。天要下雨。他娘拿手刨墙，铁甲卫要按刺客办。先把她从刀底下拉出来。', kill: 'ironGuard', count: 12, huntGoalText: '守着沟口' },
    { to: 'hunter', text: '宫墙，我去听过了。孩子在七尺深，活的，在跟蛤蟆说话。两头都掏不着，只能拆墙。铁甲卫走一步，沟里落一层土。叫他们别走了。', kill: 'ironGuard', count: 14, huntGoalText: '不许人跺脚' },
    { to: 'herald', text: '拆宫墙救孩子？那是灭门的罪。咱家翻了一宿律例：毁墙者斩，窃砖一块者，打一板。这话咱家只在街口念了三遍。您去把影卫支开。', kill: 'shadowGuard', count: 12, huntGoalText: '给偷砖的望风' },
    { to: 'captain', text: '来了六百个贼，排着队，一人偷宫墙一块砖。雨下来了，沟里的水到了孩子下巴，还差三层。铁甲卫全营压过来了。岳某左边，你右边。', kill: 'ironGuard', count: 14, huntGoalText: '顶到孩子出来' },
  ], lastTalk: { to: 'captain', text: '孩子出来了，蛤蟆还攥着。六百个贼一人一板，岳某亲手打的，灰都没拍下来。全案只有那孩子没犯法。他娘借走板子，打了二十。' } },
  { level: 96, name: '钟楼与鼓楼', scenes: [
    { to: 'captain', text: '钟楼和鼓楼两个老头，斗了半辈子气，没见过面。近来报更，谁都要抢先一步，越抢越早。这会儿日头当顶，铁甲卫在抓犯夜的。去放人。', kill: 'ironGuard', count: 12, huntGoalText: '白日里巡夜' },
    { to: 'herald', text: '钟鼓楼再这么抢，咱家要没了。早朝挪到了掌灯，午膳摆在三更。咱家去劝，两边都说：他先停。影卫要把俩老头扔下楼，哎哟，罪不至此呀。', kill: 'shadowGuard', count: 12, huntGoalText: '守着两座楼' },
    { to: 'captain', text: '钟鼓楼已经快了九个时辰，劝不回来。岳某算过，再快三个，正好对上。已派人两头传话，说对面骂他手慢。铁甲卫要封楼，别让封。', kill: 'ironGuard', count: 14, huntGoalText: '由着他们敲' },
    { to: 'stationMaster', text: '皇城的钟点是对上了，可来的公文写着初十，今日才初九。他们多出来一天。这天不在历上，谁都不该当差。铁甲卫不信，你去说说。', kill: 'ironGuard', count: 10, huntGoalText: '让全城歇一天' },
  ], lastTalk: { to: 'captain', text: '多出来那天，钟鼓都歇了。两个老头下楼，各揣半块砖去找对方。找到晌午没找着，在面摊拼了一张桌。岳某看着的，还互相让醋。' } },
  { level: 97, name: '殿上的水', scenes: [
    { to: 'herald', text: '圣上哭了一场，起居注可怎么写？天子是不能哭的。史官憋了半宿，写了个“殿漏”。这下好，铁甲卫拿修屋顶的瓦匠去了。您快追！', kill: 'ironGuard', count: 12, huntGoalText: '护着瓦匠' },
    { to: 'captain', text: '瓦匠放了。圣上那场哭，史官改成了“午膳过辣”。御膳房二十几口人，此刻捆在院里，那天做的是白粥。岳某去找史官，你去解绳子。', kill: 'ironGuard', count: 14, huntGoalText: '守着御膳房' },
    { to: 'herald', text: '厨子保住了。那几滴泪又改成“风沙入目”，想着风总拿不着吧？影卫把扫院子的全锁了，顶小的才十一，还抱着笤帚呢。少侠！', kill: 'shadowGuard', count: 12, huntGoalText: '护着扫地的' },
    { to: 'captain', text: '史官不改了，说怎么写都要死人，不如死他。他空着那一行，抱着起居注去见圣上，棺材停在宫门口。殿前的铁甲卫，你替他开开路。', kill: 'ironGuard', count: 12, huntGoalText: '等史官出殿' },
  ], lastTalk: { to: 'herald', text: '圣上把三张废稿看完，问瓦匠伤着没有。末了自己在起居注上写：“朕哭了，不怪谁。”史官活着出来的，这会儿正跟棺材铺吵着退钱。' } },
  { level: 98, name: '再留几日', scenes: [
    { to: 'captain', text: '要回听雨镇？不行。出城的文书，印丢了。对，丢了。你别看岳某腰上。城里还有些铁甲卫不肯卸甲，你去劝，慢慢劝，不要快。', kill: 'ironGuard', count: 12, huntGoalText: '等一方官印' },
    { to: 'herald', text: '印找着了？哎哟，可您还是走不得，今日不宜出行。明日也不宜。咱家问问镇上……问问天上，哪日才宜。影卫还没散净，您再扫一遍？', kill: 'shadowGuard', count: 12, huntGoalText: '等黄道吉日' },
    { to: 'waystation', text: '马病了，接不了您！真的！陆先生没托大伙儿拖住您，他也没砸着手，墙也没塌第二回！……小的如今不会撒谎了。您再打几天铁甲卫吧。', kill: 'ironGuard', count: 14, huntGoalText: '装作不知道' },
    { to: 'captain', text: '瞒不住了。陆先生在给你盖屋。一笔就能画成的事，他偏要和泥，还不许人帮。只差上梁了。岳某的借口已经用完，铁甲卫还剩几个，请。', kill: 'ironGuard', count: 10, huntGoalText: '等镇上上梁' },
  ], lastTalk: { to: 'master', text: '听说皇城事多，耽搁了。家里没什么，西边原就有间空屋，你从前没留意。墙别靠，还没干。……手？手是翻书划的。' } },
];
