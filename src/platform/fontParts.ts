/**
 * The parts in which the font is loaded, each with its letters. A letter stays in its part for good, even if the game's
 * texts change: moving it would change two files, which all players would load again.
 */

/** Code points from the first to the last. */
export type LetterRange = readonly [first: number, last: number];

/** Letters that are shown until a role is created. */
const loginLetters = `
●
一上下不与且个中为了于享人以件任伤何保信候健入关内再出击切列创删到制加务动区十千卖参发取受可台叶号合名后向吗吟含听启和
啸器回图在地声处复外多夜失如妨始字存安官宜客家容密小尝屏已巷帐帧幕平年序库度康建开式当录徐心态恢息您意戏我或户手打找护
抵拒择持挂换据排接推效数文断新方无时明春是更有服朝未本机杀李杏杖杯板林查桃检楼止正此步江沉没法注活测深添清游湖源火灯点
烟爆版状玩理生留登的盗知码确禁程稍空穿站端竹符等级线组络绝继续维缓网署耐胜能脑自致良色芒花荐莫获蓑行表衫要角证试误请读
谨败账资踏身轻载输达过返还这进连迷退适选酒里重量钥错长闭间防限除雨需青非面鞋音页风马验骗齐龙
`;

/** The letters of all other texts, at the time when the font was divided. */
const textLetters = `
→−≥▲▼★
丁七万丈三丑专世丘业丛东丝丞丢两丧丫丰串临丸丹主举乃久么义之乌乍乎乐乔乘九也习乡书买乱乾予争事二亏云互五井些亡亢交亥产
亩京亭亮亲亿什仁仅仇今介仍从仓他仗付仙代令仪们仰价份伍伏伐休众优伙会伞传伥伯伴伸似但位低住体余佛作你佩佳使例侍供依侠侯
侵便俗俩修俱俸俺倍倒倚借债值倾假偏做停偶偷偿傅傍傩催傻像僧僵儿允元兄充先光克免兑兔党全八公六共兴兵其具典养兼兽册冒写军
农冠冢冤冬冰冲决冶冷冻净准凉凌减凑凝几凡凤凫凭凯凰凳凶函凿刀刁刃分刑划刘则刚初判刨利别刮刷券刺刻刽剃削前剑剖剥剧剩剪副
劈力劝办功助劫励劲劳势勇勋勤勺勾勿匀包化北匙匠匣匪匹医匾升午半华单南卜占卡卢卤卦卧卫卯印危即却卷卸厅历厉压厘厚原厨厩厮
去叁又叉及友双反叔变叛叟叠口古句另叩只叫召叮史右司叹叼吃各吉吊同吐吓君吞否吧吩吭吴吵吸吹吼吾呀告呐呗员呛呜呢周味呸呼命
咎咐咦咬咱咳咴咸咽品哄哇哈响哎哑哟員哥哦哨哪哭哼唉唐唢唤售唯唱唿啃商啊啥啦啪啰啼喂善喊喏喘喜喝喷喽嗑嗒嗓嗔嗝嗯嗷嗽嘎嘘
嘛嘴嘶噌噜噤噼嚎嚏嚷嚼囊囍囚四因团园困围国圆圈土圣场址均坊坎坏坐坑块坚坛坝坟坠坡坤型垒垫垭埋城域基堂堆堵塌塔塞填墀境墓
墙增墨壁士壳壶壹备夕够大天太夫夭头夸夹夺奇奉奋契奔奖套奥女奶她好妆妇妖妙妹妻姐姑姓委姜姬姻威娃娇娘娶婆婉婶婿媳嫁嫂嫌嫩
子孔孙孝孟季孤学孩宁它宇守宋完宗宙定宝实宠宣室宫害宽宾宿寄寅寇富寒寨寸对寺寻寿封将尊少尔尖尘尚尤尬就尴尸尺尼尽尾尿局屁
层居屈屉屋屑展属屠履山岁岂岔岗岛岭岳岸峰崔崖崛崩崭崽嵌巅川巡巢工左巧巨差己巳巴巽巾币市布帆师帖帚帜帝带席帮帷常帽干并幸
幻幼广庄庆床庐应底店庙府废座庭延廷异弃弄弊弓引弟张弥弦弯弹强归形彩彪影彻彼往径待很律徒得御微德必忆忍志忘忙忠忧快念忽怀
怎怒怕思急性怨怪怯总恙恨恩恭恶悄悔悟悬情惊惜惠惦惯想惹愁愣愤愿慌慕慢憋懂懒戊戌戍成戒战戚截戳戴房所扁扇才扎扑扒扔托扛扣
执扫扬扭扮扯扰扶批承技抄把抓投抖抗折抚抛抡抢报披抬抱抹押抽拂担拆拇拉拍拎拐拓拔拖招拜拢拥拦拧拨拱拳拴拼拾拿指按挑挖挠挡
挣挤挥挨挪振挺捂捅捆捉捎捏捕捞损捡捣捧掀授掉掌掏掐掘掠探掰掳掷掸掺揉揍描提插揖握揣揪揭援揽搁搅搏搓搜搬搭摆摇摊摔摘摧摸
撇撑撒撕撞撤撬播撮撵擂操擦攒攥支收改攻放故敌救教敞敢散敬敲整敷斗料斤斧斩斯施旁旋旗既日旦旧旨早旱旺昂昃昏易星映昨显晃晋
晌晒晓晕晚晨普景晴晶智晾暂暑暖暗暮暴曰曲曹曾替最月朋朕望期木末术朱朵朽权杆材村杜束条来松极枕枚果枝枣枯架枷柄某染柜柱柳
柴栀标栈栋栏树栓株样核根格栽桂桅案桌档桥桦桩桶梁梅梗梢梦梨梯棉棋棍棚棠棵棺椅楂楚楠楷概榜槐槛槽模横樵橇檀檐欠次欢欧欲欺
款歇歉歌武歪歹死殊残殡段殿毁母每毒比毕毛毫毽氐民气水永汁求汉汐汗池汤汨汩沈沙沟河油治沾沿泉泊泡波泥泪泳泼洒洗洛洞洪派流
浅浆浇浏浑浓浪浮海涂消涛涟润涨涮涯淌淘淡淬淮混淹渊渐渔渗渠渡温港渴湛湾湿溃溅溜溪滑滚滞满滩滴漂漆漏演漠漪漫潜潭潮澄澜澡
激瀑灌灭灰灵灶灼炉炊炎炖炫炭炮炷炸炼烂烈烊烛烤烦烧烫烬热焊焐焚焦焰然煌煎煞照煮熄熔熟熬燃燎燕營爪爬爱父爷爹片牌牙牛牢牧
物牲牵特犀犊犯犹狂狐狗狠狩独狱狸狼猊猎猛猜猪猫献玄率玉王环现玺珊珍珠班琅琢琳琴瑞瑶璃璇璧瓜瓤瓦瓶甘甚甜用甩田由甲申电男
画畅界畏畜略番疏疑疙疤疫疮疯疲疼病痒痕痛痣痹瘦瘩瘫瘸瘾白百皆皇皮皱盆盈益盏盐盒盔盖盘盛盟目盯直相盹盼省眉看真眠眨眼着睛
睡瞌瞎瞒瞧瞪瞳瞻矩短矮石矿砂砍砒研砖砚砧破砸础硬碌碎碑碗碟碧碰磕磨礁示礼祇祈祖祗祝神票祭禀禄禅福离禾秀私秃秋种秒秘秤秦
秧积称移稀税稳稼稿穗穴究穷突窃窄窖窗窝窟窥窿立竞竟章童竭笋笑笔笙笛笠笤笨第笺笼筋筐答筷签箕算管箭箱篓篙篮簿籍米类籽粉粒
粘粥粮精糊糕糖糙系素索紧紫累絮統繁红约纪纯纱纲纳纷纸纹练细织终经绑结绕给统绢绣绳绵绷绸综绽绿缆缉缕编缘缝缠缤缩缰缴缸缺
罄罐罗罚罢罩罪置羊美羞羡群羽翅翎翠翻翼老考者而耍耗耳耽耿聊聋职联聘聚肆肉肘肚肝肠股肥肩肯肺肿胄胆背胖胡胳胸脆脉脊脏脖脚
脱脸脾腊腌腐腔腕腥腮腰腾腿膀膊膏膛膝膳臭至舅舌舍舒舔舞舟舱舵船艮艺节芋芝芦芷芽苍苏苑苗若苦英茅茉茧茶草荒荡荣药荷荼莉莲
菀菜菩萄萝萤营萧萨落葛葡葫葬葱蒙蒜蓝蔡蔽薄薅薛薯藏蘸虎虚虫虽蚀蚁蚂蚌蚝蚨蛀蛇蛋蛏蛤蜃蜊蜕蜜蝎蝶融螺蟆蟾血衅衔街衙衣补袋
袍袖被袭袱裁裂装裙裤裳裴裹褂褥褪西覆见观规览觉解言誉誓计订认讨让训议讯记讲讶许讹论设访诀识诉词诏诗诛话该详语说诸诺课谁
调谈谋谎谜谢谱谷豁豆象豪豹贝负贡财贤货质贩贪贫购贯贰贱贴贵费贺贼贾赃赊赋赌赎赏赐赔赖赚赛赠赢赤赦走赴赵赶起趁超越趟趣足
趴跃跑距跟跨跪路跳跷跺踢踩踪踮踹蹄蹊蹦蹬蹭蹲躲躺车转轮软轰轴轿辆辈辉辍辔辙辞辣辨辰辱边迂迈迎运近远迟迫迹追送逃逍透逐递
途通逛逞速造逢逮逼遇運遍道遗遥遮避邀那邪邮郎郝部郭都酉酌配酬酱酷酸酿醉醋醒采释野金鉴錾针钉钓钟钢钧钩钱钳钻铁铃铛铜铡铰
银铸铺链销锁锄锅锈锉锋锐锚锣锤锦锭键锯锹锻镇镐镖镜镫镯镶门闩闪问闯闲闷闹闺闻阁阅阎阑队阱阳阴阵阶阿陀附陆陈陌降院陨险陪
陶陷隆隍随隐隔难雀雄雅集雇雪零雷雾霄震霍霜霞露霸静靠靴鞍鞘韧韩顶顺须顽顾顿预领颈频颗题颜额飘飞食饭饮饯饰饱饼饿馆馈馋馕
首香馨驮驯驱驴驻驼驾驿骂骄骆骑骨骰高鬃鬼魁魂魄魔鱼鲛鲜鲤鲸鳌鳞鸟鸡鸢鸣鸥鸭鸽鸾鸿鹅鹤鹭鹿麒麟麦麻黄黑黛鼎鼓鼻鼾齿龟
`;

/**
 * The letters of texts that are newer than the division of the font. A small part of their own repeats them, which is
 * loaded with those above: otherwise they would be missing for a moment where they are first drawn.
 */
const newLetters = '际斑耕斋嘻';

/** Latin letters, digits and punctuation. They come with the first part, since not all fonts have them equally wide. */
const signs: readonly LetterRange[] = [
  [0x20, 0xff],
  [0x2010, 0x203f],
  [0x3000, 0x301f],
  [0xfe0f, 0xfe0f],
  [0xff01, 0xff5e],
];

/** Number of letters of the standard GB 2312 that share a part, without those that the game's texts have. */
const standardPartSize = 376;

/** Everything else, a part each. */
const blocks: readonly LetterRange[] = [
  [0x100, 0x1fff],
  [0x2000, 0x25ff],
  [0x2600, 0x2fff],
  [0x3000, 0x33ff],
  [0x3400, 0x4dff],
  // Rare and traditional Chinese letters.
  ...Array.from({ length: 41 }, (_, i) => [0x4e00 + i * 0x200, 0x4fff + i * 0x200] as const),
  // Korean letters.
  [0xa000, 0xb3ff],
  [0xb400, 0xbfff],
  [0xc000, 0xc7ff],
  [0xc800, 0xdfff],
  [0xe000, 0xffff],
  // Mathematical signs, emoji, and the rarest Chinese letters.
  [0x1d000, 0x1efff],
  [0x1f000, 0x1ffff],
  [0x20000, 0x25fff],
  [0x26000, 0x2afff],
  [0x2b000, 0x2efff],
  [0x2f000, 0x32fff],
];

/** Returns the Chinese letters of GB 2312 in its order, in which the 3,755 most common ones come first. */
function standardLetters(): string[] {
  const bytes: number[] = [];
  for (let row = 0xb0; row <= 0xf7; row++) for (let cell = 0xa1; cell <= 0xfe; cell++) bytes.push(row, cell);
  return new TextDecoder('gbk').decode(new Uint8Array(bytes)).match(/[\u4e00-\u9fff]/g)!;
}

export const codesIn = ([first, last]: LetterRange) => Array.from({ length: last - first + 1 }, (_, i) => first + i);
const codesOf = (letters: Iterable<string>) => Array.from(letters, (letter) => letter.codePointAt(0)!);

/**
 * Returns the code points of each part. The login screen's letters come first, then those of the game's texts. The last
 * part repeats letters of others.
 */
export function fontParts(): LetterRange[][] {
  const standard = codesOf(standardLetters());
  const lists = [
    [...signs.flatMap(codesIn), ...codesOf(loginLetters.replaceAll('\n', ''))],
    codesOf(textLetters.replaceAll('\n', '')),
  ];
  for (let i = 0; i < standard.length; i += standardPartSize) lists.push(standard.slice(i, i + standardPartSize));
  const listed = new Set<number>();
  const parts = lists.map((codes) => {
    const own = codes.filter((code) => !listed.has(code));
    for (const code of own) listed.add(code);
    return own.map((code): LetterRange => [code, code]);
  });
  const sorted = [...listed, Number.POSITIVE_INFINITY].sort((a, b) => a - b);
  let next = 0;
  for (const [first, last] of blocks) {
    while (sorted[next] < first) next++;
    const gaps: LetterRange[] = [];
    let start = first;
    for (; sorted[next] <= last; next++) {
      if (sorted[next] > start) gaps.push([start, sorted[next] - 1]);
      start = sorted[next] + 1;
    }
    if (start <= last) gaps.push([start, last]);
    parts.push(gaps);
  }
  parts.push(codesOf(newLetters).map((code) => [code, code]));
  return parts;
}

export const fontPartPath = (part: number): string => `res/font/${part}.woff`;
