import { curves, ease, forever, frames, moveBy, sequence } from '#platform/action';
import { director } from '#platform/director';
import { events } from '#platform/events';
import { log, logError } from '#platform/log';
import { Node } from '#platform/node';
import { Scene } from '#platform/scene';
import { Sprite } from '#platform/sprite';
import type { BootPictures } from './bootPictures';
import { GameConfig } from './gameConfig';
import { HotUpdatePanel } from './hotUpdatePanel';

/** The game, as the boot scene starts it when all of the program's units are loaded. */
export interface Game {
  GameStart(stage: GameRootScene): void;
  OnFrame(dt: number): void;
}

/** Finds and loads the program's units. The last one contains the game. */
export interface UnitLoader {
  /** Returns the units in load order, or a promise of them if the list must be loaded first. */
  GetUnits(isRelease: boolean): string[] | Promise<string[]>;
  LoadUnits(units: string[]): void | Promise<void>;
  GetGame(): Game;
}

/** Frame interval in milliseconds while loading: few frames, so that loading gets the processor. */
const loadingFrameMs = 16;
const unitsPerSlice = 50;
const maxLoadMsPerFrame = 100;

/**
 * The lanterns: name, offset from the background's centre, z order, rise in pixels, and seconds for each rise and fall.
 */
const lanterns: [name: string, x: number, y: number, z: number, rise: number, time: number][] = [
  ['1', -190, 17, 7, 6, 3],
  ['2', 216, 5, 6, 6, 2.5],
  ['3', 352, 37, 5, 10, 3],
  ['4', -279, 35, 4, 8, 3.5],
  ['5', -352, 54, 3, 8, 3],
  ['6', 278, 41, 2, 10, 3.5],
  ['7', -27, 64, 1, 10, 4],
];

const CreateRise = (time: number, rise: number) => ease(moveBy(time, 0, rise), curves.sineInOut);

export type LoadBackground = Sprite & { parts: Node };

/**
 * The first and only scene: shows the loading screen, updates the client, loads the program, and then runs the game
 * frame by frame.
 */
export class GameRootScene extends Scene {
  bRelease = false;
  loadBg!: LoadBackground;
  hotUpdatePanel!: HotUpdatePanel;
  _jsList: string[] = [];
  _loadJsIndex = 0;
  private _game: Game | null = null;
  private _isLoading = false;

  constructor(
    private readonly _units: UnitLoader,
    private readonly _pictures: BootPictures,
  ) {
    super();
  }

  override onEnter(): void {
    super.onEnter();
    director.isFrameRateShown = GameConfig.type === 0;
    director.minFrameMs = loadingFrameMs;
    // biome-ignore lint/plugin: adds members
    this.loadBg = Object.assign(new Sprite(this._pictures.frame('bg.jpg')), { parts: new Node() });
    this.addChild(this.loadBg);
    this._FitBackground();
    events.on('resize', () => this._FitBackground(), this);
    this.InitLoadAnimation();
    this.hotUpdatePanel = new HotUpdatePanel(this._pictures, () => this.LoadGameScript());
    this.addChild(this.hotUpdatePanel);
  }

  /** Scales the background so that it covers windows of any shape. */
  private _FitBackground(): void {
    const { loadBg } = this;
    const { winWidth, winHeight } = director;
    loadBg.scale = Math.max(1, winWidth / loadBg.width, winHeight / loadBg.height);
    if (loadBg.parent === this) loadBg.setPosition(winWidth / 2, winHeight / 2);
  }

  /** Changes the picture behind the login or loading screen, with or without the animated logo. */
  SetLoadBackground(name: 'bg' | 'bg2', isAnimated: boolean): void {
    this.loadBg.frame = this._pictures.frame(`${name}.jpg`);
    this.loadBg.parts.visible = isAnimated;
  }

  InitLoadAnimation(): void {
    const { parts } = this.loadBg;
    parts.setPosition(this.loadBg.width / 2, this.loadBg.height / 2);
    this.loadBg.addChild(parts);
    const logo = new Sprite(this._pictures.frame('loadpart/logo.png'));
    logo.setPosition(12, -155);
    parts.addChild(logo, 8);
    const glow = new Sprite();
    glow.setPosition(logo.width / 2, logo.height / 2);
    glow.scale = 2;
    glow.blend = 'add';
    const shine = Array.from({ length: 10 }, (_, i) => this._pictures.frame(`logoeffect/0000${i}.png`));
    glow.runAction(forever(frames(shine, 0.08)));
    logo.addChild(glow);
    for (const [name, x, y, z, rise, time] of lanterns) {
      const part = new Sprite(this._pictures.frame(`loadpart/${name}.png`));
      part.setPosition(x, y);
      part.runAction(forever(sequence(CreateRise(time, rise), CreateRise(time, -rise))));
      parts.addChild(part, z);
    }
  }

  /** Called when the update step is over. Loads the program's units, a slice per frame. */
  async LoadGameScript(): Promise<void> {
    log('[ScriptInit] Begin');
    try {
      this._jsList = await this._units.GetUnits(this.bRelease);
    } catch (error) {
      logError(`[ScriptInit] ${(error as Error).message}`);
      this._ShowLoadFailure();
      return;
    }
    this.scheduleUpdate();
  }

  /** An incomplete program would fail later in unexpected places, so it isn't started. */
  private _ShowLoadFailure(): void {
    this.unscheduleUpdate();
    this.hotUpdatePanel.ShowFailure('游戏程序加载失败，请检查网络后重试', () => director.restart());
  }

  _LoadGameScript(units: string[]): void | Promise<void> {
    return this._units.LoadUnits(units);
  }

  override update(dt: number): void {
    const start = performance.now();
    while (this._loadJsIndex < this._jsList.length) {
      if (this._isLoading) return;
      const loading = this._LoadSlice();
      if (!loading) return;
      if (performance.now() - start > maxLoadMsPerFrame && this._loadJsIndex < this._jsList.length) return;
    }
    this._game?.OnFrame(dt);
  }

  /** Loads the next units. Returns true if that is done at once; otherwise `update` continues in a later frame. */
  private _LoadSlice(): boolean {
    const slice = this._jsList.slice(this._loadJsIndex, this._loadJsIndex + unitsPerSlice);
    try {
      const loading = this._LoadGameScript(slice);
      if (!loading) {
        this._OnSliceLoaded();
        return true;
      }
      this._isLoading = true;
      loading.then(
        () => {
          this._isLoading = false;
          this._OnSliceLoaded();
        },
        (error) => this._OnSliceFailed(error),
      );
    } catch (error) {
      this._OnSliceFailed(error);
    }
    return false;
  }

  private _OnSliceFailed(error: unknown): void {
    logError(`[ScriptInit] Parse Error! ${error}`);
    this._ShowLoadFailure();
  }

  private _OnSliceLoaded(): void {
    this._loadJsIndex += unitsPerSlice;
    this.hotUpdatePanel.LoadProgress((this._loadJsIndex / this._jsList.length) * 100);
    if (this._loadJsIndex < this._jsList.length) return;
    log('[ScriptInit] LoadScript Complete.');
    this._jsList = [];
    this._game = this._units.GetGame();
    this._game.GameStart(this);
  }
}
