import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { Q_map_transfer } from '../src/game/data/bean/maps.ts';
import { cellCenter, firstMapId, gridOf, isOpenCell } from '../world/ground/maps.ts';
import type { Play } from './play.page.ts';
import { createRole, logIn, openPlay, type PlayTest, press, waitForLanding, waitUntil } from './play.ts';

declare const play: Play;

interface Cell {
  x: number;
  y: number;
}

const size = { width: 667, height: 375 };
const joystick = { x: 157, y: 222 };
const transfers = () => Q_map_transfer.GetList().filter((way) => way.q_tran_from_map === firstMapId);

let game: PlayTest;
let page: Page;
/** The scene before has ended as it should: the next one may go on from there. */
let isWell = true;

beforeAll(async () => {
  game = await openPlay();
  page = await game.openClient(size);
});
afterAll(() => game?.close());

/** What goes wrong in a scene ends with it: the next one begins with a client of its own. */
function scene(name: string, play: () => Promise<void>): void {
  test(name, async () => {
    if (!isWell) page = await comeAgain();
    isWell = false;
    await play();
    isWell = true;
  });
}

async function comeAgain(): Promise<Page> {
  await page.context().close();
  const client = await game.openClient(size);
  await logIn(client, 'li');
  await waitUntil(client, () => play.canMove() || play.Mgr.uiMgr.IsPanelShowByName('CreateRolePanelExt'));
  if (!(await client.evaluate(() => play.canMove()))) await createRole(client);
  await waitForLanding(client);
  return client;
}

const cellOf = (client: Page) => client.evaluate(() => play.ownCell());
const mapOf = (client: Page) => client.evaluate(() => play.Mgr.sceneMap.nMapId);

type Way = readonly [dx: number, dy: number];
const ways: Way[] = [
  [1, 0],
  [-1, 0],
  [0, 1],
  [0, -1],
];

/** Takes the joystick and leans it; the player runs until it is let go. */
async function lean(client: Page, [dx, dy]: Way): Promise<void> {
  const { x, y } = await client.evaluate((at) => play.inPage(at), joystick);
  await client.mouse.move(x, y);
  await client.mouse.down();
  await client.mouse.move(x + dx * 20, y + dy * 20, { steps: 3 });
}

/** Flies to a place from which a straight way leads to the cell, and takes it. */
async function runInto(client: Page, { x, y }: Cell, steps: number): Promise<void> {
  const map = await mapOf(client);
  const isFree = ([dx, dy]: Way) =>
    Array.from({ length: steps + 2 }, (_, i) => i).every((i) => isOpenCell(gridOf(map), x - dx * i, y - dy * i));
  const way = ways.find(isFree);
  if (!way) throw new Error(`no straight way leads to ${x}, ${y}`);
  await fly(client, { x: x - way[0] * steps, y: y - way[1] * steps });
  await lean(client, way);
}

/** Whoever has a way of his own from there may have left the very cell again: `within` cells of it are near enough. */
async function fly(client: Page, to: Cell, within = 0): Promise<void> {
  await client.evaluate(({ x, y }) => play.Mgr.map.SendReqSmallFlyShoesMessage(play.Mgr.sceneMap.nMapId, { x, y }), {
    x: cellCenter(to.x),
    y: cellCenter(to.y),
  });
  await client.waitForFunction(
    ({ x, y, within }) => Math.abs(play.ownCell().x - x) <= within && Math.abs(play.ownCell().y - y) <= within,
    { ...to, within },
    { polling: 50 },
  );
}

/** A cell from which one can run that far. */
function roomToTheLeft(map: number, steps: number): Cell {
  const grid = gridOf(map);
  const isRoom = (x: number, y: number) =>
    Array.from({ length: steps }, (_, i) => x - i).every((at) => isOpenCell(grid, at, y));
  for (let y = grid.height >> 1; y < grid.height; y++)
    for (let x = grid.width >> 1; x < grid.width; x++) if (isRoom(x, y)) return { x, y };
  throw new Error(`map ${map} has no room to run`);
}

/** The server's own view of somebody. */
const known = (name: string) => game.world.game.world.players.get(name);

const soon = { interval: 50 };

scene('a newcomer logs in, makes a role, and falls onto the first map', async () => {
  await logIn(page, 'li');
  await createRole(page);
  await waitForLanding(page);
  expect(await page.evaluate(() => play.seen)).toEqual(['loading', 'falling']);
  expect(await mapOf(page)).toBe(firstMapId);
});

scene('the joystick leads the player, and he stops where it is let go', async () => {
  const before = await cellOf(page);
  await lean(page, [1, 0]);
  await page.waitForFunction((x) => play.ownCell().x > x + 2, before.x, { polling: 50 });
  await page.mouse.up();
  await waitUntil(page, () => !play.Mgr.mainPlayer!.IsMoving());
  // By then he may have gone on by himself: both sides are asked anew each time.
  await expect
    .poll(async () => {
      const { x, y } = await page.evaluate(() => ({ x: play.Mgr.mainPlayer!.x, y: -play.Mgr.mainPlayer!.y }));
      const at = known('li')!.positionAt(game.world.game.world.now);
      return Math.hypot(at.x - x, at.y - y);
    }, soon)
    .toBeLessThan(50);
});

scene('monsters wander, and a tap selects one of the people', async () => {
  const places = () => page.evaluate(() => play.Mgr.sceneObj.aMonsterList.map(({ x, y }) => `${x},${y}`).join());
  const before = await places();
  expect(before).not.toBe('');
  await expect.poll(places, soon).not.toBe(before);

  const beside = await page.evaluate(() => {
    const { x, y } = play.Mgr.sceneObj.aNpcList[0].GetGridPt();
    return { x, y };
  });
  const open = ways.map(([dx, dy]) => ({ x: beside.x + 3 * dx, y: beside.y + 3 * dy }));
  await fly(page, open.find(({ x, y }) => isOpenCell(gridOf(firstMapId), x, y))!);
  // The view may still be on its way after the player: who misses taps again.
  const tap = async () => {
    await press(page, () => {
      const [npc] = play.Mgr.sceneObj.aNpcList;
      return play.Mgr.sceneObj.FindMouseObj({ x: npc.x, y: -npc.y - 40 }) === npc && play.bodyPointOf(npc);
    });
    return page.evaluate(() => play.Mgr.map.nCurtargetgid === play.Mgr.sceneObj.aNpcList[0].nGid);
  };
  await expect.poll(tap, soon).toBe(true);
});

scene('two fingers: lifting the second leaves the joystick to the first', async () => {
  const session = await page.context().newCDPSession(page);
  const touch = (
    type: 'touchStart' | 'touchMove' | 'touchEnd',
    ...touchPoints: { x: number; y: number; id: number }[]
  ) => session.send('Input.dispatchTouchEvent', { type, touchPoints });
  const start = { ...(await page.evaluate((at) => play.inPage(at), joystick)), id: 0 };
  const leaning = { ...start, x: start.x - 20 };
  const second = { x: 400, y: 100, id: 1 };
  await fly(page, roomToTheLeft(await mapOf(page), 12));
  await touch('touchStart', start);
  await touch('touchMove', leaning);
  await waitUntil(page, () => play.Mgr.mainPlayer!.IsMoving());
  await touch('touchStart', leaning, second);
  // Who isn't named any more has lifted.
  await touch('touchMove', leaning);
  const { x } = await cellOf(page);
  await page.waitForFunction((x) => play.ownCell().x < x - 1, x, { polling: 50 });
  await touch('touchEnd');
  await waitUntil(page, () => !play.Mgr.mainPlayer!.IsMoving());
});

scene('another player is seen to come, to walk and to leave', async () => {
  const friend = await game.openClient(size);
  await logIn(friend, 'su');
  await createRole(friend);
  await waitForLanding(friend);
  await fly(page, await cellOf(friend), 3);
  await waitUntil(page, () => play.Mgr.sceneObj.aPlayerList.length === 1);
  const seenAt = () => page.evaluate(() => play.Mgr.sceneObj.aPlayerList[0].GetGridPt().x);
  const before = await seenAt();
  await lean(friend, [1, 0]);
  await expect.poll(seenAt, soon).toBeGreaterThan(before + 2);
  await friend.mouse.up();
  await friend.context().close();
  await waitUntil(page, () => play.Mgr.sceneObj.aPlayerList.length === 0);
});

scene('in a hidden tab the heart beats on', async () => {
  const lastBeat = () => page.evaluate(() => (play.Mgr.login as any)._lastHeartTime as number);
  const hide = (isHidden: boolean) =>
    page.evaluate((isHidden) => {
      Object.defineProperty(document, 'hidden', { configurable: true, value: isHidden });
      document.dispatchEvent(new Event('visibilitychange'));
    }, isHidden);
  await hide(true);
  const before = await lastBeat();
  await expect.poll(lastBeat, soon).toBeGreaterThan(before);
  await hide(false);
});

scene('a jump point carries the player over', async () => {
  const leap = transfers().find((way) => way.q_tran_type === 1)!;
  const end = { x: leap.q_tran_to_x, y: leap.q_tran_to_y };
  const isOver = () =>
    page.waitForFunction(({ x, y }) => Math.hypot(play.ownCell().x - x, play.ownCell().y - y) < 2, end, {
      polling: 'raf',
      timeout: 10_000,
    });
  // On a busy machine a step may take him right across the point.
  for (let isThere = false; !isThere; ) {
    await runInto(page, { x: leap.q_tran_from_x, y: leap.q_tran_from_y }, 2);
    isThere = await isOver().then(
      () => true,
      () => false,
    );
    await page.mouse.up();
  }
});

scene('a transfer leads to the next map, and another one back', async () => {
  const there = transfers().find((way) => way.q_tran_type === 0)!;
  const back = Q_map_transfer.GetList().find(
    (way) => way.q_tran_from_map === there.q_tran_to_map && way.q_tran_to_map === firstMapId,
  )!;
  for (const way of [there, back]) {
    await runInto(page, { x: way.q_tran_from_x, y: way.q_tran_from_y }, way.q_tran_from_range + 2);
    await page.waitForFunction((map) => play.Mgr.sceneMap.nMapId === map, way.q_tran_to_map, { polling: 50 });
    await page.mouse.up();
    await waitForLanding(page);
  }
});

scene('after a cut line the player stands where he stood, and walks on', async () => {
  const before = { map: await mapOf(page), cell: await cellOf(page) };
  const lost = known('li');
  game.world.game.dropAllPeers();
  await expect.poll(() => known('li') !== lost && known('li')?.line, soon).toBeTruthy();
  await waitForLanding(page);
  expect({ map: await mapOf(page), cell: await cellOf(page) }).toEqual(before);
  await lean(page, [0, -1]);
  await expect.poll(async () => (await cellOf(page)).y, soon).not.toBe(before.cell.y);
  await page.mouse.up();
});

scene('logged out, only the right password opens an account again', async () => {
  await press(page, () => play.centerOf(play.Mgr.uiMgr.GetPanelByType<any>('ShortcutPanelExt').sbtnShousuo));
  await press(page, () => {
    const { btnShezhi } = play.Mgr.uiMgr.GetPanelByType<any>('ShortcutPanelExt');
    return btnShezhi.isVisibleInScene && play.centerOf(btnShezhi);
  });
  await press(page, () => {
    const tab = play.Mgr.uiMgr.GetPanelByType<any>('SettingPanelExt')?.sbtnZhanghao;
    return tab?.isVisibleInScene && play.centerOf(tab);
  });
  await press(page, () => {
    const btnQiehuan2 = play.Mgr.uiMgr.GetPanelByType<any>('SettingPanelExt').page?.btnQiehuan2;
    return btnQiehuan2?.isVisibleInScene && play.centerOf(btnQiehuan2);
  });
  const answer = () =>
    press(page, () => {
      const alert = play.Mgr.uiMgr.GetPanelByType<any>('AlertExt');
      return alert?.isVisibleInScene && play.centerOf(alert.btnSure);
    });
  await answer();
  await logIn(page, 'li', 'guess');
  await answer();
  expect(await page.evaluate(() => play.Mgr.mainPlayer)).toBeNull();
  await logIn(page, 'li');
  await waitForLanding(page);
  expect(await page.evaluate(() => play.Mgr.mainPlayer!.sBaseName)).toBe(known('li')!.role!.name);
});

test('all the while nothing went wrong unseen', () => {
  expect(game.faults).toEqual([]);
});
