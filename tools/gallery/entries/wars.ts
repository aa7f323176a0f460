import { Long } from '#engine/net/long';
import { Mgr } from '#game/main/mgr';
import { ResGuildGuildInfoMessage } from '#game/module/guild/guildMessages';
import { GuildInfo, MemberInfo } from '#game/module/guild/guildRecords';
import {
  ReskingguildGameToClinetMessage,
  ReskingguildTaskGameToClinetMessage,
} from '#game/module/kingguild/kingguildMessages';
import { KingGuildTaskTrackPanelExt, KingNeutralTaskTrackPanelExt } from '#game/module/kingguild/warPanesExt';
import {
  ReskingneutralGameToClinetMessage,
  ReskingneutralTaskGameToClinetMessage,
} from '#game/module/kingneutral/kingneutralMessages';
import type { TrackerPanel } from '#game/module/task/taskTrackPanelExt';
import { EnumGrossipType, ShowRazezHall } from '#game/ways/razezHall';
import type { Node } from '#platform/node';
import type { Entries } from '../page';
import { loadAtlases, setMeasuredAction } from '../sampling';
import hud from './hud';

const ownId = new Long(1);

async function showTrackerPane(Class: new (place: Node) => TrackerPanel & { OnTimer(): void }) {
  const background = await hud.main();
  const tracker = Mgr.task._taskTrackPanel!;
  tracker.imgTrackItem.visible = false;
  tracker.imgOtherBg.visible = true;
  const pane = new Class(tracker.imgOtherBg);
  tracker.imgOtherBg.addChild(pane);
  setMeasuredAction(() => pane.OnTimer());
  return background;
}

/** Timed events in which guilds fight each other. */
export default {
  async city() {
    await loadAtlases('ground-city', 'richangrenwu', 'xingongnengkaiqi', 'chengzhan');
    Mgr.guild.RecvResGuildGuildInfoMessage(
      new ResGuildGuildInfoMessage({
        guildInfo: new GuildInfo({ guildId: ownId, guildName: '听雨.揽月阁' }),
        memberInfo: new MemberInfo({ playerId: ownId }),
      }),
    );
    Mgr.kingguild.RecvReskingguildGameToClinetMessage(
      new ReskingguildGameToClinetMessage({ ocname: ['听雨.看月亮的', '听雨.揽月阁'], canget: 1 }),
    );
    Mgr.kingneutral.RecvReskingneutralGameToClinetMessage(
      new ReskingneutralGameToClinetMessage({ guildname: '听雨.揽月阁', captainname: '一剑霜寒', isAward: 2 }),
    );
    ShowRazezHall(EnumGrossipType.TYPE_GUILD);
    return undefined;
  },
  territory() {
    Mgr.kingguild.RecvReskingguildTaskGameToClinetMessage(
      new ReskingguildTaskGameToClinetMessage({ ocguildname: '听雨.揽月阁', remandtime: 1476 }),
    );
    return showTrackerPane(KingGuildTaskTrackPanelExt);
  },
  royalCity() {
    Mgr.kingneutral.RecvReskingneutralTaskGameToClinetMessage(
      new ReskingneutralTaskGameToClinetMessage({
        remandtime: 1085,
        npcOwnTime: 200,
        npcOwnId: new Long(2),
        npcOwnName: '月下仙',
      }),
    );
    return showTrackerPane(KingNeutralTaskTrackPanelExt);
  },
} satisfies Entries;
