import { Q_map } from '#game/data/bean/maps';
import { Q_temple, Q_zone } from '#game/data/bean/zones';
import { KindOfMap } from '#game/data/mapKinds';
import { Mgr } from '#game/main/mgr';
import { linkedDungeonId } from '#game/module/crossteam/lobbyTeams';
import { EnumZoneActiveType } from '#game/module/majorevents/enumZoneActiveType';
import { EnumZoneType } from '../enumZoneType';

/** Monsters that have to be killed, and where they are. */
export interface Target {
  q_monster: number;
  q_num: number;
  q_order?: number;
  q_center_x: number;
  q_center_y: number;
  /** For bosses that respawn: above 0 the boss is alive, below 0 it respawns after that many seconds. */
  alive?: number;
}

/** What the tracker shows in a dungeon or at a boss. */
export interface TrackerContent {
  kind: string;
  name: string;
  header: string;
  /** Undefined if the caller knows the targets. */
  targets?: readonly Target[];
  lines?: readonly (readonly [pale: string, words: string, colour: string])[];
  /** The timed event whose end is shown as the remaining time. */
  eventType?: number;
}

const { TYPE_JQ, TYPE_JJ, TYPE_JY, TYPE_VIP, TYPE_WD, TYPE_KFDR, TYPE_LFDR, TYPE_XINGMO, TYPE_ERENGU } = EnumZoneType;
const [yellow, cyan] = ['feff02', '00eefd'];

const CurrentMapName = () => Q_map.Get(Mgr.sceneMap.nMapId)?.q_map_name ?? '';
const WaveLine = () => ['当前: ', `第${Mgr.zone.jingyanDeployNum}波`, yellow] as const;

/** Content for dungeons whose targets are in the tables. */
const ContentFromTables = (kind: string) => (): TrackerContent => ({
  kind,
  name: Q_zone.Get(Mgr.zone._curZoneId)?.q_name ?? '',
  header: '通关目标',
  targets: Mgr.zone.GetConditionList(Mgr.zone._curZoneId),
});

const contentByZoneType: Readonly<Record<number, () => TrackerContent>> = {
  [TYPE_JQ]: ContentFromTables('剧情副本:'),
  [TYPE_JJ]: ContentFromTables('进阶副本:'),
  [TYPE_VIP]: ContentFromTables('VIP副本:'),
  [TYPE_XINGMO]: ContentFromTables('心魔副本:'),
  [TYPE_JY]: () => ({
    kind: '经验副本:',
    name: `[${CurrentMapName()}]`,
    header: '挑战目标',
    lines: [WaveLine(), ['累计经验: ', String(Mgr.zone.run.experience), cyan]],
  }),
  [TYPE_WD]: () => ({
    kind: '问鼎江湖:',
    name: Q_temple.Get(Mgr.zone.jingyanDeployNum)?.q_name ?? '',
    header: '挑战目标',
    lines: [WaveLine()],
  }),
  [TYPE_KFDR]: () => ({
    kind: '多人副本:',
    name: CurrentMapName(),
    header: '通关目标',
    targets: Mgr.zone.GetConditionList(Mgr.crossteam.curzoneModelId),
  }),
  [TYPE_LFDR]: () => ({
    kind: '英雄崛起:',
    name: '',
    header: '通关目标',
    targets: Mgr.zone.GetConditionList(linkedDungeonId),
  }),
  [TYPE_ERENGU]: () => ({
    kind: '[定时活动]',
    name: '恶人谷',
    header: '首领已刷新',
    eventType: EnumZoneActiveType.TYPE_ERENGU,
  }),
};

/** Content for maps with a single boss, whose name the panel adds. */
function BossContent(): TrackerContent | undefined {
  if (!Mgr.monster.IsInMonsterMap()) return undefined;
  const kind = KindOfMap(Mgr.sceneMap.nMapId);
  if (kind === 'casting') {
    const eventType = EnumZoneActiveType.TYPE_ZHUJIANTIANXIA;
    return { kind: '[定时活动]', name: '铸剑天下', header: '首领已刷新', eventType };
  }
  if (kind === 'valley') return { kind: '[BOSS挑战]', name: '恶人谷', header: '挑战目标' };
  // The time until the boss respawns is shown separately.
  if (kind === 'bounty') return { kind: '庆典悬赏:', name: CurrentMapName(), header: '挑战目标' };
  return {
    kind: '世界首领:',
    name: CurrentMapName(),
    header: '挑战目标',
    eventType: EnumZoneActiveType.TYPE_WORLDBOSS,
  };
}

export const TrackerContentFor = (zoneType: number): TrackerContent | undefined =>
  zoneType ? contentByZoneType[zoneType]?.() : BossContent();
