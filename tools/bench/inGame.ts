import { createRole, logIn, openPlay, waitForLanding } from '../../test/play.ts';

/** Opens a client with a new player on the first map of a server of its own. */
export async function enterWorld(entry: string) {
  const game = await openPlay(entry);
  const page = await game.openClient({ width: 667, height: 375 });
  await logIn(page, 'li');
  await createRole(page);
  await waitForLanding(page);
  // Drawing a small window is cheap without a graphics card, and it shows as many objects.
  await page.setViewportSize({ width: 133, height: 75 });
  return { game, page, player: game.world.game.world.players.get('li')! };
}
