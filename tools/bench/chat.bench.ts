import { openGallery } from '../gallery/open.ts';

const limits = { heard: 2, seen: 2, scrolled: 0.1, opened: 50 };

/** Milliseconds for each line that somebody says, the frame in which it shows included. */
const talk = (isOpen: boolean) => `(async () => {
  const { Hear, Open } = sampleChat;
  Open(${isOpen});
  const lines = 200;
  let time = 0;
  for (let i = 0; i < lines; i++) {
    const start = performance.now();
    Hear(i);
    time += performance.now() - start;
    if (i % 20 === 0) await new Promise((done) => requestAnimationFrame(done));
  }
  return time / lines;
})()`;

const scroll = `(() => {
  const { list } = sampleChat;
  const steps = 3000;
  const start = performance.now();
  for (let i = 0; i < steps; i++) list.ScrollTo(0, i * 13);
  return (performance.now() - start) / steps;
})()`;

export default async function bench() {
  const { page, ask, close } = await openGallery();
  await ask('show', 'chat/long');
  const opened: number = await page.evaluate('sampleChat.opening');
  await page.evaluate(scroll);
  const scrolled: number = await page.evaluate(scroll);
  await page.evaluate(talk(false));
  const heard: number = await page.evaluate(talk(false));
  const seen: number = await page.evaluate(talk(true));
  await close();
  const result = (name: string, limit: number, time: number) => ({ name, ratio: limit / time, goal: 1 });
  return [
    result(`a line is heard in ${limits.heard} ms while the chat is closed`, limits.heard, heard),
    result(`and in ${limits.seen} ms while it is open`, limits.seen, seen),
    result(`a talk of 2000 lines opens in ${limits.opened} ms`, limits.opened, opened),
    result(`and scrolls on in ${limits.scrolled} ms`, limits.scrolled, scrolled),
  ];
}
