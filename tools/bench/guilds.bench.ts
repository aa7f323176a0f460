import { openGallery } from '../gallery/open.ts';

/** Milliseconds from the world's word to the filled rows, and what they show. */
const lists = [
  ['guild/list', 'sampleGuild.List', 5, '200 guilds stand in their list'],
  ['guild/members', 'sampleGuild.Members', 5, '70 guildmates stand in their list'],
  ['guild/applicants', 'sampleGuild.Applicants', 5, '100 who would like to join stand in their list'],
  ['team/quick', 'sampleTeam.Tell', 5, '60 teams stand in their list'],
  ['team/nobodyNear', 'sampleTeam.Tell', 5, '100 people around stand in their list'],
  ['lobby/raids', 'sampleLobby.Tell', 4, '30 teams wait for others in the lobby'],
  ['wars/territory', 'sampleWar.Tell', 1, 'the state of a war is told'],
  ['wars/royalCity', 'sampleWar.Tell', 1, 'the state of the royal war is told'],
] as const;
const [keptLimit, firstLimit] = [16, 50];

const tell = (what: string) => `(() => {
  const rounds = 50;
  const start = performance.now();
  for (let i = 0; i < rounds; i++) ${what}();
  return (performance.now() - start) / rounds;
})()`;

const middle = (list: number[]) => [...list].sort((a, b) => a - b)[Math.floor(list.length / 2)];

export default async function bench() {
  const { page, ask, close } = await openGallery();
  const results = [];
  for (const [entry, what, limit, who] of lists) {
    await ask('show', entry);
    await page.evaluate(tell(what));
    const time: number = await page.evaluate(tell(what));
    results.push({ name: `${who} in ${limit} ms`, ratio: limit / time, goal: 1 });
  }
  await ask('show', 'guild/hall');
  const firsts: number[] = [];
  const kept: number[] = [];
  for (let i = 0; i < 5; i++) {
    const times = await ask('times', 'GuildPanelExt', 10);
    firsts.push(times.first);
    kept.push(...times.kept);
  }
  await close();
  return [
    ...results,
    { name: `the guild's window, kept, opens in ${keptLimit} ms`, ratio: keptLimit / middle(kept), goal: 1 },
    { name: `the guild's window, new, opens in ${firstLimit} ms`, ratio: firstLimit / middle(firsts), goal: 1 },
  ];
}
