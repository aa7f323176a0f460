/*
 * Tests fight states and buff lists, wraps buff records in BuffVo objects and makes buff icons. An
 * icon is returned at once as an empty box of its final size; the picture is added when its image
 * has loaded.
 */
import { LoadMgr, LoadPriority_Common } from '#engine/loader/loadMgr';
import { MUIBackgroundImage } from '#engine/ui/base/backgroundImage';
import type { SceneFightObject } from '#game/base/scene/obj/sceneFightObject';
import { BuffVo } from '#game/data/buffVo';
import { Sprite } from '#platform/sprite';
import { SpriteFrame } from '#platform/spriteFrame';
import type { Texture } from '#platform/texture';
import type { BuffInfo } from './buffMessages';

/** Bits of a fight state: what its owner can't do, or what protects it, while a buff lasts. */
export const BuffStateEnum = {
  JINZHI_MOVE: 0x1,
  JINZHISHENGMINGHUOFU: 0x2,
  JINZHILINGLIHUIFU: 0x4,
  JINZHITILIHUIFU: 0x8,
  SHUIMIAN: 0x10,
  JINZHI_ATTACK: 0x20,
  WUDI: 0x40,
  JINZHIQICHENG: 0x80,
  HUNLUAN: 0x100,
  JINZHISHANBI: 0x200,
  LUOMA: 0x400,
  DIAAMOR: 0x800,
  FANSHANG: 0x1000,
  PKBAOHU: 0x2000,
  XIXUE: 0x4000,
  DUOCIGONGJI: 0x8000,
  SACRIFICE: 0x10000,
  BEHEADED: 0x20000,
  JINZHI_JUMP: 0x40000,
  RESTORE_TIME: 0x80000,
  NIGHTBAOHU: 0x100000,
  CHAOFENG: 0x200000,
  CONQUEST: 0x400000,
  CHUIFEI: 0x800000,
  FORCEPK: 0x1000000,
} as const;

/** Values of `q_action_type`: two shields that take a fixed damage from every hit. */
export const BuffType = { BUFF_SHIELD_1: 907, BUFF_SHIELD_2: 910 } as const;

const iconSizes = [20, 24, 36] as const;

export const BuffUtil = {
  // One shared bit is enough, also when `type` joins several: state 0x21 with type 0x20 leaves
  // 0x20, so the result is true.
  IsBuffExist: (buffState: number, type: number): boolean => (buffState & type) !== 0,

  // Compares model ids, not the ids of single buffs. A target without a buff list gives false.
  CheckHaveBuff: (target: Partial<Pick<SceneFightObject, 'buffs'>>, ids: readonly number[]): boolean =>
    target.buffs?.some((buff) => ids.includes(buff.ModelId())) ?? false,

  BuffInfoToVo: (infos: readonly BuffInfo[] | null | undefined): BuffVo[] =>
    (infos ?? []).map((info) => new BuffVo(info)),

  GetBuffIco(mid: number, sizeType = 0): MUIBackgroundImage {
    // An index outside the table falls back to the smallest size: 1 gives 24, 3 gives 20. The size
    // also picks the image file, so each one needs its own picture.
    const size = iconSizes[sizeType] ?? iconSizes[0];
    const icon = new MUIBackgroundImage();
    icon.setContentSize(size, size);
    // The icons are single files, in no atlas.
    LoadMgr.LoadImage(`res/ui/icon/buff/${mid}/${size}.png`, icon, LoadPriority_Common, {
      complete(texture: Texture) {
        // The icon can be destroyed while its image is still loading, and then it must not get a
        // child.
        if (icon.destroyed) return;
        const picture = new Sprite(new SpriteFrame(texture));
        picture.setPosition(size / 2, size / 2);
        icon.addChild(picture);
      },
    });
    return icon;
  },
};
