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
const exits = () => Q_map_transfer.GetList().filter((way) => way.q_tran_from_map === firstMapId);

let game: PlayTest;
let page: Page;
/** True if the last test has passed, so that the next one can go on from there. */
let hasLastPassed = true;

beforeAll(async () => {
  game = await openPlay();
  page = await game.openClient(size);
});
afterAll(() => game?.close());

/**
 * Declares a test that goes on in the client of the one before. After a failure it gets a new client, so that it
 * doesn't fail as well.
 */
function scene(name: string, play: () => Promise<void>): void {
  test(name, async () => {
    if (!hasLastPassed) page = await openNewClient();
    hasLastPassed = false;
    await play();
    hasLastPassed = true;
  });
}

async function openNewClient(): Promise<Page> {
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

type Direction = readonly [dx: number, dy: number];
const directions: Direction[] = [
  [1, 0],
  [-1, 0],
  [0, 1],
  [0, -1],
];

/** Holds the joystick in a direction. The player runs until the mouse button is released. */
async function holdJoystick(client: Page, [dx, dy]: Direction): Promise<void> {
  const { x, y } = await client.evaluate((at) => play.inPage(at), joystick);
  await client.mouse.move(x, y);
  await client.mouse.down();
  await client.mouse.move(x + dx * 20, y + dy * 20, { steps: 3 });
}

/** Flies to a place that is `steps` cells in a straight line from the given cell, and starts running towards it. */
async function runInto(client: Page, { x, y }: Cell, steps: number): Promise<void> {
  const map = await mapOf(client);
  const isFree = ([dx, dy]: Direction) =>
    Array.from({ length: steps + 2 }, (_, i) => i).every((i) => isOpenCell(gridOf(map), x - dx * i, y - dy * i));
  const way = directions.find(isFree);
  if (!way) throw new Error(`no straight way leads to ${x}, ${y}`);
  await fly(client, { x: x - way[0] * steps, y: y - way[1] * steps });
  await holdJoystick(client, way);
}

/** Flies the player to a cell. It may walk on by itself from there, so `within` cells of the goal are near enough. */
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

/** Returns a cell that has this many open ones to its left. */
function roomToTheLeft(map: number, steps: number): Cell {
  const grid = gridOf(map);
  const isRoom = (x: number, y: number) =>
    Array.from({ length: steps }, (_, i) => x - i).every((at) => isOpenCell(grid, at, y));
  for (let y = grid.height >> 1; y < grid.height; y++)
    for (let x = grid.width >> 1; x < grid.width; x++) if (isRoom(x, y)) return { x, y };
  throw new Error(`map ${map} has no room to run`);
}

/** Returns the server's object for a player. */
const playerOnServer = (name: string) => game.world.game.world.players.get(name);

const pollOften = { interval: 50 };

scene('a newcomer logs in, creates a role, and falls onto the first map', async () => {
  await logIn(page, 'li');
  await createRole(page);
  await waitForLanding(page);
  expect(await page.evaluate(() => play.shownScreens)).toEqual(['loading', 'falling']);
  expect(await mapOf(page)).toBe(firstMapId);
});

scene('the joystick steers the player, who stops where it is let go', async () => {
  const before = await cellOf(page);
  await holdJoystick(page, [1, 0]);
  await page.waitForFunction((x) => play.ownCell().x > x + 2, before.x, { polling: 50 });
  await page.mouse.up();
  await waitUntil(page, () => !play.Mgr.mainPlayer!.IsMoving());
  // The player may have walked on by itself, so both positions are read again each time.
  await expect
    .poll(async () => {
      const { x, y } = await page.evaluate(() => ({ x: play.Mgr.mainPlayer!.x, y: -play.Mgr.mainPlayer!.y }));
      const at = playerOnServer('li')!.positionAt(game.world.game.world.now);
      return Math.hypot(at.x - x, at.y - y);
    }, pollOften)
    .toBeLessThan(50);
});

scene('monsters stroll, and a tap selects an NPC', async () => {
  const places = () => page.evaluate(() => play.Mgr.sceneObj.aMonsterList.map(({ x, y }) => `${x},${y}`).join());
  const before = await places();
  expect(before).not.toBe('');
  await expect.poll(places, pollOften).not.toBe(before);

  const beside = await page.evaluate(() => {
    const { x, y } = play.Mgr.sceneObj.aNpcList[0].GetGridPt();
    return { x, y };
  });
  const open = directions.map(([dx, dy]) => ({ x: beside.x + 3 * dx, y: beside.y + 3 * dy }));
  await fly(page, open.find(({ x, y }) => isOpenCell(gridOf(firstMapId), x, y))!);
  // Taps an NPC. The view may still be moving after the player, so a tap that has missed is repeated.
  const tap = async () => {
    await press(page, () => {
      const [npc] = play.Mgr.sceneObj.aNpcList;
      return play.Mgr.sceneObj.FindMouseObj({ x: npc.x, y: -npc.y - 40 }) === npc && play.bodyPointOf(npc);
    });
    return page.evaluate(() => play.Mgr.map.nCurtargetgid === play.Mgr.sceneObj.aNpcList[0].nGid);
  };
  await expect.poll(tap, pollOften).toBe(true);
});

scene('lifting the second of two fingers leaves the joystick to the first', async () => {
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
  // Lifts the second finger: one that isn't listed any more was lifted.
  await touch('touchMove', leaning);
  const { x } = await cellOf(page);
  await page.waitForFunction((x) => play.ownCell().x < x - 1, x, { polling: 50 });
  await touch('touchEnd');
  await waitUntil(page, () => !play.Mgr.mainPlayer!.IsMoving());
});

scene('another player appears, walks and disappears', async () => {
  const friend = await game.openClient(size);
  await logIn(friend, 'su');
  await createRole(friend);
  await waitForLanding(friend);
  await fly(page, await cellOf(friend), 3);
  await waitUntil(page, () => play.Mgr.sceneObj.aPlayerList.length === 1);
  const seenAt = () => page.evaluate(() => play.Mgr.sceneObj.aPlayerList[0].GetGridPt().x);
  const before = await seenAt();
  await holdJoystick(friend, [1, 0]);
  await expect.poll(seenAt, pollOften).toBeGreaterThan(before + 2);
  await friend.mouse.up();
  await friend.context().close();
  await waitUntil(page, () => play.Mgr.sceneObj.aPlayerList.length === 0);
});

scene('a hidden tab goes on sending heartbeats', async () => {
  const lastHeartbeat = () => page.evaluate(() => (play.Mgr.login as any)._lastHeartTime as number);
  const hide = (isHidden: boolean) =>
    page.evaluate((isHidden) => {
      Object.defineProperty(document, 'hidden', { configurable: true, value: isHidden });
      document.dispatchEvent(new Event('visibilitychange'));
    }, isHidden);
  await hide(true);
  const before = await lastHeartbeat();
  await expect.poll(lastHeartbeat, pollOften).toBeGreaterThan(before);
  await hide(false);
});

scene('a jump point throws the player to its far end', async () => {
  const jumpPoint = exits().find((way) => way.q_tran_type === 1)!;
  const end = { x: jumpPoint.q_tran_to_x, y: jumpPoint.q_tran_to_y };
  const isOver = () =>
    page.waitForFunction(({ x, y }) => Math.hypot(play.ownCell().x - x, play.ownCell().y - y) < 2, end, {
      polling: 'raf',
      timeout: 10_000,
    });
  // Tries again if the player has missed the jump point: on a busy machine a single step may lead right across it.
  for (let isThere = false; !isThere; ) {
    await runInto(page, { x: jumpPoint.q_tran_from_x, y: jumpPoint.q_tran_from_y }, 2);
    isThere = await isOver().then(
      () => true,
      () => false,
    );
    await page.mouse.up();
  }
});

scene('an exit leads to the next map, and another one back', async () => {
  const there = exits().find((way) => way.q_tran_type === 0)!;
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

scene('after a lost connection the player stands in the same place, and can walk on', async () => {
  const before = { map: await mapOf(page), cell: await cellOf(page) };
  const lost = playerOnServer('li');
  game.world.game.dropAllPeers();
  await expect.poll(() => playerOnServer('li') !== lost && playerOnServer('li')?.line, pollOften).toBeTruthy();
  await waitForLanding(page);
  expect({ map: await mapOf(page), cell: await cellOf(page) }).toEqual(before);
  await holdJoystick(page, [0, -1]);
  await expect.poll(async () => (await cellOf(page)).y, pollOften).not.toBe(before.cell.y);
  await page.mouse.up();
});

scene('after a logout only the right password opens the account again', async () => {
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
  expect(await page.evaluate(() => play.Mgr.mainPlayer!.sBaseName)).toBe(playerOnServer('li')!.role!.name);
});

test('no test above has caused an error in a client', () => {
  expect(game.faults).toEqual([]);
});
