import { LoadMgr, LoadPriority_Common } from '#engine/loader/loadMgr';
import { ParticleRain } from '#engine/particle/particleRain';
import type { ParticleSystem } from '#engine/particle/particleSystem';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import { actions } from '#platform/actionRunner';
import { Clip } from '#platform/clip';
import { Draw } from '#platform/draw';
import { Node } from '#platform/node';
import { Sprite } from '#platform/sprite';
import { SpriteFrame } from '#platform/spriteFrame';
import type { Texture } from '#platform/texture';
import type { EffectName } from '../../../world/particles/effects.ts';
import type { Entries, Entry } from '../page';

const width = 1334;
const height = 750;
const panelGapPx = 7;
const stepSeconds = 0.016;

interface ShownEffect {
  /** The times after the effect's start at which it is shown, side by side. */
  shownAtSeconds: readonly number[];
  /** Pixels from the middle of the panel upward. */
  y?: number;
  isNight?: boolean;
}

/** Loads a part of a map as background, so that effects are judged on what is usually below them. */
const loadGround = (ground: Sprite): void =>
  void LoadMgr.LoadImage('res/map/1001/chunks/jx_2_2.jpg', null, LoadPriority_Common, {
    complete: (texture: Texture) => (ground.frame = new SpriteFrame(texture)),
  });

/** Shows an effect at several times, side by side. In a developer's own browser it keeps running. */
class EffectAtSeveralTimes extends Node {
  private _isWaiting = true;
  private readonly _systems: { system: ParticleSystem; elapsedSeconds: number }[] = [];

  constructor(name: EffectName, { shownAtSeconds: times, y = 0, isNight }: ShownEffect) {
    super();
    this.setContentSize(width, height);
    const panelWidth = Math.floor((width - panelGapPx * (times.length - 1)) / times.length);
    times.forEach((elapsedSeconds, i) => {
      const panel = new Clip();
      panel.setContentSize(panelWidth, height);
      panel.setPosition(i * (panelWidth + panelGapPx), 0);
      this.addChild(panel);
      const ground = new Sprite();
      ground.setPosition(panelWidth / 2 + 140, height / 2 + 100);
      panel.addChild(ground);
      loadGround(ground);
      if (isNight) panel.addChild(new Draw().rect(0, 0, panelWidth, height, { fill: 0x0c1426, opacity: 190 }));
      const system = Mgr.particleMgr.CreateAParticle(`${name}.pex`, panel);
      system.SetEmitterPos(panelWidth / 2, height / 2 + y);
      panel.addChild(system);
      this._systems.push({ system, elapsedSeconds });
    });
    this.scheduleUpdate();
  }

  override update(): void {
    if (!this._isWaiting && navigator.webdriver) return;
    Mgr.particleMgr.OnFrame();
    if (!this._isWaiting || !this._systems.every(({ system }) => system.isInit)) return;
    this._isWaiting = false;
    for (const { system, elapsedSeconds } of this._systems) {
      system.Start();
      system.UpdateSpace();
      for (let time = 0; time < elapsedSeconds; time += stepSeconds) system.OnFrame(stepSeconds);
    }
  }

  override destroy(): void {
    for (const { system } of this._systems) Mgr.particleMgr.RemoveASystem(system.id);
    super.destroy();
  }
}

const effects: Record<EffectName, ShownEffect> = {
  embers: { shownAtSeconds: [0.2, 1, 3], y: -60 },
  petals: { shownAtSeconds: [0.1, 1.5, 5], y: 60 },
  mist: { shownAtSeconds: [0.1, 2, 6], y: -100 },
  swordlight: { shownAtSeconds: [0.12, 0.25, 0.45] },
  healing: { shownAtSeconds: [0.3, 1, 2.5], y: -60 },
  fireworks: { shownAtSeconds: [0.35, 1.3, 2.2], isNight: true },
  leaves: { shownAtSeconds: [0.1, 1.5, 5] },
  forge: { shownAtSeconds: [0.2, 0.45, 1.5], y: -60 },
  gather: { shownAtSeconds: [0.1, 0.8, 2] },
  swords: { shownAtSeconds: [0.2, 1, 4] },
  ripples: { shownAtSeconds: [0.1, 0.5, 2], y: 130 },
  ink: { shownAtSeconds: [0.3, 1.2, 2.4] },
  fireflies: { shownAtSeconds: [0.1, 1.5, 4], isNight: true },
  ascend: { shownAtSeconds: [0.25, 0.7, 1.4], y: -100 },
};

/** Rain or snow over the whole window, after the first second. */
class Weather extends Node {
  private readonly _weather: ParticleRain;

  constructor(startWeather: (weather: ParticleRain) => void) {
    super();
    this.setContentSize(width, height);
    const ground = new Sprite();
    ground.setPosition(width / 2, height / 2);
    ground.scale = 1.4;
    this.addChild(ground);
    loadGround(ground);
    const middle = { x: width / 2, y: height / 2 };
    this._weather = new ParticleRain(
      () => middle,
      (drop) => this.addChild(drop),
    );
    startWeather(this._weather);
  }

  /** Advances the weather by 1.5 seconds, so that drops are everywhere. */
  override onEnter(): void {
    for (let wave = 0; wave < 5; wave++) {
      TimerUtil.OnFrame(0.3);
      actions.step(0.3);
    }
  }

  override destroy(): void {
    this._weather.StopPlay();
    super.destroy();
  }
}

export default {
  ...Object.fromEntries(
    Object.entries(effects).map(([name, shown]): [string, Entry] => [
      name,
      () => new EffectAtSeveralTimes(name as EffectName, shown),
    ]),
  ),
  rain: () => new Weather((weather) => weather.PlayRain()),
  snow: () => new Weather((weather) => weather.PlaySnow()),
} satisfies Entries;
