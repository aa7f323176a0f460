import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createCanvas, loadImage } from '@napi-rs/canvas';
import { unzlibSync, zlibSync } from 'fflate';
import { expect, onTestFinished, test } from 'vitest';
import { encodePalette } from '../../world/content/png.ts';
import { addLayouts, ownPaths } from './content.ts';
import { isSamePng, repackPng } from './png.ts';
import { clientSettings } from './settings.ts';

test('repacking makes a picture smaller without changing it, and differently packed files of a picture are recognised as equal', async () => {
  const canvas = createCanvas(200, 100);
  const context = canvas.getContext('2d');
  for (let x = 0; x < 200; x++) {
    context.fillStyle = `hsl(${x * 7} 50% 50%)`;
    context.fillRect(x, x % 40, 1, 60);
  }
  const drawn = Buffer.from(encodePalette(canvas));
  const packed = await repackPng(drawn);
  expect(packed.length).toBeLessThan(drawn.length);
  const shown = createCanvas(200, 100);
  shown.getContext('2d').drawImage(await loadImage(packed), 0, 0);
  expect(shown.data().equals(canvas.data())).toBe(true);

  expect(isSamePng(packed, drawn)).toBe(true);
  context.fillRect(0, 0, 1, 1);
  expect(isSamePng(packed, Buffer.from(encodePalette(canvas)))).toBe(false);
  expect(isSamePng(canvas.toBuffer('image/webp'), drawn)).toBe(false);
});

test("a publisher's picture may be a PNG, JPEG or WebP file whatever its name says; others, and broken JSON, are refused", () => {
  const folder = mkdtempSync(join(tmpdir(), 'replace-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const canvas = createCanvas(4, 4);
  const files = {
    'a.png': canvas.toBuffer('image/jpeg'),
    'b.jpg': canvas.toBuffer('image/webp'),
    'c.jpg': canvas.toBuffer('image/png'),
    'd.json': '\ufeff{}',
  };
  const pathsWith = (name: string, bytes: string | Buffer) => {
    writeFileSync(join(folder, name), bytes);
    return ownPaths(folder);
  };
  for (const [name, bytes] of Object.entries(files)) expect(pathsWith(name, bytes)).toContain(name);
  for (const wrong of ['', '<svg/>', canvas.toBuffer('image/gif')])
    expect(() => pathsWith('a.png', wrong)).toThrow("a.png can't be released: it must be a PNG, JPEG or WebP");
  writeFileSync(join(folder, 'a.png'), files['a.png']);
  expect(() => pathsWith('d.json', '{"id": "bag",}')).toThrow("d.json can't be released: ");
});

test('a layout of the publisher replaces the drawn one for all clients, and must have all of its controls', () => {
  const path = 'res/ui/json/bag/bag.json';
  const layoutWith = (...ids: string[]) => ({ id: 'panPanel', childs: ids.map((id) => ({ id, childs: [] })) });
  const drawn = { [path]: layoutWith('btnSort', 'labGold', ''), 'res/ui/json/map/map.json': layoutWith() };
  const release = (layout: object) =>
    addLayouts(zlibSync(Buffer.from(JSON.stringify(drawn))), { [path]: JSON.stringify(layout) });
  const own = layoutWith('imgOwn', 'labGold', 'btnSort');
  expect(JSON.parse(Buffer.from(unzlibSync(release(own))).toString())).toEqual({ ...drawn, [path]: own });
  expect(() => release(layoutWith('btnSort'))).toThrow('it lacks labGold.');
});

const server = { NAME: '一服', SERVER_IP: '203.0.113.7', SERVER_PORT: 8000, SERVER_ID: 1, PLATFORM: 'rain' };
const validSettings = {
  id: 'rain',
  CDN_URL: 'https://a/u/',
  WEB_CDN_URL: 'https://a/f/',
  REPORT_URL: 'https://a/faults?key=7',
  serverList: [server],
};

test.each([
  ['an address without its slash', { CDN_URL: 'https://a/u' }, ['CDN_URL must']],
  ['a folder with a query', { CDN_URL: 'https://a/?u/' }, ['CDN_URL must']],
  ['a setting that there is not', { SERVER_LIST: [] }, ['SERVER_LIST is no setting']],
  ['a folder elsewhere', { id: '../rain' }, ['id must']],
  ['a title that would end the page’s', { title: '江湖</title>' }, ['title must']],
  ['no server, or half of one', { serverList: [{ NAME: '一服' }] }, ['serverList must']],
  ["the developers' type", { type: 0 }, ['type must', 'presetServers lacks "手游外网测试服"']],
  ['a review without its server', { type: 1 }, ['presetServers lacks "版署服"']],
  ['content that a secure page can’t load', { WEB_CDN_URL: 'http://a/f/' }, ['WEB_CDN_URL must begin with https:']],
  ['a relay without encryption', { RELAY_URL: 'ws://a/relay' }, ['RELAY_URL must']],
  ['two at once', { id: '', WEB_SITE: 'a' }, ['id must', 'WEB_SITE must']],
])('a release is refused for %s', (_, wrong, faults) => {
  expect(clientSettings(validSettings, 'key')).toMatchObject({ ...validSettings, updateKey: 'key', isNative: true });
  const createSettings = () => clientSettings({ ...validSettings, ...wrong }, 'key');
  for (const fault of faults) expect(createSettings).toThrow(fault);
});
