import { Long } from '../../src/engine/net/long.ts';
import { Q_title } from '../../src/game/data/bean/appearance.ts';
import {
  ResActivateTitleMessage,
  ResTitleChangeMessage,
  TitleInfo,
} from '../../src/game/module/title/titleMessages.ts';
import { titles } from '../tables/titles.ts';
import { kept, roleOf, type Who } from './kept.ts';
import { strengthen } from './strength.ts';

interface Honours {
  owned: number[];
  worn: number;
  /** The rank before his name; 0 none. */
  rank: number;
  /** What he has done for titles that he doesn't have yet. */
  done: Record<number, number>;
}

export const honoursOf = kept<Honours>('honours', () => ({ owned: [], worn: 0, rank: 0, done: {} }));

export const titleInfo = (titleModel: number): TitleInfo => new TitleInfo({ titleModel });

export const owns = (who: Who, title: number): boolean => honoursOf(who).owned.includes(title);

/** Over his head, for everybody around. */
export function wearTitle(who: Who, title: number): void {
  const role = roleOf(who);
  honoursOf(role).worn = title;
  role.world.here(role)?.show(new ResTitleChangeMessage({ titleModel: title, playerid: new Long(role.id) }));
}

/** He has earned a title, wherever he is. His client puts it on at once. */
export function awardTitle(who: Who, title: number): void {
  if (!Q_title.Get(title) || owns(who, title)) return;
  const role = roleOf(who);
  const honours = honoursOf(role);
  honours.owned.push(title);
  delete honours.done[title];
  strengthen(role);
  const player = role.world.here(role);
  player?.send(new ResActivateTitleMessage({ actTitleInfo: titleInfo(title) }));
  player?.notice(`获得称号：${titles[title - 1].name}`);
}
