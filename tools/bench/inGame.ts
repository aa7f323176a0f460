import { createRole, logIn, openPlay, waitForLanding } from '../../test/play.ts';

/** Somebody who stands on the first map of a world of his own, in a browser. */
export async function enterWorld(entry: string) {
  const game = await openPlay(entry);
  const page = await game.openClient({ width: 667, height: 375 });
  await logIn(page, 'li');
  await createRole(page);
  await waitForLanding(page);
  // As much is seen in a small window, without waiting for a machine that has no graphics card.
  await page.setViewportSize({ width: 133, height: 75 });
  return { game, page, player: game.world.game.world.players.get('li')! };
}
