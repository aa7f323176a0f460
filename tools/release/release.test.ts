/*
 * Checks two parts of a release without building one. A striped picture is encoded, repacked and
 * compared with `isSamePng`, both by its pixels and after a small change. Then `clientSettings`
 * gets one valid set of settings, and each table row spoils it in its own way and names the
 * messages expected.
 */
import { createCanvas, loadImage } from '@napi-rs/canvas';
import { expect, test } from 'vitest';
import { encodePalette } from '../../world/content/png.ts';
import { isSamePng, repackPng } from './png.ts';
import { clientSettings } from './settings.ts';

test('repacking makes a picture smaller without changing it, and differently packed files of a picture are recognised as equal', async () => {
  const canvas = createCanvas(200, 100);
  const context = canvas.getContext('2d');
  // Each column has its own hue, since 7 and 360 share no factor. The stripes start at heights 0
  // to 39, so all end within the 100 rows.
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
  // The fill is still that of column 199, hue 1393 or 313 on the circle, while this pixel had hue
  // 0. One pixel must be enough to tell pictures apart.
  context.fillRect(0, 0, 1, 1);
  expect(isSamePng(packed, Buffer.from(encodePalette(canvas)))).toBe(false);
  expect(isSamePng(canvas.toBuffer('image/webp'), drawn)).toBe(false);
});

const server = { NAME: '一服', SERVER_IP: '203.0.113.7', SERVER_PORT: 8000, SERVER_ID: 1, PLATFORM: 'rain' };
const validSettings = {
  id: 'rain',
  CDN_URL: 'https://a/u/',
  WEB_CDN_URL: 'https://a/f/',
  REPORT_URL: 'https://a/faults?key=7',
  LOGIN_PASSWORD: 'shared',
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
  ['a gateway that a secure page can’t ask', { GATEWAY_URL: 'http://a/' }, ['GATEWAY_URL must begin with https:']],
  ['a relay without encryption', { RELAY_URL: 'ws://a/relay' }, ['RELAY_URL must']],
  ['two at once', { id: '', WEB_SITE: 'a' }, ['id must', 'WEB_SITE must']],
])('a release is refused for %s', (_, wrong, faults) => {
  // The unspoilt settings must pass, so that a refusal below can come only from `wrong`. Extra
  // fields such as the default title don't matter to `toMatchObject`.
  expect(clientSettings(validSettings, 'key')).toMatchObject({ ...validSettings, updateKey: 'key', isNative: true });
  const createSettings = () => clientSettings({ ...validSettings, ...wrong }, 'key');
  for (const fault of faults) expect(createSettings).toThrow(fault);
});
