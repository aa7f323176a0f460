import { type Long, LongUtil } from '#engine/net/long';
import { ToolBase } from '#engine/tool/toolBase';
import { Q_illusion } from '#game/data/bean/appearance';
import { Q_disguise } from '#game/data/bean/disguise';
import { Q_resline } from '#game/data/bean/growthLines';
import { Q_monster } from '#game/data/bean/monsters';
import { Q_npc } from '#game/data/bean/npcs';
import { EnumResline } from '#game/data/enumResline';
import { GlobalParse, GlobalTextOf } from '#game/data/globalParse';
import { HuanhuaType } from '#game/data/huanhuaType';
import { HasLightFans } from '#game/data/lineNames';
import { SceneObjectInfoType } from '#game/data/sceneObjectType';
import { Mgr } from '#game/main/mgr';
import { DropGoodsInfo, EffectInfo, MonsterInfo, NpcInfo, PetInfo, PlayerInfo } from '#game/module/map/mapRecords';

const { WING, RAZEZ, PLAYER, HORSE, GUANGWU, SHUTONG, BAOQI, DRAGON, WUXUE, SCABBARD, STEP, ZHAOSHI, JIANLING } =
  EnumResline;
const { TYPE_CLOAK, TYPE_PET } = HuanhuaType;

const partsFolder = 'res/animation/parts/';
const previewsFolder = 'res/animation/effect/ui/roleshow/';
const previewPartsFolder = `${previewsFolder}part/`;

/** Where each kind of art lies; those that end with a slash are followed by the number. */
const artFolders = {
  PlayerPathRoot: 'res/animation/player',
  MonsterPathRoot: 'res/animation/monster',
  NpcPathRoot: 'res/animation/npc',
  PetPathRoot: `${partsFolder}attendant`,
  PlayerGuangWuPathRoot: `${partsFolder}flashweapon/`,
  UIPlayerPath: `${previewsFolder}player/`,
  UIHorsePath: `${previewPartsFolder}mounts/`,
  UIShuTongPath: `${previewPartsFolder}attendant/`,
  UIBaoQiPath: `${previewPartsFolder}attendanthorse/`,
  UIGuangWuPath: `${previewPartsFolder}flashweapon/`,
  UIGuangWuSinglePath: `${previewPartsFolder}flashweapon-ui/`,
  UIWuXuePath: `${previewPartsFolder}wuxue/`,
  UIWingPath: `${previewPartsFolder}wing/`,
  UIDragonPath: `${previewPartsFolder}dragon/`,
  UIJianFaPath: `${previewPartsFolder}jianfa/`,
  UIJianQiaoPath: `${previewPartsFolder}jianqiao/`,
  UIJiaoYinPath: `${partsFolder}zuji/`,
  UITaiChiPath: `${previewPartsFolder}taichi/`,
  UIPifengPath: `${previewPartsFolder}pifeng/`,
  UIChongwuPath: `${previewPartsFolder}chongwu/`,
  UIJianLingPath: `${previewPartsFolder}jingling/`,
};
const PadToTwoDigits = (id: number | string) => String(id).padStart(2, '0');

type ArtId = number | string;

/** The fields of a figure that decide its looks. */
interface FigureLook {
  nJobId: number;
  nBodyResId?: ArtId;
  nDisguiseId?: number;
  nFashionId?: number;
  nBodyModelId?: number;
  nWepFashionId?: number;
  nWeaponModelId?: number;
}

type LineRanks = Partial<
  Record<'nHorseModelId' | 'nDragonModelId' | 'nWeaponModelId' | 'nShutongModelId' | 'nJianLingModelId', number>
>;

/** The field of a figure that holds its rank in each growth line. */
const rankFieldByLine: Record<number, keyof LineRanks> = {
  [HORSE]: 'nHorseModelId',
  [DRAGON]: 'nDragonModelId',
  [GUANGWU]: 'nWeaponModelId',
  [SHUTONG]: 'nShutongModelId',
  [BAOQI]: 'nHorseModelId',
  [JIANLING]: 'nJianLingModelId',
};

/** Folders of previews that are named by the art's number. */
const previewFolders: Record<number, string> = {
  [PLAYER]: artFolders.UIPlayerPath,
  [WING]: artFolders.UIWingPath,
  [TYPE_CLOAK]: artFolders.UIPifengPath,
  [TYPE_PET]: artFolders.UIChongwuPath,
};
/** Added to the art's number for light fans. */
const fanArtOffset = 200;
/** Folders of previews whose number is in the growth line's row. */
const linePreviewFolders: Record<number, string> = {
  [HORSE]: artFolders.UIHorsePath,
  [GUANGWU]: artFolders.UIGuangWuSinglePath,
  [SHUTONG]: artFolders.UIShuTongPath,
  [BAOQI]: artFolders.UIBaoQiPath,
  [WUXUE]: artFolders.UIWuXuePath,
  [DRAGON]: artFolders.UIDragonPath,
  [SCABBARD]: artFolders.UIJianQiaoPath,
  [STEP]: artFolders.UIJiaoYinPath,
  [ZHAOSHI]: artFolders.UIJianFaPath,
  [JIANLING]: artFolders.UIJianLingPath,
};

const RepeatForDirections = (order: number) => Array<number>(8).fill(order);

const recordClassByInfoType: Record<number, new () => object> = {
  [SceneObjectInfoType.PLAYER]: PlayerInfo,
  [SceneObjectInfoType.MONSTER]: MonsterInfo,
  [SceneObjectInfoType.NPC]: NpcInfo,
  [SceneObjectInfoType.PET]: PetInfo,
  [SceneObjectInfoType.ITEM]: DropGoodsInfo,
  [SceneObjectInfoType.EFFECT]: EffectInfo,
};
const idFields = ['personId', 'sid', 'monsterId', 'npcId', 'petId', 'dropGoodsId', 'magicid', 'effectId'];
const simulatedRecord = { x: 90 * 50 + 25, y: 40 * 50 + 25, speed: 210, level: 1, hp: 100, maxHp: 100 };

/** Which art draws a figure, its parts and its previews. */
export const SceneObjUtil = {
  ...artFolders,

  /** Sex of each body art, for parts that differ by sex. For other bodies the job decides. */
  MODEL_SEX_HASH: new Map<number, number>(),

  // Before or behind the body, by direction
  BIND_ACTION_LAYER_HORSE_TOP: RepeatForDirections(2),
  BIND_ACTION_LAYER_HORSE_BOTTOM: RepeatForDirections(-2),
  BIND_ACTION_LAYER_WING: [1, 1, 1, -1, -1, -1, 1, 1],
  BIND_ACTION_LAYER_GUANGWU: [1, 1, 1, 1, -1, 1, 1, 1],
  BIND_ACTION_LAYER_CLOAK: [1, 1, 1, -1, -1, -1, 1, 1],

  // What a part plays while the body plays its action; nothing for others
  horseActionMapping: { ridewalk: 'walk', ridestand: 'stand', rideattack: 'attack' },
  guangyiActionMapping: { stand: 'stand2', ridestand: 'stand2', walk: 'stand2', ridewalk: 'stand2' },
  cloakActionMapping: {
    stand: 'stand',
    walk: 'walk',
    attack: 'attack',
    ridewalk: 'walk',
    ridestand: 'stand',
    rideattack: 'attack',
  },

  // Bodies

  GetSceneBodyId({ nDisguiseId, nFashionId = 0, nBodyModelId = 0, nJobId }: FigureLook): ArtId {
    if (nDisguiseId) return Q_disguise.Get(nDisguiseId)?.q_show ?? nJobId;
    return nFashionId > 0 ? nFashionId : nBodyModelId > 0 ? nBodyModelId : nJobId;
  },

  GetBodyIdByInfo(info: { job: number; spouseName?: string | null; wingModel?: number; disguiseId?: number }): ArtId {
    if (info.spouseName) return info.job === 1 ? 1142 : 1143;
    if (info.wingModel) return info.wingModel;
    return (info.disguiseId && Q_disguise.Get(info.disguiseId)?.q_show) || info.job;
  },

  GetSceneMonsterId({ nBodyModelId = 0, nJobId }: FigureLook): ArtId {
    if (nBodyModelId <= 0) return 1;
    return nJobId > 0 ? nJobId : (Q_monster.Get(nBodyModelId)?.q_sculpt_resid ?? nBodyModelId);
  },

  GetSceneNpcId({ nServerResId, nBodyModelId }: { nServerResId: number; nBodyModelId: number }): ArtId {
    return nServerResId || (Q_npc.Get(nBodyModelId)?.q_resource ?? nBodyModelId);
  },

  GetScenePetId: ({ nBodyModelId }: { nBodyModelId: number }): number => nBodyModelId,
  GetScenePlayerName: (name: string | null): string | null => name,

  GetPlayerBodyUrl: (id: ArtId): string => `${artFolders.PlayerPathRoot}/${id}`,
  GetMonsterBodyUrl: (id: ArtId): string | null => (Number(id) === 0 ? null : `${artFolders.MonsterPathRoot}/${id}`),

  /** `type` says whose art the NPC has: 1 for monsters, 2 companions, 3 players, else that of NPCs. */
  GetNpcBodyUrl(id: ArtId, type?: number): string | null {
    if (Number(id) === 0) return null;
    if (type === 1) return SceneObjUtil.GetMonsterBodyUrl(id);
    if (type === 2) return SceneObjUtil.GetPetBodyUrl(id);
    return type === 3 ? SceneObjUtil.GetPlayerBodyUrl(id) : `${artFolders.NpcPathRoot}/${id}`;
  },

  GetPetBodyUrl(id: ArtId, ntype = 0): string | null {
    if (Number(id) === 0) return null;
    return `${partsFolder}${ntype === TYPE_PET ? 'chongwu' : ntype === JIANLING ? 'jingling' : 'attendant'}/${id}`;
  },

  // Parts

  GetSceneWepIdAndUrl(wearer: FigureLook): string | null {
    if (wearer.nWepFashionId) return `${partsFolder}fashion/weapon/${wearer.nWepFashionId}`;
    if (!wearer.nWeaponModelId) return null;
    const art = Number(Q_resline.Get(`${GUANGWU}_${wearer.nWeaponModelId}`)?.q_scene_show_id ?? 0);
    const sex = SceneObjUtil.MODEL_SEX_HASH.get(Number(wearer.nBodyResId)) ?? wearer.nJobId;
    return art ? `${artFolders.PlayerGuangWuPathRoot}${sex * 100 + art}` : null;
  },

  GetSceneReslineId(reslineType: number, player: LineRanks | null, modelId = 0): number {
    const rank = modelId || (player?.[rankFieldByLine[reslineType]] ?? 0);
    return rank > 0 ? Number(Q_resline.Get(`${reslineType}_${rank}`)?.q_scene_show_id ?? 0) : 0;
  },

  GetIllusionId: (illusionType: number, id: number): number =>
    Number(Q_illusion.Get(`${illusionType}_${id}`)?.q_show ?? 0),

  /** `job` is needed for cloaks and light weapons, which differ by job. */
  GetSceneReslineUrl(reslineType: number, id: number, upstate = 0, job = 1): string {
    if (!id) return '';
    const layerFolder = upstate === 0 ? 'up' : 'down';
    switch (reslineType) {
      case HORSE:
        return `${partsFolder}mounts/${id}/${layerFolder}`;
      case BAOQI:
        return `${partsFolder}attendanthorse/${id}/${layerFolder}`;
      case DRAGON:
        return `${partsFolder}dragon/${id}`;
      case GUANGWU:
        return `${artFolders.PlayerGuangWuPathRoot}${job * 100 + id}`;
      case SHUTONG:
        return `${partsFolder}attendant/${id}`;
      case RAZEZ:
        return `${partsFolder}taichi/${id}`;
      case STEP:
        return `${partsFolder}zuji/${PadToTwoDigits(id)}`;
      case JIANLING:
        return `${partsFolder}jingling/${id}`;
      case TYPE_CLOAK:
        return `${partsFolder}pifeng/${job * 1000 + id}`;
      default:
        return '';
    }
  },

  /** `job` is needed for light weapons, which may differ by job; by default it is the local player's. */
  GetUIModelUrl(id: ArtId, type: number, job = Mgr.mainPlayer?.nJobId): string | undefined {
    if (previewFolders[type]) return previewFolders[type] + id;
    const art = linePreviewFolders[type] && Q_resline.Get(`${type}_${id}`)?.q_panel_show_id;
    if (!art) return undefined;
    if (type === GUANGWU && HasLightFans(job)) return linePreviewFolders[type] + (fanArtOffset + Number(art));
    return linePreviewFolders[type] + (type === STEP || type === ZHAOSHI ? PadToTwoDigits(art) : art);
  },

  // Objects that only the client knows

  CreateSimSID: (): Long => LongUtil.GetLong(),

  /** A complete record of an object that no server knows. The caller may change its fields. */
  SimCreateSceneObjInfo(infotype: number) {
    const id = SceneObjUtil.CreateSimSID();
    const sceneobjgid = id.toGID();
    // biome-ignore lint/plugin: adds members
    return Object.assign(new (recordClassByInfoType[infotype] ?? PlayerInfo)(), simulatedRecord, {
      ...Object.fromEntries(idFields.map((field) => [field, id])),
      objinfotype: infotype,
      sceneobjgid,
      sid: id,
      dir: ToolBase.RamdonRangeInt(0, 8),
      job: ToolBase.RamdonRangeInt(1, 5),
      name: `机器对象${sceneobjgid}`,
    });
  },
};

GlobalParse.Bind(999, (row) => {
  SceneObjUtil.MODEL_SEX_HASH = new Map(
    (JSON.parse(GlobalTextOf(row)) as [number, number][]).map(([art, sex]) => [Number(art), Number(sex)]),
  );
});
