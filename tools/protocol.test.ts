import { execFileSync } from 'node:child_process';
import { expect, test } from 'vitest';
import { neededConstants } from '../world/tables/global.ts';
import { readPage, withLists } from './protocolPage.ts';

interface Message {
  name: string;
  sent?: false;
  ignored?: true;
  automatic?: string;
  answer?: string;
}

const args = ['--import', 'tsx', 'tools/protocol.ts'];
const protocol = JSON.parse(execFileSync(process.execPath, args, { encoding: 'utf8', maxBuffer: 1 << 26 }));
const messages: Message[] = protocol.messages;

test('the printed protocol marks the messages that a server needs neither to handle nor to send', () => {
  const neverSent = messages.filter(({ sent }) => sent === false);
  expect(neverSent.filter(({ automatic, answer }) => automatic || answer)).toEqual([]);
  const isMarked = (name: string) => neverSent.some((one) => one.name === name);
  // No code creates the first one, and nothing calls the method that creates the second.
  expect(['ReqDevoteItemMessage', 'ReqStoreSplitItemMessage'].filter(isMarked)).toHaveLength(2);
  expect(['ReqSignToGameMessage', 'ReqBagToStoreMessage', 'WearEquipMessage'].filter(isMarked)).toEqual([]);
  const ignored = messages.filter((one) => one.ignored).map(({ name }) => name);
  expect(ignored).toContain('ResSendGuildStoreInfoMessage');
  expect(ignored).not.toContain('ResSessionCreateMessage');
});

test('the printed protocol says of each table what it is for', () => {
  const { tables } = protocol;
  expect(tables.length).toBeGreaterThan(0);
  expect(tables.filter(({ about }: { about?: string }) => !about)).toEqual([]);
});

test('the printed protocol has the constants that features need, and the enums that its notes name', () => {
  const { constants, enums, records, tables } = protocol;
  expect(constants.filter(({ needed }: { needed?: object }) => needed)).toHaveLength(neededConstants.length);
  const names = JSON.stringify([messages, records, tables]).match(/\b(Enum[A-Z]\w+|\w+Enum)\b/g);
  expect([...new Set(names)].filter((name) => !enums[name])).toEqual([]);
  expect(enums.EnumMoney).toMatchObject({ GOLD: -1, EXCHANGE: 509_011 });
});

test('the printed protocol has the numbers of the pictures and figures that its notes name, and no others', () => {
  const { pictures, tables } = protocol;
  const folders = JSON.stringify(tables).match(/\b(other|itemicon)[\w/]*(?=\/<number>\.png)|res\/animation[\w/-]+/g);
  expect(folders).toEqual(expect.arrayContaining(['other/touxian/word', 'res/animation/monster']));
  const isPrinted = (folder: string) => Object.keys(pictures).some((one) => one.startsWith(folder));
  expect(folders!.filter((folder) => !isPrinted(folder))).toEqual([]);
  expect(pictures['other/touxian/word']).toBe('1-9');
  expect(pictures).not.toHaveProperty(['res/font']);
});

test('docs/protocol.md has what the declarations say about messages: tools/protocolPage.ts writes it', () => {
  const page = readPage();
  expect(withLists(page)).toBe(page);
});
