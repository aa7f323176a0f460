import { Long } from '#engine/net/long';
import { SceneObjUtil } from '#game/base/scene/sceneObjUtil';
import { Q_monster } from '#game/data/bean/monsters';
import { Mgr } from '#game/main/mgr';
import { ArenaInfo, ResStartArenaMessage } from '#game/module/arena/arenaMessages';
import { CrossTeamInfo, CrossTeamMemberInfo } from '#game/module/crossteam/crossteamMessages';
import { MonsterInfo } from '#game/module/map/mapRecords';
import { ResMonsterDieMessage, ResMonsterHpChangeMessage, WGBossInfo } from '#game/module/monster/monsterMessages';
import './frameTimer.page';

const bodyRemovedDeathKind = 4;
const monsterModelId = 1001;
let monsterIds: Long[] = [];

function measureAverageMs(rounds: number, action: () => void): number {
  action();
  const start = performance.now();
  for (let i = 0; i < rounds; i++) action();
  return (performance.now() - start) / rounds;
}

const battles = {
  spawnMonsters(count: number): void {
    const { x, y } = Mgr.mainPlayer!;
    const mapId = Mgr.sceneMap.nMapId;
    const speed = 100;
    monsterIds = Array.from({ length: count }, () => SceneObjUtil.CreateSimSID());
    for (const [i, monsterId] of monsterIds.entries()) {
      const position = { x: x + 30 * ((i % 10) - 5), y: -y + 20 * (Math.floor(i / 10) - 5) };
      const hp = { currentHp: 100, maxHp: 100 };
      Mgr.sceneObj.CreateMonster(new MonsterInfo({ monsterId, monsterModelId, mapId, speed, ...position, ...hp }));
    }
    Mgr.map.SelTarget(Mgr.sceneObj.aMonsterList[0]);
  },
  hitFirstMonster(hitCount: number): void {
    const [monsterId] = monsterIds;
    for (let i = 0; i < hitCount; i++)
      Mgr.monster.RecvResMonsterHpChangeMessage(new ResMonsterHpChangeMessage({ monsterId, currentHp: 99 - i }));
  },
  killMonsters(): void {
    const killer = Mgr.player.mainPlayer.sid;
    for (const monsterId of monsterIds)
      Mgr.monster.RecvResMonsterDieMessage(new ResMonsterDieMessage({ monsterId, die: bodyRemovedDeathKind, killer }));
  },
  countRemainingMonsters: (): number => monsterIds.filter((id) => Mgr.sceneObj.FindObject(id.toGID())).length,

  /**
   * Measures how long a run of the bosses' timer takes with `count` bosses, while their window is open and while it is
   * hidden.
   */
  measureBossTimerMs(count: number): [openMs: number, hiddenMs: number] {
    for (const { q_id } of Q_monster.GetList().slice(0, count))
      Mgr.monster.worldBossList.Put(q_id, new WGBossInfo({ monsterModelId: q_id, status: 10_000 }));
    const window = Mgr.uiMgr.ShowPanelByType('WorldBossPanelExt');
    window.Update();
    const openMs = measureAverageMs(100, () => Mgr.monster.OnFrame());
    Mgr.uiMgr.HidePanel(window);
    return [openMs, measureAverageMs(100, () => Mgr.monster.OnFrame())];
  },

  /** Measures how long an update of the lobby's list takes with `count` teams. */
  measureTeamListMs(count: number): number {
    const window = Mgr.uiMgr.ShowPanelByType('DuorenPanelExt');
    const memberinfo = [1, 2].map((id) => new CrossTeamMemberInfo({ memberId: new Long(id), name: '月下仙', job: id }));
    const zoneModelId = Mgr.crossteam.curzoneModelId;
    const averageMs = measureAverageMs(30, () => {
      Mgr.crossteam.teamList = Array.from(
        { length: count },
        (_, i) => new CrossTeamInfo({ teamId: new Long(i + 1), zoneModelId, autoStart: 1, memberinfo }),
      );
      window.mainPanel.Update();
    });
    Mgr.uiMgr.HidePanel(window);
    return averageMs;
  },

  measureTrackerMs: (): number => measureAverageMs(100, () => Mgr.task._taskTrackPanel!.UpdateView()),

  measureDuelStartMs(): number {
    const arenaInfo = new ArenaInfo({
      playerid: new Long(7),
      name: '一剑霜寒',
      level: 60,
      rank: 9,
      fightpower: 900,
      job: 1,
    });
    const start = performance.now();
    Mgr.arena.RecvResStartArenaMessage(new ResStartArenaMessage({ result: 1, round: 5, arenaInfo, itemInfos: [] }));
    return performance.now() - start;
  },
};
export type Battles = typeof battles;
Object.assign(window, { battles });
