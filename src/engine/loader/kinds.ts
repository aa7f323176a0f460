import { Fq } from '#engine/tool/fq';
import { Profiler } from '#engine/tool/profiler';
import { post } from '#platform/callbackQueue';
import { files } from '#platform/files';
import type { Point, Rect, Size } from '#platform/point';
import { frameCache, SpriteFrame } from '#platform/spriteFrame';
import { loadTexture, type Texture } from '#platform/texture';
import type { LoadArgs } from './loadCell';
import { LoadType } from './resCache';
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
  sways?: boolean;
}

export interface LoadedAnimation {
  frames: SpriteFrame[];
  animjson: AnimationJson;
}

interface AtlasJson {
  frames: (FrameRecord & { sourceSize: Size })[];
}

export type Done = (value: any) => void;
/** Called with a line for the log. */
export type Fail = (line: string) => void;
export type Fetch = (url: string, args: LoadArgs | null, done: Done, fail: Fail) => void;

/**
 * Descriptions of animations and atlases by url. They stay when the pictures are released, since reading them is slow.
 */
export const animCfgMap = new Map<string, AnimationJson>();
const atlasCfgMap = new Map<string, AtlasJson>();

/** Fetches and decodes a picture. */
function FetchPicture(path: string, done: (texture: Texture) => void, fail: Fail): void {
  const Read = (unreadable: Fail) => {
    if (files.exists(path))
      loadTexture(
        files.urlOf(path),
        (texture) => post(() => done(texture)),
        (reason) => post(() => unreadable(reason)),
      );
    else fail('no such file');
  };
  WebFiles.ReadCdnFile(path, Read, fail);
}

/** Converts a picture with `make`. The texture is destroyed unless `done` retains it. */
function ConvertPicture<T>(texture: Texture, make: (texture: Texture) => T, done: (value: T) => void, fail: Fail) {
  texture.retain();
  try {
    const value = Try(() => make(texture), fail);
    if (value) done(value);
  } finally {
    texture.release();
  }
}

/** Calls `make`; an error in the file's content is passed to `fail`. */
function Try<T>(make: () => T, fail: Fail): T | undefined {
  try {
    return make();
  } catch (error) {
    fail((error as Error).message);
    return undefined;
  }
}

/** Reads the description of a picture's frames, unless `known` has it. */
function ReadFrames<T extends { frames: unknown[] }>(
  url: string,
  known: Map<string, T>,
  done: (json: T) => void,
  fail: Fail,
): void {
  const path = `${url}.json`;
  const Read = (unreadable: Fail) =>
    files.readText(path, (text) => {
      const json = Try(() => {
        if (!text) throw new Error('no such file');
        const read = JSON.parse(text) as T;
        if (!Array.isArray(read?.frames)) throw new Error('no frames');
        return read;
      }, unreadable);
      if (!json) return;
      known.set(url, json);
      done(json);
    });
  const knownJson = known.get(url);
  if (knownJson) done(knownJson);
  else WebFiles.ReadCdnFile(path, Read, fail);
}

/**
 * Reads a picture and the description of its frames, and converts them with `make`. If the picture is known to exist,
 * it is fetched at the same time as its description: waiting for the server takes longer than the transfer.
 */
function ReadFramedPicture<Json extends { frames: unknown[] }, T>(
  url: string,
  known: Map<string, Json>,
  make: (json: Json, texture: Texture) => T,
  done: (value: T) => void,
  failures: { text: Fail; image: Fail },
): void {
  const path = `${url}.png`;
  const isKnown = WebFiles.IsKnown(path);
  /** Undefined while it is loading, null if it can't be read. */
  let json: Json | null | undefined;
  /** Undefined while it is loading, the reason if it can't be read. */
  let picture: Texture | string | undefined;
  const Finish = () => {
    if (json === undefined || picture === undefined) return;
    if (typeof picture === 'string') {
      if (json) failures.image(picture);
    } else if (json) ConvertPicture(picture, make.bind(null, json), done, failures.image);
    else picture.release();
  };
  const LoadPicture = () => {
    const OnEnded = (result: Texture | string) => {
      picture = result;
      Finish();
    };
    FetchPicture(path, OnEnded, OnEnded);
  };
  const OnDescribed = (read: Json) => {
    json = read;
    if (isKnown) Finish();
    else LoadPicture();
  };
  const OnTextFailed: Fail = (reason) => {
    json = null;
    Finish();
    failures.text(reason);
  };
  ReadFrames(url, known, OnDescribed, OnTextFailed);
  if (isKnown) LoadPicture();
}

const LoadImage: Fetch = (url, _args, done, fail) => {
  const OnFailed: Fail = (reason) => fail(`Error LoadImage! URL:${url} info:${reason}`);
  FetchPicture(url, (texture) => ConvertPicture(texture, () => texture, done, OnFailed), OnFailed);
};

const LoadBinary: Fetch = (url, _args, done, fail) =>
  WebFiles.ReadCdnFile(
    url,
    (unreadable) => {
      if (files.exists(url)) files.readBytes(url, done, unreadable);
      else fail(`Error LoadBinary! URL:${url}`);
    },
    (reason) => fail(`Error LoadBinary! URL:${url} info:${reason}`),
  );

function CreateAnimation(animjson: AnimationJson, texture: Texture): LoadedAnimation {
  const { frames, sourceSize: originalSize } = animjson;
  Profiler.LogFight('SkillEffect.loadAnimationImg');
  try {
    const createFrame = ({ rect, rotated, offset }: FrameRecord) =>
      new SpriteFrame(texture, { rect, rotated, offset, originalSize });
    return { frames: frames.map(createFrame), animjson };
  } finally {
    Profiler.LogFight('SkillEffect.loadAnimationImg', true);
  }
}

const LoadAnimation: Fetch = (url, _args, done, fail) =>
  ReadFramedPicture(url, animCfgMap, CreateAnimation, done, {
    text: (reason) => fail(`Error LoadAnimationTxt! URL:${url} info:${reason}`),
    image: (reason) => fail(`Error LoadAnimationImg! URL:${url} info:${reason}`),
  });

/** Returns the frames by their names in the atlas, and adds them to `frameCache` by their full names. */
function CreateAtlasFrames(
  { frames: list }: AtlasJson,
  texture: Texture,
  keyName: string,
): Record<string, SpriteFrame> {
  const frames: Record<string, SpriteFrame> = Object.create(null);
  for (const { name, rect, rotated, offset, sourceSize } of list)
    frames[name] ??= new SpriteFrame(texture, {
      ...{ rect, rotated, offset },
      originalSize: sourceSize,
      name: `${keyName}/${name}`,
    });
  for (const frame of Object.values(frames)) frameCache.add(frame.name, frame);
  return frames;
}

const LoadTexture: Fetch = (url, args, done, fail) =>
  ReadFramedPicture(url, atlasCfgMap, (json, texture) => CreateAtlasFrames(json, texture, args?.keyName ?? url), done, {
    text: (reason) => fail(`Error LoadTextureTxt! URL:${url} info:${reason}`),
    image: (reason) => fail(`Error LoadTextureImg! URL:${url} info:${reason}`),
  });

/** The sound layer replaces this by its own loader. */
export const audioLoader: { load: Fetch } = { load: (_url, _args, done) => done(null) };

const LoadSound: Fetch = (url, args, done, fail) =>
  WebFiles.ReadCdnFile(
    url,
    (unreadable) => {
      if (files.exists(url)) audioLoader.load(url, args, done, unreadable);
      else fail(`Error LoadSound! URL:${url}`);
    },
    (reason) => fail(`Error LoadSound! URL:${url} info:${reason}`),
    true,
  );

/** By `LoadType`. Lists of files have a loader of their own. */
export const fileLoaders: Record<number, { logName: string; fetch: Fetch }> = {
  [LoadType.Image]: { logName: 'LoadImage', fetch: LoadImage },
  [LoadType.Binary]: { logName: 'LoadBinary', fetch: LoadBinary },
  [LoadType.Animation]: { logName: 'LoadAnimationTxt', fetch: LoadAnimation },
  [LoadType.Texture]: { logName: 'LoadTextureTxt', fetch: LoadTexture },
  [LoadType.Sound]: { logName: 'LoadSound', fetch: LoadSound },
};

/** One file of a list: by its path, or by its name and type. */
export type BulkItem = string | { type: string; src?: string; name?: string };

/** How the files of a list are read, by their extension. */
const bulkLoaders: Record<string, typeof files.readBytes> = { '.res': files.readBytes };

export const BulkItemPath = (item: BulkItem): string =>
  typeof item === 'string' ? item : (item.src ?? `${item.name ?? ''}.${item.type.toLowerCase()}`);

export function LoadBulkItem(item: BulkItem, index: number, done: Done, fail: () => void): void {
  const path = BulkItemPath(item);
  const type = typeof item === 'string' ? (/\.\w+$/.exec(path)?.[0] ?? '') : `.${item.type}`;
  const load = bulkLoaders[type.toLowerCase()];
  if (!load) {
    Fq.Error(`loader for [${type}] not exists!`);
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
