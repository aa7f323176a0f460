import { Q_role_random_name } from '../../src/game/data/bean/screens.ts';
import { rows } from './rows.ts';

/** A random name is a surname and two parts of a given name. Every combination can be said aloud. */
const surnames =
  '沈 陆 白 柳 苏 顾 叶 萧 楚 谢 林 江 云 秦 温 洛 裴 莫 燕 花 薛 宋 程 韩 霍 段 卫 唐 岳 连 傅 宁 南宫 慕容 上官 司徒 独孤 欧阳 令狐 端木 西门 百里';
const firstGivenParts =
  '听 问 临 望 忘 照 惊 折 踏 寻 枕 倚 观 抱 拂 揽 清 长 青 若 如 知 晚 初 千 落 疏 寒 孤 远 墨 朝 暮 飞 流 秋 冬 春 晓 夜';
const secondGivenParts =
  '雨 风 雪 月 舟 竹 松 梅 鹤 剑 琴 书 画 笙 歌 尘 霜 川 山 河 溪 澜 云 烟 星 灯 影 弦 归 眠 舒 宁 辞 渊 野 桥 秋 棠 荷 萤';

const namePartRows = (kind: number, texts: string) => texts.split(' ').map((text) => ({ q_type: kind, q_value: text }));

export const names = rows(
  Q_role_random_name,
  [...namePartRows(1, surnames), ...namePartRows(2, firstGivenParts), ...namePartRows(3, secondGivenParts)].map(
    (piece, i) => ({
      q_id: i + 1,
      ...piece,
    }),
  ),
);
