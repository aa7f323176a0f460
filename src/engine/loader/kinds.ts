import { Fq } from '#engine/tool/fq';
import { Profiler } from '#engine/tool/profiler';
import { files } from '#platform/files';
import { post } from '#platform/mailbox';
import type { Point, Rect, Size } from '#platform/point';
import { frameCache, SpriteFrame } from '#platform/spriteFrame';
import { loadTexture, type Texture } from '#platform/texture';
import type { LoadArgs } from './loadCell';
import { WebFiles } from './webFiles';

interface FrameRecord {
  name: string;
  rect: Rect;
  rotated: boolean;
  offset: Point;
}

/** One action of a figure: its frames by stored direction, and how they play. */
export interface AnimationJson {
  frames: FrameRecord[];
  sourceSize: Size;
  mdirnum: number;
  mloop: string | number;
  minterval: number;
  blendMode: number;
}

export interface AnimationValue {
  frames: SpriteFrame[];
  animjson: AnimationJson;
}

interface AtlasJson {
  frames: (FrameRecord & { sourceSize: Size })[];
}

export type Done = (value: any) => void;
export type Fail = (line: string) => void;
export type Fetch = (url: string, args: LoadArgs | null, done: Done, fail: Fail) => void;

/** Descriptions outlive their pictures: reading them is the slow step of a first load. */
export const animCfgMap = new Map<string, AnimationJson>();

function ReadTexture(path: string, word: string, url: string, done: (texture: Texture) => void, fail: Fail): void {
  WebFiles.LoadCdnFile(path, () => {
    const Failed = (reason: string) => post(() => fail(`Error ${word}! URL:${url} info:${reason}`));
    if (files.exists(path)) loadTexture(files.urlOf(path), (texture) => post(() => done(texture)), Failed);
    else Failed('no such file');
  });
}

function ReadJson<T extends { frames: unknown[] }>(
  path: string,
  word: string,
  url: string,
  done: (json: T) => void,
  fail: Fail,
): void {
  WebFiles.LoadCdnFile(path, () =>
    files.readText(path, (text) => {
      let json: T;
      try {
        json = JSON.parse(text);
        if (!Array.isArray(json?.frames)) throw new Error('no frames');
      } catch (error) {
        fail(`Error ${word}! URL:${url} info:${(error as Error).message}`);
        return;
      }
      done(json);
    }),
  );
}

const LoadImage: Fetch = (url, _args, done, fail) => ReadTexture(url, 'LoadImage', url, done, fail);

const LoadBinary: Fetch = (url, _args, done, fail) =>
  WebFiles.LoadCdnFile(url, () => {
    if (files.exists(url)) files.readBytes(url, done, (reason) => fail(`Error LoadBinary! URL:${url} info:${reason}`));
    else fail(`Error LoadBinary! URL:${url}`);
  });

function CutAnimation(json: AnimationJson, texture: Texture): SpriteFrame[] {
  return json.frames.map(({ rect, rotated, offset }) => {
    const frame = new SpriteFrame(texture, { rect, rotated, offset, originalSize: json.sourceSize });
    frame.retain();
    return frame;
  });
}

const LoadAnimation: Fetch = (url, _args, done, fail) => {
  const Picture = (animjson: AnimationJson) =>
    ReadTexture(
      `${url}.png`,
      'LoadAnimationImg',
      url,
      (texture) => {
        Profiler.LogFight('SkillEffect.loadAnimationImg');
        const frames = CutAnimation(animjson, texture);
        Profiler.LogFight('SkillEffect.loadAnimationImg', true);
        done({ frames, animjson } satisfies AnimationValue);
      },
      fail,
    );
  const known = animCfgMap.get(url);
  if (known) Picture(known);
  else
    ReadJson<AnimationJson>(
      `${url}.json`,
      'LoadAnimationTxt',
      url,
      (json) => {
        animCfgMap.set(url, json);
        Picture(json);
      },
      fail,
    );
};

function CutAtlas(json: AtlasJson, texture: Texture, keyName: string): Record<string, SpriteFrame> {
  const frames: Record<string, SpriteFrame> = Object.create(null);
  for (const { name, rect, rotated, offset, sourceSize } of json.frames) {
    if (name in frames) continue;
    const fullName = `${keyName}/${name}`;
    const frame = new SpriteFrame(texture, { rect, rotated, offset, originalSize: sourceSize, name: fullName });
    frame.retain();
    frameCache.add(fullName, frame);
    frames[name] = frame;
  }
  return frames;
}

const LoadTexture: Fetch = (url, args, done, fail) =>
  ReadJson<AtlasJson>(
    `${url}.json`,
    'LoadTextureTxt',
    url,
    (json) =>
      ReadTexture(
        `${url}.png`,
        'LoadTextureImg',
        url,
        (texture) => done(CutAtlas(json, texture, args?.keyName ?? url)),
        fail,
      ),
    fail,
  );

/** What a sound request gives is the sound layer's matter; it tells it here. */
export const soundLoader = { load: (_url: string, _args: LoadArgs | null, done: Done): void => done(null) };

const LoadSound: Fetch = (url, args, done) => WebFiles.LoadCdnFile(url, () => soundLoader.load(url, args, done));

/** Words of the log lines, and the way to fetch, by kind. */
export const kinds: Record<number, { word: string; fetch: Fetch }> = {
  1: { word: 'LoadImage', fetch: LoadImage },
  2: { word: 'LoadBinary', fetch: LoadBinary },
  3: { word: 'LoadAnimationTxt', fetch: LoadAnimation },
  4: { word: 'LoadTextureTxt', fetch: LoadTexture },
  5: { word: 'LoadSound', fetch: LoadSound },
};

type BulkItem = string | { type: string; src?: string; name?: string };

/** Loaders of single files by extension, for bulk requests. */
export const extensions: Record<string, (path: string, done: Done, fail: Fail) => void> = {
  res: (path, done, fail) => files.readBytes(path, done, fail),
  json: (path, done) => files.readText(path, (text) => done(JSON.parse(text))),
  png: (path, done, fail) => loadTexture(files.urlOf(path), (texture) => post(() => done(texture)), fail),
};

export function LoadResIterator(item: BulkItem, index: number, done: Done, fail: () => void): void {
  const path = typeof item === 'string' ? item : (item.src ?? `${item.name}.${item.type.toLowerCase()}`);
  const type = (typeof item === 'string' ? (/\.(\w+)$/.exec(path)?.[1] ?? '') : item.type).toLowerCase();
  const load = extensions[type];
  if (!load) {
    Fq.Error(`loader for [.${type}] not exists!`);
    done(undefined);
    return;
  }
  WebFiles.LoadCdnFile(path, () =>
    load(path, done, (reason) => {
      Fq.Error(`Error _LoadResIterator! Index:${index} URL:${path} info:${reason}`);
      fail();
    }),
  );
}
