import { once } from 'node:events';
import { request } from 'node:http';
import { connect } from 'node:net';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { WebSocket } from 'ws';
import { openTestPage, type TestPage } from './testPage.ts';

let page: TestPage;
let address: URL;
beforeAll(async () => {
  page = await openTestPage();
  address = new URL(page.host.newInvitationUrl);
});
afterAll(() => page.close());

/** A request with exactly these headers, which `fetch` would not let us send. */
function statusOf(headers: Record<string, string>, path = '/', method = 'GET'): Promise<number> {
  return new Promise((done, failed) => {
    const sent = request({ host: '127.0.0.1', port: address.port, path, method, headers }, (answer) => {
      answer.resume();
      done(answer.statusCode!);
    });
    sent.on('upgrade', (answer, socket) => {
      socket.destroy();
      done(answer.statusCode!);
    });
    sent.on('error', failed).end();
  });
}

const upgrade = {
  connection: 'Upgrade',
  upgrade: 'websocket',
  'sec-websocket-version': '13',
  'sec-websocket-key': 'AAAAAAAAAAAAAAAAAAAAAA==',
};

test("the key works once: it brings a cookie that scripts can't read, and disappears from the address", async () => {
  const { newInvitationUrl: url } = page.host;
  const answer = await fetch(url);
  expect(answer.headers.get('set-cookie')).toMatch(/; HttpOnly; SameSite=Strict$/);
  expect(await answer.text()).toContain('location.replace("/")');
  for (const used of [url, `${new URL('/', url)}?key=wrong`]) {
    const refusal = await fetch(used);
    expect(refusal.status).toBe(403);
    expect(await refusal.text(), 'what players read').toContain('重新启动游戏');
  }
});

test.each([
  ['the page itself', {}, 200, 101],
  ['no cookie', { cookie: '' }, 403, 403],
  ['a wrong cookie', { cookie: 'jianghu1=AAAA' }, 403, 403],
  ['another web page', { origin: 'https://elsewhere.example' }, 403, 403],
  ['a page of another local program', { origin: 'http://127.0.0.1:1', 'sec-fetch-site': 'same-site' }, 403, 403],
  ['a picture or frame in such a page', { 'sec-fetch-site': 'same-site' }, 403, 403],
  ['a name bent to this machine', { host: 'rebound.example' }, 403, 403],
  ['a page without an origin', { origin: '' }, 200, 403],
])(
  'a request and a connection are accepted or refused by their headers: %s',
  async (_, changed, status, linkStatus) => {
    const headers = Object.fromEntries(
      Object.entries({ host: address.host, origin: address.origin, cookie: page.cookie, ...changed }).filter(
        ([, value]) => value,
      ),
    );
    expect(await statusOf(headers)).toBe(status);
    expect(await statusOf({ ...headers, ...upgrade }, '/-/link')).toBe(linkStatus);
  },
);

test('a page that sends invalid data loses its connection, and the others go on', async () => {
  const headers = { origin: address.origin, cookie: page.cookie };
  for (const nonsense of ['{', Buffer.of(1, 2), Buffer.of(0, 0, 0, 0, 9, 9, 9, 9)]) {
    const link = new WebSocket(`ws://127.0.0.1:${address.port}/-/link`, { headers });
    await new Promise((done) => link.on('open', done));
    const closed = new Promise((done) => link.on('close', done));
    link.send(nonsense);
    await closed;
  }
  expect(await statusOf({ host: address.host, ...headers })).toBe(200);
});

/** An updated page runs on the host that was installed before it, so these texts stay as they are. */
test('requests of pages of other versions are understood', async () => {
  const { origin } = address;
  const link = new WebSocket(`${origin.replace('http', 'ws')}/-/link`, { headers: { cookie: page.cookie, origin } });
  const next = () => new Promise<string>((done) => link.once('message', (data) => done(String(data))));
  expect(JSON.parse(await next())).toMatchObject({ settings: {}, storage: {}, files: {}, program: {} });
  link.send('{"id":1,"ask":"store","with":["a","b"]}');
  expect(await next()).toBe('{"id":1,"answer":null}');
  link.close();
});

test('the host goes on after a refused page has cut its connection', async () => {
  const socket = connect(Number(address.port), address.hostname);
  socket.write('GET / HTTP/1.1\r\nhost: elsewhere\r\nconnection: upgrade\r\nupgrade: websocket\r\n\r\n');
  await once(socket, 'data');
  socket.resetAndDestroy();
  await once(socket, 'close');
  expect((await fetch(page.host.newInvitationUrl)).status).toBe(200);
});
