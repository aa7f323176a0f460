/*
 * Loads the configuration pack at the start, hands each body to its table still compressed, and
 * then lets GlobalParse pass the constants to their owners. LoadData must have completed before
 * the getters at the end can find rows. A pack that can't be read ends in the same error callback
 * as a failed download, so the caller has one path for trying again.
 */
import { LoadMgr, LoadPriority_Common } from '#engine/loader/loadMgr';
import { WebFiles } from '#engine/loader/webFiles';
import { BinStream } from '#engine/net/binStream';
import { Inflate } from '#engine/net/inflate';
import { Fq } from '#engine/tool/fq';
import { ErrorText } from '#engine/tool/toolBase';
import { Q_global, Q_lan } from './bean/global';
import { tables } from './bean/index';
import { Q_role_random_name } from './bean/screens';
import { Q_skill_model } from './bean/skills';
import { Q_zone } from './bean/zones';
import { clientTables } from './clientTables';
import { GlobalParse } from './globalParse';
import { ReadPack } from './table';

interface LoadCallbacks {
  target: unknown;
  fComplete: () => void;
  fError: () => void;
  fProgress: (name: string, max: number, cur: number) => void;
}

const packFile = 'res/data/configGmData.res';
const namesFile = 'res/data/q_role_random_name.res';

/**
 * Entries of the pack are looked up here by name. Tables outside clientTables are left out, so
 * their bodies are dropped and they stay empty.
 */
const tablesByName = new Map(
  tables.filter((table) => clientTables.has(table.packName)).map((table) => [table.packName, table]),
);

/** The configuration tables. They come in one pack at the start; each is parsed when it is first read. */
export const GameDataMgr = {
  Init() {
    return GameDataMgr;
  },

  LoadData(
    target: unknown,
    fComplete: LoadCallbacks['fComplete'],
    fError: LoadCallbacks['fError'],
    fProgress: LoadCallbacks['fProgress'],
  ): void {
    const callbacks: LoadCallbacks = { target, fComplete, fError, fProgress };
    LoadMgr.LoadBinary(packFile, GameDataMgr, LoadPriority_Common, {
      complete: GameDataMgr._LoadPackDataComplete,
      completeParam: callbacks,
      error: GameDataMgr._LoadPackDataError,
      errorParam: callbacks,
      // The tables keep the data themselves, and after a damaged file the next try must load it again.
      cache: false,
    });
    // The names come in a file of their own that is a single compressed table. Neither completion
    // nor the error callback depends on it.
    LoadMgr.LoadBinary(namesFile, GameDataMgr, LoadPriority_Common, {
      complete: (bytes: Uint8Array) => Q_role_random_name.SetData(new BinStream(Inflate(bytes))),
      cache: false,
    });
  },

  _LoadPackDataComplete(bytes: Uint8Array, args: LoadCallbacks): void {
    try {
      for (const [name, body] of ReadPack(bytes)) GameDataMgr._AddConfigData(name, body);
      // Needs the body of q_global, so it comes after the loop. Inside the try, unreadable
      // constants count as a damaged pack.
      GlobalParse.Init();
    } catch (error) {
      Fq.Error(ErrorText(`${packFile} cannot be read:`, error));
      // Otherwise the next try could get the same damaged bytes from the stored copy.
      WebFiles.RemoveCopy(packFile);
      GameDataMgr._LoadPackDataError(args);
      return;
    }
    // Outside the try, so that an exception thrown by the caller's own callbacks isn't taken for a
    // damaged pack.
    args.fProgress.call(args.target, '', 1, 1);
    args.fComplete.call(args.target);
  },

  _LoadPackDataError({ target, fError }: LoadCallbacks): void {
    fError.call(target);
  },

  _AddConfigData(name: string | null, body: Uint8Array): void {
    tablesByName.get(name ?? '')?.SetCompressedBody(body);
  },

  GetConfig: (id: number) => Q_global.Get(id),
  GetZoneData: (id: number) => Q_zone.Get(id),
  GetZoneList: () => Q_zone.GetList(),
  // Rows are keyed by skill and level: skill 12 without a level reads 12_1, but level 0 is kept
  // and reads 12_0.
  GetSkillModel: (id: number, level?: number | null) => Q_skill_model.Get(`${id}_${level ?? 1}`),
  GetServerLanguage: (id: number) => Q_lan.Get(id),
  GetServerLanguageStr: (id: number) => id,
};
