import type { Goods } from './cells.ts';
import { disguisePillId } from './disguises.ts';
import { lineMaterial } from './growthLines.ts';
import { item } from './items.ts';
import { type NpcName, npcByName } from './people.ts';
import type { Goal } from './story.ts';

/** A side quest: what an NPC asks for, and how the NPC thanks the player. */
type NpcQuest = { level: number; name: string; request: string; thanks: string; rewards?: readonly Goods[] } & Goal;

/**
 * Side quests of each NPC, one after the other. They tell the stories of NPCs that the main quest only mentions, and
 * the last one always reveals something about the NPC.
 */
// biome-ignore format: one row, one line
const npcQuests: Partial<Record<NpcName, readonly NpcQuest[]>> = {
  master: [
    { level: 11, name: '垫笔洗的草', request: '笔洗裂了，墨总往外渗。采些草来，我垫一垫。', thanks: '你垫得比我齐。爱垫东西的人，心里头多半不平。', gather: 'bloodGrass', count: 4 },
    { level: 33, name: '少了四张', request: '替我拾几张名字回来。我夜里要数，少一张，便睡不着。', thanks: '一千二百零七。昨夜是一千二百零三。你拾回来四个人。', gather: 'namePaper', count: 4, rewards: [[item.insight]] },
    { level: 66, name: '最后几个字', request: '还差几个字，听说漂到了碧波港。下雨天，我出不了门。', thanks: '齐了。我叫听雨。可从那夜起，一下雨，我就捂耳朵。', gather: 'tideWord', count: 5, rewards: [[item.insight]] },
  ],
  innkeeper: [
    { level: 9, name: '桥头那坛酒', request: '桥头埋了坛桂花酿，水寇惦记好几年了。替我守一守，是给人留的。', thanks: '酒还在。留给谁？留给一个忘了回来喝的人。', kill: 'riverBandit', count: 8, rewards: [[item.attackElixir]] },
    { level: 26, name: '两副碗筷', request: '那头年兽闻见肉香又来了。替我请它出去，今晚我要摆两副碗筷。', thanks: '老渡忘了自己叫什么，也忘了我是他媳妇。今晚他添了两回饭，夸老板娘手艺好。', kill: 'glutton', count: 1, rewards: [[item.healing2, 20]] },
    { level: 60, name: '捞了三天', request: '老渡总往碧波港跑，说是捞鱼。三天了，一条没有。你替我瞧瞧，他到底捞什么。', thanks: '他在捞一个“媳”字，捞着半个。……半个也行。剩下那半个，我自己写。', gather: 'tideWord', count: 4, rewards: [[item.insight]] },
  ],
  merchant: [
    { level: 4, name: '一墙墨点子', request: '野猪甩了我一墙布的墨！替我教训几头，墨洗不掉，气得出！', thanks: '不洗了！就叫“泼墨山水”，加价三成！', kill: 'boar', count: 8, rewards: [[item.healing, 10]] },
    { level: 12, name: '领口里的字', request: '竹海飘来的字纸，替我捡几张。什么用？做生意的，哪有白干的事。', thanks: '我照着缝进领口里：谁的衣裳，谁的名字。忘了，就低头看看。', gather: 'namePaper', count: 3, rewards: [[item.freeGold, 20]] },
    { level: 28, name: '一车棉衣', request: '山贼扣了我一车棉衣！我不心疼货，我心疼……今年雪大。', thanks: '棉衣送寒山驿了，没记账。别往外说，我还要做生意呢。', kill: 'bandit', count: 15, rewards: [[item.defenceElixir, 2]] },
    { level: 61, name: '看得见风的布', request: '客商订了匹布，要“看得见风”的，叫马贼抢去当旗了！我不心疼布，我……好吧，我心疼布。', thanks: '布要回来了。可他们那旗一插，还真看得见风。布钱我退了。别往外说。', kill: 'horseThief', count: 12, rewards: [[item.healing3, 10]] },
  ],
  apothecary: [
    { level: 14, name: '闻不见的一味', request: '我鼻子灵，偏有一样闻不见。采几株止血草来，我再试试。', thanks: '还是闻不见。人人都说我身上有药香，只有我不知道。', gather: 'bloodGrass', count: 5, rewards: [[item.healing, 10]] },
    { level: 31, name: '那味“忘”', request: '雪里青能教石头想起旧事，教人呢？带几株来，别问治谁。', thanks: '想起来了。那味“忘”，是我配的。爹疼得厉害，求我让他忘了疼。他把我也忘了。', gather: 'snowHerb', count: 5, rewards: [[item.healing2, 20]] },
    { level: 67, name: '挡灰的毛', request: '骆驼闻灰打喷嚏，托我配药。沙狐尾巴毛最挡灰，剪几撮来，别剪秃了。', thanks: '骆驼好了。沙狐没怪你吧？……尾巴要凉的。我缝了几个棉套，下回带去。', kill: 'sandFox', count: 12, rewards: [[item.healing3, 10]] },
  ],
  smith: [
    { level: 9, name: '大锤二锤小锤', request: '年兽吞的三只羊，叫大锤、二锤、小锤！野猪在拱它们的坟，你去！', thanks: '坟没塌？好！哭？谁哭了！炉子呛的！', kill: 'boar', count: 10, rewards: [[item.forgingStone, 10]] },
    { level: 20, name: '刀柄里的字', request: '无字门的刀，缴几把来我瞧瞧！手艺不赖，心不正！', thanks: '柄里刻着个“铁”字……是我徒弟。我教他打铁，没教他认人。', kill: 'wordless', count: 8, rewards: [[item.forgingStone, 15]] },
    { level: 37, name: '回炉', request: '我那徒弟戴着面具，在揽月台卖命！你手重，剑给我打断，人留下！', thanks: '他在后头拉风箱呢。我骂了他一宿，煮了三个蛋。都给他了。', kill: 'duellist', count: 10, rewards: [[item.forgingStone, 25]] },
    { level: 62, name: '沙里的马掌', request: '大漠费马掌，三天就平！马贼那几副倒结实，弄来我瞧瞧谁打的！', thanks: '底下刻着“横山”！是我二十年前打的！……那会儿的我，手艺真不赖！', kill: 'horseThief', count: 12, rewards: [[item.fineForgingStone, 5]] },
  ],
  ferryman: [
    { level: 6, name: '河上的规矩', request: '水寇收过河钱。这河我撑了半辈子，收过谁一文？你去说说。', thanks: '河是大家的，船是我的。船钱看着给，不给，也上来。', kill: 'riverBandit', count: 8, rewards: [[item.healing, 15]] },
    { level: 18, name: '泡没了的字', request: '上游漂下来的字纸，到我这儿都泡没了。竹海那头，替我拦几张。', thanks: '这张写着“三娘”。谁家的三娘？……好名字。我先收着。', gather: 'namePaper', count: 3, rewards: [[item.healing, 10]] },
    { level: 35, name: '舌头记得', request: '替我看会儿河。有人等我吃饭，我得想想，穿哪件衣裳。', thanks: '老板娘天天给我留肘子。人，我想不起来，舌头记得。我欠她一句话。', kill: 'riverBandit', count: 12, rewards: [[item.insight]] },
  ],
  storyteller: [
    { level: 7, name: '润润嗓子', request: '嗓子倒了，讨几株草润润。下回书里，给您加一场打戏。', thanks: '加了！您大战三百回合，老朽歇了三回气。', gather: 'bloodGrass', count: 4, rewards: [[item.healing, 10]] },
    { level: 22, name: '叼走的结局', request: '狐狸叼了我半本话本，专叼结局！您替我追追？', thanks: '追回来，也让它咬烂了。结局嘛，只好您自己走出来。', kill: 'fox', count: 12, rewards: [[disguisePillId, 8]] },
    { level: 59, name: '都是真的', request: '大漠里烧的书，有几卷是我年轻时写的。捡一句回来，哪句都成。', thanks: '老朽从前是史官。书烧了，只好改说书。茶客们笑的那些，都是真的。', gather: 'burntLine', count: 5, rewards: [[item.insight]] },
  ],
  escort: [
    { level: 24, name: '一双虎头鞋', request: '有趟镖要过雪径，不贵重，一双虎头鞋。响马多，替我开开路。', thanks: '收镖的孩子，今年四十了。这趟镖，我爹接的。他娘等不及，我们等得及。', kill: 'highwayman', count: 12, rewards: [[item.freeGold, 40]] },
    { level: 46, name: '爹的末一趟', request: '爹留下的账上，还剩一趟没走完。往碧波港的，替我清清码头。', thanks: '送到了。是把钥匙，开的是我家的门。爹怕我不回家，把家寄在了路上。', kill: 'smuggler', count: 12, rewards: [[item.supplyToken, 2]] },
    { level: 65, name: '谁渴谁收', request: '有趟镖去大漠，收镖人写着“谁渴谁收”。马贼不识字，你念给他们听。', thanks: '三十囊水，一囊没剩。镖单上三十个手印，最小的像颗枣。这趟我倒贴也走。', kill: 'horseThief', count: 12, rewards: [[item.fineForgingStone, 5]] },
  ],
  bounty: [
    { level: 10, name: '贴了三年的榜', request: '这张榜贴了三年，浆糊换过五回。水寇里若有个左撇子，留意一下。', thanks: '不是他。好。我接着贴。', kill: 'riverBandit', count: 12, rewards: [[item.forgingStone, 8]] },
    { level: 30, name: '左撇子', request: '有人说，左撇子上了黑风寨。你去看看。别伤他左手。', thanks: '也不是。榜上这人，你看像谁？……像我？嗯。兄弟嘛。', kill: 'bandit', count: 15, rewards: [[item.freeGold, 40]] },
    { level: 68, name: '娘的药', request: '恶人谷来信，说左撇子在那儿守井。见了他，问一句：娘的药，谁偷的？', thanks: '他偷的，偷给娘喝的。药铺掌柜报的案，我画的像。二十年，我没脸揭这张榜。', kill: 'outlaw', count: 12, rewards: [[item.fineForgingStone, 5]] },
  ],
  woodcutter: [
    { level: 21, name: '偷偷学写字', request: '阿禾笑我不识字！你替我捡几张有“木”字的，我夜里偷偷学。', thanks: '我会写“木”了！就是孤零零一个，看着怪冷清。', gather: 'namePaper', count: 4, rewards: [[item.skillBook, 3]] },
    { level: 38, name: '一片林子', request: '寨子里还剩几个没走的，夜里哭，吓着阿禾。打两下就行，叫他们下山！', thanks: '七个，都住我家了！“木”边上添“木”，就是“林”。阿禾教的。', kill: 'bandit', count: 12, rewards: [[item.insight]] },
    { level: 61, name: '头一封信', request: '阿禾写了头一封信，寄给大漠里没书念的娃。路上马贼多，你送一程成不？', thanks: '回信来了！纸上没墨，是拿钉子戳的洞。阿禾摸了一晚上，说比写的还好认。', kill: 'horseThief', count: 12, rewards: [[item.insight]] },
  ],
  monk: [
    { level: 32, name: '第一百零一个', request: '贫僧抹过一百个名字，想写回一个。拾些纸来，怕是要写坏许多。', thanks: '写了一夜，都是同一个字。施主看看，可像个“娘”？', gather: 'namePaper', count: 5, rewards: [[item.insight]] },
    { level: 59, name: '不肯回信的人', request: '九十九个认了贫僧的错，还有一个在大漠，不肯回信。替我寻她半句话。', thanks: '她回了：“你抹我那天，我正想从头活过。多谢。”贫僧……不知该哭谁。', gather: 'burntLine', count: 4, rewards: [[item.insight]] },
  ],
  waystation: [
    { level: 10, name: '偷马料的', request: '狐狸老偷马料！您替我说说它们？我跑不过，我结实，可我慢！', thanks: '谢谢您！马也谢谢您！它说的，我翻的！', kill: 'fox', count: 8, rewards: [[lineMaterial(1), 10]] },
    { level: 19, name: '车后的人影', request: '货都在车上，就是老有人影晃。您替我看一眼，我不看，我胆小。', thanks: '您看清他们的脸了？……没有就好！我是说，没伤着就好！', kill: 'wordless', count: 8, rewards: [[lineMaterial(1), 10]] },
    { level: 50, name: '没拉过的车', request: '您总骑马，没问过那辆车拉的什么。替我赶开山贼，我打开给您看。', thanks: '一车信纸，抄坏的。每封都先写一遍真话，再改。真话，我都给您留着。', kill: 'bandit', count: 12, rewards: [[lineMaterial(1), 30]] },
  ],
  abbess: [
    { level: 27, name: '啃碑的鹿', request: '鹿夜里来啃碑，专啃旧字。替贫尼赶一赶，莫伤它们。', thanks: '赶不走也罢。它们啃的那一行，刻的是我的俗名。', kill: 'deer', count: 10, rewards: [[item.healing2, 15]] },
    { level: 37, name: '两罐药', request: '雪里青采来，我分两罐。一罐治咳嗽，一罐，你别问。', thanks: '不问的那罐，给一个穿白衣的人。每年一罐，他不知道是谁送的。', gather: 'snowHerb', count: 6, rewards: [[item.healing2, 20]] },
    { level: 56, name: '该叫他什么', request: '海里若捞得着“兄”字，替贫尼留一个。从前叫错了他，想改。', thanks: '我七岁时叫他娘，他没应。昨日托船带话，叫他一声兄长。……他应了。', gather: 'tideWord', count: 4, rewards: [[item.insight]] },
    { level: 70, name: '轮着提的灯', request: '谷里有人托话，说夜里黑。灯备好了，施主送去。有人拦，便多送他一盏。', thanks: '灯没被抢。他们轮着提，一人提一夜，替晚归的照路。施主，这便是经了。', kill: 'outlaw', count: 12, rewards: [[item.insight]] },
  ],
  novice: [
    { level: 32, name: '四十七个雪人', request: '我堆了四十七个雪人，老虎一晚上撞倒一半！你去讲讲道理！', thanks: '剩二十四个。师父说够啦，再多，法号就不够分了！', kill: 'tiger', count: 10, rewards: [[item.healing2, 15]] },
    { level: 47, name: '三层被子', request: '雪要化了。忘掉的都会还回来，我有点怕。你陪我采会儿药？', thanks: '还回来了。是爹娘自己把我放在寺门口的。……没事！他们给我裹了三层被子。', gather: 'snowHerb', count: 5, rewards: [[item.insight]] },
    { level: 63, name: '送给骆驼的雪', request: '大漠没有雪！我攒了一罐送去，半路叫沙狼舔光啦！你帮我说说它们嘛！', thanks: '它们舔完不走，坐成一排，等我再攒一罐！师父说，这就叫化缘。', kill: 'sandWolf', count: 12, rewards: [[item.healing3, 10]] },
  ],
  hunter: [
    { level: 32, name: '空陷阱', request: '虎踩坏了陷阱。去，问它们赔不赔。', thanks: '不修了。二十年，没逮着过一只。我挖浅了。故意的。', kill: 'tiger', count: 10, rewards: [[item.forgingStone, 20]] },
    { level: 42, name: '雪底下的手', request: '山下来了偷崽子的。狼急了，见谁咬谁。去，让它们冷静冷静。', thanks: '那年雪崩，是狼把我刨出来的。我守这山，不是防它们。', kill: 'wolf', count: 15, rewards: [[item.insight]] },
    { level: 69, name: '少半只耳朵', request: '谷口有伙人养着只老狼，铁链拴着。少半只耳朵，我认得。去，把人支开。', thanks: '链子断了，它没跑，走到山口等我。我走前头，它看后头。……老了，都老了。', kill: 'outlaw', count: 12, rewards: [[item.insight]] },
  ],
  stationMaster: [
    { level: 40, name: '二十年的灯', request: '驿站的灯，油快尽了。鹿油最亮，劳你跑一趟。', thanks: '亮了。亮了才看见，满桌的灰。就那封信底下，没有。', kill: 'deer', count: 12, rewards: [[item.freeGold, 40]] },
    { level: 57, name: '第二封信', request: '信送到了，我手里空得慌。替我捞几个字来，我自己写一封。', thanks: '写给我自己的：“明日起，不必来了。”……我明日还来。信总得有人送。', gather: 'tideWord', count: 4, rewards: [[item.insight]] },
    { level: 68, name: '查无此地', request: '恶人谷的信退回来一筐，写着“查无此地”。亡命徒堵着谷口，你开个道。', thanks: '全送到了。有个人没拆信，先问我，他家的门还朝东吗。……我替他写信去问。', kill: 'outlaw', count: 12, rewards: [[item.insight]] },
  ],
  arenaMaster: [
    { level: 37, name: '木牌背面', request: '胜负都记在木牌上，赢的人自己揉掉了。你打几场，我重新记。', thanks: '你赢的，我记在了背面。正面留着，等他们回来写自己的。', kill: 'duellist', count: 12, rewards: [[item.attackElixir, 2]] },
    { level: 43, name: '最末一排', request: '贵宾席第一把椅子，家父从不许人坐。守卫当了真，你去劝劝。', thanks: '椅子是留给那个没脸的人的。他场场都来，场场站在最末一排。', kill: 'guard', count: 12, rewards: [[item.defenceElixir, 2]] },
    { level: 58, name: '改台名', request: '台要改名。名帖拾回来，让写名帖的人自己投。', thanks: '投出来是我的名字。我划掉，写了家父的：沈不言。他替人搭了一辈子台，没上去过。', gather: 'nameCard', count: 6, rewards: [[item.insight]] },
  ],
  wineSeller: [
    { level: 44, name: '三百碗', request: '有个戴面具的赊了三百碗，走路外八字。去，替姐姐讨账！', thanks: '就讨回来把扇子？扇面上画的是……我。这混账，账免了。', kill: 'duellist', count: 12, rewards: [[item.attackElixir, 3]] },
    { level: 52, name: '一滴不沾', request: '姐姐要写块新招牌，差几个字。台下的旧名帖，拾些来。', thanks: '招牌写好了：“卖酒，不劝酒。”那年我喝醉了，忘了去接妹子。她在雪里等了一夜。', gather: 'nameCard', count: 5, rewards: [[item.insight]] },
    { level: 66, name: '葫芦里的沙', request: '有个客人喝了姐姐九坛，不醉，说心里渴。沙狐叼了他的葫芦，你追追。', thanks: '葫芦里装的是沙，他家门口那一把。姐姐给他倒了碗水，一口就醉了。', kill: 'sandFox', count: 12, rewards: [[item.insight]] },
  ],
  ninth: [
    { level: 40, name: '照着练', request: '“九”字的钩，总写歪。拾几张名帖来，我照着练。', thanks: '他们的名字都比我长。我只有两笔，好记，也好丢。', gather: 'nameCard', count: 4, rewards: [[item.skillBook, 5]] },
    { level: 46, name: '认得的步子', request: '台下有几个剑客，步子我认得。把面具打下来，人，别打坏。', thanks: '是老三和老五。我问他们叫什么。他们问我，能不能也叫阿九。', kill: 'duellist', count: 12, rewards: [[item.insight]] },
    { level: 55, name: '一碗长寿面', request: '醉春说，过生辰要吃面。我没有生辰。你随便打一仗，打完那天，就算。', thanks: '就是今天！从前我也记日子，哪天，杀了谁。往后每年今天，我煮面。', kill: 'guard', count: 12, rewards: [[item.insight]] },
    { level: 64, name: '第二个字', request: '我想学第二个字。大漠里烧剩的纸，替我挑一个笔画少的。', thanks: '我挑了“人”。两笔，跟“九”一样多。醉春说，这个字，我早就会了。', gather: 'burntLine', count: 4, rewards: [[item.insight]] },
  ],
  harbourHost: [
    { level: 51, name: '凿船的手艺', request: '海寇凿了我三条船。凿就凿，还凿不利索，漏得慢，吓死个人！', thanks: '船补好了，他们补的。你瞧，手艺用对了地方，人也就对了。', kill: 'pirate', count: 12, rewards: [[item.healing3, 10]] },
    { level: 56, name: '门口的“归”字', request: '潮里若有个“归”字，替我留着，挂门口，讨个口彩。', thanks: '望海楼本不是客栈。男人出海那年，我怕他半夜回来没饭吃，就一直没熄火。', gather: 'tideWord', count: 5, rewards: [[item.insight]] },
    { level: 63, name: '不点菜的客人', request: '望海楼夜里不锁门，镇海兽就上来坐着，占三张桌，不点菜！替我请出去！', thanks: '走了，桌上留下三颗珠子。我就上过一回热汤。……明儿还留门。', kill: 'tideBeast', count: 12, rewards: [[item.insight]] },
  ],
  helmsman: [
    { level: 48, name: '刮掉的船名', request: '贩墨的拿我的船名写他船上！打！打完把漆给我刮喽！', thanks: '刮出来，底下还有一层名字。是我爹那条船。三十年前就沉了！', kill: 'smuggler', count: 12, rewards: [[item.healing3, 10]] },
    { level: 54, name: '沉船', request: '镇海兽占着那片礁。赶开些，我下去瞧瞧我爹。', thanks: '舱里满满当当，全是坛子。……我爹贩的，也是墨。', kill: 'tideBeast', count: 12, rewards: [[item.fineForgingStone, 5]] },
    { level: 58, name: '头一坛', request: '爹那船墨，我想倒回海里。潮大，漂散的字，替我拢一拢。', thanks: '倒了！头一个爬上岸的，是我自己的小名。爹卖的头一坛，是我六岁那年。', gather: 'tideWord', count: 5, rewards: [[item.insight]] },
  ],
  faceless: [
    { level: 52, name: '借光', request: '夜里有船问我借光。我没有光，借他们几个字吧。劳你捞些。', thanks: '他们照着一个“近”字，靠了岸。原来字也能亮。', gather: 'tideWord', count: 4, rewards: [[item.insight]] },
    { level: 56, name: '敲门的人', request: '有人夜夜敲塔门，敲三下就跑。海寇多，我怕是个孩子。', thanks: '是个孩子，想看没有脸是什么样。我请他替我画一张。他画了个笑的。', kill: 'pirate', count: 12, rewards: [[item.insight]] },
    { level: 62, name: '罐底的字', request: '每年有人送我一罐药，不留名。今年的，叫镇海兽吞了。我有些……舍不得。', thanks: '罐底刻着个“静”字。我戴了她娘的脸三十年。她怕我疼，也送了三十年药。', kill: 'tideBeast', count: 12, rewards: [[item.insight]] },
  ],
  desertHost: [
    { level: 61, name: '偷水的', request: '马贼偷我的水！金子随他们拿，水，一滴也不行！', thanks: '偷水的，最大的才十二。我多打了口井，井盖不上锁。', kill: 'horseThief', count: 12, rewards: [[item.healing3, 15]] },
    { level: 65, name: '别去救', request: '北边又有火光。你引开沙狐，我去“不救”一趟。', thanks: '官差烧一车，我偷半车。头一天那句“别去救”，是说给隔壁桌听的。', kill: 'sandFox', count: 12, rewards: [[item.insight]] },
  ],
  caravaneer: [
    { level: 57, name: '打喷嚏的骆驼', request: '骆驼闻了书灰，喷嚏打得狼都听见了！替我挡一挡！', thanks: '挡住啦！骆驼给您行礼呢！它平时只给我跪！', kill: 'sandWolf', count: 12, rewards: [[item.healing3, 10]] },
    { level: 62, name: '背错的一句', request: '我背的那卷，第三句老不对！替我捡点碎的，对一对！', thanks: '是我背错了！可错的那句更好听！先生说，就让它错着！', gather: 'burntLine', count: 4, rewards: [[item.skillBook, 10]] },
    { level: 66, name: '最沉的一驼', request: '有一驼货，四十年没卸过。马贼盯上了，护我一程！', thanks: '里头是空的！爹说，人得驮着点什么，才肯往前走。别告诉骆驼！', kill: 'horseThief', count: 14, rewards: [[item.insight]] },
  ],
  judge: [
    { level: 71, name: '自己添的名字', request: '有人往榜上添了自己的名字，求我抓他。去，先试试他毒不毒。', thanks: '不毒。他只想有人把他的名字写一回。我写了，正楷。', kill: 'poisoner', count: 12, rewards: [[item.fineForgingStone, 5]] },
    { level: 75, name: '榜首的底稿', request: '恶人榜头一名，二十年没人揭。底稿在刽子手那儿，去要来。', thanks: '底稿上是我的名字，我自己写的。等一个干净的人来揭。你怎么才来？', kill: 'hangman', count: 12, rewards: [[item.insight]] },
  ],
  croupier: [
    { level: 69, name: '左袖', request: '有人在我桌上出千。我不气，我佩服。追回来，我想学。', thanks: '他使左袖。我当年也使左袖，输掉了这张脸。', kill: 'outlaw', count: 12, rewards: [[item.freeGold, 60]] },
    { level: 72, name: '没锁的匣子', request: '输光的名字，都收在我匣里。有人想偷，我睡不踏实。', thanks: '匣子从没锁过。谁回来要，我就说，他上回赢了。', kill: 'poisoner', count: 12, rewards: [[item.insight]] },
    { level: 76, name: '故意输的', request: '今夜收摊。还剩一个名字没人领，路上不太平，陪我走一趟。', thanks: '是我自己的。当年押给自己，故意输的。……不告诉你。刚领回来，还热着。', kill: 'hangman', count: 14, rewards: [[item.insight]] },
  ],
  swordsmith: [
    { level: 82, name: '哑剑', request: '三百口剑，有一口从不出声。去问问别的剑魂，它怕什么。', thanks: '它怕我。打它那天，我骂了它一夜。', kill: 'swordGhost', count: 12, rewards: [[item.divineOre, 5]] },
    { level: 85, name: '第三百零一口', request: '铜人踩碎了我的砧板。不是铁砧，是切菜的。赶开，我要打样东西。', thanks: '打了把菜刀。师弟说得对。我那三百口剑，没一口切过一顿饭。', kill: 'bronzeMan', count: 12, rewards: [[item.fineForgingStone, 20]] },
  ],
  captain: [
    { level: 92, name: '多出一个', request: '禁军点名，多出一个。影子混进来了，替我点点。', thanks: '点清了。多出来那个说，想吃碗热饭。吃完再走，不急。', kill: 'shadowGuard', count: 12, rewards: [[item.insight]] },
    { level: 96, name: '城门口卖饼的', request: '铁甲卫堵了我家那条巷子。我走不开，你去。屉里的饼，顺手捎上。', thanks: '娘不知道我是统领，当我在城门口卖饼。她怎么说？……咸了。好。', kill: 'ironGuard', count: 14, rewards: [[item.insight]] },
  ],
  herald: [
    { level: 88, name: '圣上刚睡', request: '禁卫巡夜，脚步比咱家嗓门还大。劝他们轻些，圣上刚睡下。', thanks: '睡着了。睡着的样子，跟咱家抱大的那个孩子，一模一样。', kill: 'palaceGuard', count: 12, rewards: [[item.healing3, 20]] },
    { level: 93, name: '咬过的笔', request: '圣上小时候使的笔，让影卫收着呢。咱家想摸一摸。', thanks: '笔杆上全是牙印。那时他画的，是满街的人在吃饭。', kill: 'shadowGuard', count: 12, rewards: [[item.insight]] },
    { level: 98, name: '空的圣旨', request: '还有一道旨没宣。劳你开条道，咱家走得慢。', thanks: '旨是空的。先帝说，宣不出口的那天，就念自己想说的。咱家念了：“都回家吧。”', kill: 'ironGuard', count: 14, rewards: [[item.insight]] },
  ],
};

/** The quest id of an NPC's side quest. `order` counts from 1. */
export const sideQuestId = (npc: NpcName, order: number): number => 100_000 + 10 * npcByName(npc).id + order;

export const allNpcQuests = (Object.keys(npcQuests) as NpcName[]).flatMap((npc) =>
  npcQuests[npc]!.map((quest, i) => ({
    ...quest,
    by: npc,
    id: sideQuestId(npc, i + 1),
    after: i ? sideQuestId(npc, i) : 0,
  })),
);
