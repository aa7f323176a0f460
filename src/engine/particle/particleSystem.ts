/*
 * Turns an XML configuration into emitters and drives them together. Init fills the list through
 * AddAEmitter, which hangs each emitter's render node under one shared Space, so that drawn
 * particles follow the reference node rather than this one. Start, Stop and OnFrame then pass on
 * to the emitters in the list. Start may come before Init: isNeedStart remembers it, and Init
 * makes up for it.
 */
import { Node } from '#platform/node';
import { Space } from '#platform/space';
import type { Texture } from '#platform/texture';
import { ParseUtil } from './parseUtil';
import { ParticleEmitter } from './particleEmitter';
import type { XmlElement } from './xmlElement';

/**
 * Plays one particle configuration. Its particles use the coordinates of `referenceNode`, its parent or another
 * ancestor: if a node between the two moves, they stay behind as a trail.
 */
export class ParticleSystem extends Node {
  isInit = false;
  isNeedStart = false;
  isPlaying = false;
  private _callBack: ((system: ParticleSystem) => void) | null = null;
  private readonly _emitters: ParticleEmitter[] = [];
  private readonly _space: Space;

  constructor(
    name: string,
    public id: number,
    referenceNode: Node,
  ) {
    super();
    this.name = name;
    this._space = new Space(referenceNode);
    this.addChild(this._space);
  }

  SetCallBack(callBack: (system: ParticleSystem) => void): void {
    this._callBack = callBack;
  }

  /** Creates all emitters of the configuration, or throws and creates none. */
  Init(text: string, textureOf: (name: string) => Texture | undefined): void {
    try {
      for (const element of ParseUtil.GetXmlParser(text).FindAll(ParseUtil.NODE_NAME_EMITER)) {
        const name = ParseUtil.GetXmlNodeValue(element, ParseUtil.NODE_TEXTURE);
        const texture = textureOf(name);
        if (!texture) throw new Error(`parseConfig emitter no texture,${name}`);
        this.AddAEmitter(element, texture);
      }
    } catch (error) {
      // Emptying the list with splice keeps disposed emitters out of reach of a later Start or
      // OnFrame.
      for (const emitter of this._emitters.splice(0)) emitter.Dispose();
      throw error;
    }
    // Has to be set before Start runs, because Start derives isNeedStart from it.
    this.isInit = true;
    if (this.isNeedStart) this.Start();
  }

  /** Adds an emitter, and replaces one of the same name. */
  AddAEmitter(element: XmlElement, texture: Texture): void {
    const emitter = new ParticleEmitter(element, texture);
    // Must come before the push: without an older namesake, the search would find the new emitter
    // itself and dispose it.
    this.RemoveAEmitter(emitter.name);
    this._emitters.push(emitter);
    this._space.addChild(emitter.renderNode);
    emitter.SetCompleteCallBack(() => {
      // While one of three emitters is still emitting, the completion of another is passed over.
      if (!this._emitters.some(({ isEmitting }) => isEmitting)) this._callBack?.(this);
    });
  }

  RemoveAEmitter(name: string): void {
    const at = this._emitters.findIndex((emitter) => emitter.name === name);
    // The check matters, since splice(-1, 1) would take out the last emitter.
    if (at >= 0) this._emitters.splice(at, 1)[0].Dispose();
  }

  GetEmitter(name: string): ParticleEmitter | undefined {
    return this._emitters.find((emitter) => emitter.name === name);
  }

  GetEmitters(): readonly ParticleEmitter[] {
    // This is the live list, not a copy: later additions and removals show up in it.
    return this._emitters;
  }

  SetEmitterPos(x: number, y: number): void {
    this.setPosition(x, y);
  }

  Start(): void {
    this.isPlaying = true;
    this.isNeedStart = !this.isInit;
    for (const emitter of this._emitters) emitter.Start();
  }

  Stop(): void {
    // Also drops a pending start, so that Init doesn't begin to play after a Stop.
    this.isPlaying = this.isNeedStart = false;
    for (const emitter of this._emitters) emitter.Stop();
  }

  /** Called in every frame, since the nodes around it may have moved. */
  UpdateSpace(): void {
    if (this.isPlaying && this.parent) this._space.follow();
  }

  OnFrame(seconds: number): void {
    if (!this.isInit || !this.parent || !this.isPlaying) return;
    for (const emitter of this._emitters) {
      // Handed over before the emitter's step, so that the step finds this frame's origin and not
      // the previous one.
      emitter.emitterX = this._space.originX;
      emitter.emitterY = this._space.originY;
      emitter.OnFrame(seconds);
    }
  }

  Dispose(): void {
    for (const emitter of this._emitters.splice(0)) emitter.Dispose();
    this.destroy();
  }
}
