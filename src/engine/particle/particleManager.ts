/*
 * Keeps the running particle systems and the files they share. CreateAParticle sets a system up at
 * once if its configuration and textures are cached; otherwise the system waits while the
 * configuration is loaded, and then the textures named in it. Arriving files raise a flag, on
 * which the next OnFrame sets up the waiting systems that now have everything. The same frame
 * steps the listed systems by a fixed time and afterwards removes those that are finished or
 * destroyed. Caches and refusals are kept by name until the next Init.
 */
import { LoadMgr, LoadPriority_Common } from '#engine/loader/loadMgr';
import { Inflate } from '#engine/net/inflate';
import { TimerUtil } from '#engine/utils/timerUtil';
import { assign } from '#platform/assign';
import { logError } from '#platform/log';
import type { Node } from '#platform/node';
import type { Texture } from '#platform/texture';
import { ParseUtil } from './parseUtil';
import { ParticleSystem } from './particleSystem';

/**
 * The limit on emit rates in particleProperty.ts is worked out from the same 0.016, so the two
 * must change together.
 */
const stepSeconds = 0.016;

/** Throws if a texture's path leads out of the game's files, since configurations come from outside. */
function CheckPath(path: string): void {
  // Counts how many folders deep the path is. "res/particle/image/../../../a.png" goes 1, 2, 3, 2,
  // 1, 0 and is refused at 0, although it would go down again after that. A path that starts with
  // a slash is refused at once.
  let depth = 0;
  for (const part of path.split('/')) {
    depth += part === '..' ? -1 : part === '.' || part === '' ? 0 : 1;
    // A backslash or an escape such as %2e%2e could lead upward without being counted, and a colon
    // could start a url with another host.
    if (depth < 1 || /[\\:?#%]/.test(part)) throw new Error(`its texture "${path}" lies outside "res"`);
  }
}

/** Configurations have one byte per character. */
function Latin1Text(bytes: Uint8Array): string {
  let text = '';
  for (const byte of bytes) text += String.fromCharCode(byte);
  return text;
}

/** Plays particle effects: loads their files, moves them in equal small steps, and removes them at their end. */
export const ParticleManager = {
  bDispose: false,
  sRootPath: '',
  _systems: [] as ParticleSystem[],
  _pending: [] as ParticleSystem[],
  _finished: [] as ParticleSystem[],
  _configs: new Map<string, string>(),
  _textures: new Map<string, Texture>(),
  /** Configurations that can't be used; each has been reported. */
  _refused: new Set<string>(),
  /** A file has loaded since the last `_InitLoadedSystems`. */
  _hasLoadedFiles: false,
  _idCounter: 0,
  _lastTime: 0,
  _secondsSinceStep: 0,

  Init(rootPath: string) {
    // Systems go before the textures, which they may still be using.
    for (const system of ParticleManager._systems) system.Dispose();
    for (const texture of ParticleManager._textures.values()) texture.release();
    assign(ParticleManager, { _systems: [], _pending: [], _finished: [] });
    for (const cache of ['_configs', '_textures', '_refused'] as const) ParticleManager[cache].clear();
    // Ids begin at 1 again, so an id kept from before Init may come to mean another system.
    ParticleManager._idCounter = ParticleManager._lastTime = ParticleManager._secondsSinceStep = 0;
    ParticleManager.SetRootPath(rootPath);
    return ParticleManager;
  },

  /** At most one step a frame: a slow machine shows slower particles, not fewer frames. */
  OnFrame(): void {
    const now = TimerUtil.GetTimer();
    // In the first frame the last time is 0 and now stands in for it, which gives a difference of
    // 0 instead of the whole time on the clock.
    ParticleManager._secondsSinceStep += (now - (ParticleManager._lastTime || now)) * 0.001;
    ParticleManager._lastTime = now;
    if (ParticleManager._hasLoadedFiles) ParticleManager._InitLoadedSystems();
    const isStepDue = ParticleManager._secondsSinceStep > stepSeconds;
    // The surplus is dropped, not carried over: after 40 ms one step of 16 ms runs and 24 ms are
    // forgotten.
    if (isStepDue) ParticleManager._secondsSinceStep = 0;
    for (const system of ParticleManager._systems) {
      if (system.destroyed) ParticleManager._finished.push(system);
      system.UpdateSpace();
      if (isStepDue) ParticleManager._StepSystem(system);
    }
    // After the loop, which must not change its own list.
    for (const { id } of ParticleManager._finished.splice(0)) ParticleManager.RemoveASystem(id);
  },

  // An error ends only the system that threw it; the loop in OnFrame goes on with the next one.
  _StepSystem(system: ParticleSystem): void {
    try {
      system.OnFrame(stepSeconds);
    } catch (error) {
      system.Stop();
      logError(`particle system ${system.name} stops: ${(error as Error).message}`);
    }
  },

  _InitLoadedSystems(): void {
    // Cleared before the work, so that a file added meanwhile is noticed in the next frame.
    ParticleManager._hasLoadedFiles = false;
    ParticleManager._pending = ParticleManager._pending.filter((system) => {
      // A system removed while it waited is no longer in the list and must not be set up.
      if (!ParticleManager._systems.includes(system) || ParticleManager._refused.has(system.name)) return false;
      const text = ParticleManager._configs.get(system.name);
      // Waits on while the configuration or one of its textures is missing.
      if (text === undefined || ParticleManager.GetUnLoadImage(text).length) return true;
      ParticleManager._InitSystem(system, text);
      return false;
    });
  },

  // An error refuses the name and not just this system, so later effects with that name are not
  // set up either.
  _InitSystem(system: ParticleSystem, text: string): void {
    try {
      system.Init(text, ParticleManager.GetParticleTexture);
    } catch (error) {
      ParticleManager._RefuseConfig(system.name, error as Error);
    }
  },

  /** Logs a configuration that can't be used, once. */
  _RefuseConfig(name: string, { message }: Error): void {
    if (!ParticleManager._refused.has(name)) logError(`particle configuration ${name} is refused: ${message}`);
    ParticleManager._refused.add(name);
  },

  /** Creates an effect. The caller adds it to a node and starts it; it plays as soon as its files have loaded. */
  CreateAParticle(name: string, referenceNode: Node): ParticleSystem {
    const system = new ParticleSystem(name, ++ParticleManager._idCounter, referenceNode);
    // Only noted here, because the call can come in the middle of OnFrame's loop, where a removal
    // would shift the list.
    system.SetCallBack((finished) => ParticleManager._finished.push(finished));
    ParticleManager._systems.push(system);
    // The check itself can refuse the name, so refusal is tested after it. A refused system stays
    // listed but doesn't wait for files.
    if (ParticleManager.CheckInitAParticle(name))
      ParticleManager._InitSystem(system, ParticleManager._configs.get(name)!);
    else if (!ParticleManager._refused.has(name)) ParticleManager._pending.push(system);
    return system;
  },

  /** Returns true if the configuration and its textures have loaded, and otherwise loads what is missing. */
  CheckInitAParticle(name: string): boolean {
    if (ParticleManager._refused.has(name)) return false;
    const text = ParticleManager._configs.get(name);
    if (text === undefined) {
      ParticleManager._LoadConfig(name);
      return false;
    }
    return ParticleManager._LoadTextures(name, text);
  },

  _LoadConfig(name: string): void {
    LoadMgr.LoadBinary(ParticleManager.ToRelativeXMLPath(name), ParticleManager, LoadPriority_Common, {
      complete(bytes: Uint8Array) {
        try {
          const text = Latin1Text(Inflate(bytes));
          // Stored even if textures are still to come. If they are all cached already, the flag
          // set by this call is what gets the waiting systems set up.
          ParticleManager.AddXmlConfig(name, text);
          ParticleManager._LoadTextures(name, text);
        } catch (error) {
          ParticleManager._RefuseConfig(name, error as Error);
        }
      },
    });
  },

  /** Loads missing textures. Returns true if there are none. */
  _LoadTextures(name: string, text: string): boolean {
    try {
      if (!ParseUtil.GetAllTexturePath(text)) throw new Error('an emitter has no texture');
      const missing = ParticleManager.GetUnLoadImage(text);
      // All paths are checked before the first request, so a configuration with one bad path loads
      // none of its pictures.
      for (const texture of missing) CheckPath(ParticleManager.ToRelativeTexPath(texture));
      for (const texture of missing)
        LoadMgr.LoadImage(ParticleManager.ToRelativeTexPath(texture), ParticleManager, LoadPriority_Common, {
          // Stored under the name used in the configuration, not under the full path, since
          // look-ups use that name.
          complete: (loaded: Texture) => ParticleManager.AddTexture(texture, loaded),
        });
      return missing.length === 0;
    } catch (error) {
      ParticleManager._RefuseConfig(name, error as Error);
      return false;
    }
  },

  RemoveASystem(id: number): void {
    const at = ParticleManager._systems.findIndex((system) => system.id === id);
    // An unknown id does nothing, so a system may be reported as finished twice.
    if (at >= 0) ParticleManager._systems.splice(at, 1)[0].Dispose();
  },

  GetASystem: (id: number): ParticleSystem | undefined => ParticleManager._systems.find((system) => system.id === id),

  AddXmlConfig(name: string, text: string | null | undefined): void {
    if (text == null) return;
    ParticleManager._configs.set(name, text);
    ParticleManager._hasLoadedFiles = true;
  },

  GetXmlConfig: (name: string): string | undefined => ParticleManager._configs.get(name),
  GetParticleConfig: (name: string): string | undefined => ParticleManager._configs.get(name),

  AddTexture(name: string, texture: Texture | null | undefined): void {
    // The same texture again must not be retained a second time: the cache holds one reference to
    // each entry and gives back one, here on replacement or in Init.
    if (!texture || ParticleManager._textures.get(name) === texture) return;
    texture.retain();
    ParticleManager._textures.get(name)?.release();
    ParticleManager._textures.set(name, texture);
    ParticleManager._hasLoadedFiles = true;
  },

  GetParticleTexture: (name: string): Texture | undefined => ParticleManager._textures.get(name),

  /** Returns the names of a configuration's textures that haven't loaded yet. */
  GetUnLoadImage: (text: string): string[] =>
    (ParseUtil.GetAllTexturePath(text) ?? []).filter((name) => !ParticleManager._textures.has(name)),

  // Names may bring the folder with them: with the root "res/particle/", both "a.pex" and
  // "xml/a.pex" become "res/particle/xml/a.pex". The root needs its own final slash.
  ToRelativeXMLPath: (name: string): string =>
    `${ParticleManager.sRootPath}${name.includes('xml/') ? '' : 'xml/'}${name}`,

  ToRelativeTexPath: (name: string): string =>
    `${ParticleManager.sRootPath}${name.includes('image/') ? '' : 'image/'}${name}`,

  SetRootPath(rootPath: string): void {
    ParticleManager.sRootPath = rootPath;
  },

  GetRootPath: (): string => ParticleManager.sRootPath,
};
