import { call, delay, sequence } from '#platform/action';
import { director } from '#platform/director';
import { files } from '#platform/files';
import { httpGet } from '#platform/http';
import { crashReporter, log } from '#platform/log';
import { NineSlice } from '#platform/nineSlice';
import { Node } from '#platform/node';
import { Sprite } from '#platform/sprite';
import { storage } from '#platform/storage';
import { Text } from '#platform/text';
import { AssetsManager, type UpdateEvent } from './assetsManager';
import type { BootPictures } from './bootPictures';
import { GameConfig } from './gameConfig';

const font = 'res/font/dfpyuanw7.ttf';
/** Ink on wet paper: what lies behind shines through, but never through the letters. */
const ink = { color: 0x2b2622, outline: { color: 0xf3ead7, width: 2 } };
const barWidth = 858;
const fillWidth = 846;
const mostFailures = 5;
const gatewayTimeout = 5;
const channel = 'Sorv';

/** Developers' own content servers, by the titles of their buttons. */
const developerServers: Record<string, string> = {};

/** The version of what is installed; the login screen shows it. */
export const project = { version: '2017.08.01.070707' };

const WithSlash = (url: string) => (url.endsWith('/') ? url : `${url}/`);

/** The first thing on the screen: brings the installed files up to date, then shows how far the program is loaded. */
export class HotUpdatePanel extends Node {
  layerContainer = new Node();
  blackBg = new Node();
  _loadingBg: NineSlice;
  _loadingBar: Sprite;
  /** Sails at the end of the bar. */
  private readonly _boat: Sprite;
  _loadingText = new Text('', { font, size: 20, ...ink });
  _failCount = 0;
  _am: AssetsManager | null = null;
  lastSecond = 0;
  lastLoadSize = 0;
  lastSpeed = 0;
  private readonly _buttons = new Node();

  constructor(
    pictures: BootPictures,
    private readonly _finished: () => void,
  ) {
    super();
    this._loadingBg = new NineSlice(pictures.frame('jindutiao.png'), { left: 32, right: 33, top: 0, bottom: 0 });
    this._loadingBar = new Sprite(pictures.frame('jindutiao1.png'));
    this._boat = new Sprite(pictures.frame('loadpart/boat.png'));
  }

  override onEnter(): void {
    super.onEnter();
    this.InitUpdatePanel();
    log('Start Update.');
    if (!GameConfig.isNative) {
      this._Status('加载游戏中，请耐心等候');
      this.UpdateFinish();
    } else if (GameConfig.type === 0) this._ShowDeveloperButtons();
    else this.InitGateWayAndCDNConfig();
  }

  InitUpdatePanel(): void {
    const { layerContainer, blackBg, _loadingBg, _loadingBar, _loadingText } = this;
    this.addChild(layerContainer);
    const middle = director.winWidth / 2;
    blackBg.setPosition(middle, 40);
    layerContainer.addChild(blackBg);
    _loadingBg.setContentSize(barWidth, 26);
    _loadingBg.visible = false;
    _loadingBar.setAnchor(0, 0.5);
    _loadingBar.setPosition((barWidth - fillWidth) / 2, 13);
    _loadingBg.addChild(_loadingBar);
    _loadingBg.addChild(this._boat);
    blackBg.addChild(_loadingBg);
    _loadingText.setPosition(0, 45);
    blackBg.addChild(_loadingText);
    const notice = new Text(
      '抵制不良游戏，拒绝盗版游戏。注意自我保护，谨防上当受骗。适度游戏宜脑，沉迷游戏伤身。合理安排时间，享受健康生活。',
      { font, size: 14, ...ink },
    );
    notice.setPosition(middle, 12);
    layerContainer.addChild(notice);
    layerContainer.addChild(this._buttons);
  }

  private _Status(text: string): void {
    this._loadingText.text = text;
  }

  /** In hundredths of the bar. */
  private _SetBar(percent: number): void {
    const share = Math.min(100, Math.max(0, percent)) / 100;
    this._loadingBar.showShare(share);
    this._boat.setPosition(this._loadingBar.x + share * fillWidth, 13);
  }

  private _ShowBar(): void {
    this._loadingBg.visible = true;
    this._loadingText.setPosition(0, 60);
  }

  /** Where the content lies now, as the publisher's gateway says; a gateway that says nothing does not stop the game. */
  InitGateWayAndCDNConfig(): void {
    if (!GameConfig.GATEWAY_URL) {
      this.InitAssetManager();
      return;
    }
    this._Status('获取平台参数中，请耐心等候');
    httpGet(
      `${GameConfig.GATEWAY_URL}getAllPlatform?pf=${channel}`,
      { timeout: gatewayTimeout },
      (status, text) => {
        if (status === 200) this._ReadGateway(text);
        this.InitAssetManager();
      },
      (reason) => {
        log(`getAllPlatform: ${reason}`);
        this.InitAssetManager();
      },
    );
  }

  private _ReadGateway(text: string): void {
    try {
      const { state, data, version } = JSON.parse(text);
      if (state !== 0 || !data?.cdn) return;
      const base = WithSlash(data.cdn);
      const Folder = (name?: string) => (name ? `${base}${name}/` : base);
      log(`CDN ${GameConfig.CDN_URL} --> ${Folder(version?.dataresver)}`);
      GameConfig.CDN_URL = Folder(version?.dataresver);
      GameConfig.WEB_CDN_URL = Folder(version?.stresver);
    } catch (error) {
      const { message, stack } = error as Error;
      crashReporter()?.('getAllPlatform ---> ', `getAllPlatform ---> ${message}\n${stack}\n${text}`);
    }
  }

  InitAssetManager(): void {
    this._Status('正在检测版本信息，请耐心等候');
    this._am?.release();
    this._am = new AssetsManager(
      GameConfig.storagePath,
      GameConfig.CDN_URL,
      GameConfig.updateKey,
      (event) => this._OnEvent(event),
      (first, second) => this.CompareVersion(first, second),
    );
    this.CheckUpdate();
  }

  CheckUpdate(): void {
    this._am!.loadLocalManifest((manifest) => {
      if (manifest) {
        project.version = manifest.version;
        this._am?.checkUpdate();
        return;
      }
      log('Fail to load local manifest, step skipped.');
      this._Status('加载游戏中，请耐心等候');
      this.UpdateFinish();
    });
  }

  private _isUpdating = false;

  private _OnEvent(event: UpdateEvent): void {
    if (this._isUpdating) this.UpdateCallback(event);
    else this.CheckCallback(event);
  }

  CheckCallback(event: UpdateEvent): void {
    if (event.kind === 'noLocalManifest') this._Status('本地文件损坏，请尝试重新下载客户端。');
    else if (event.kind === 'newVersion') this.StartUpdate();
    else if (event.kind === 'upToDate') {
      this._Status('加载游戏中，请耐心等候');
      this.UpdateFinish();
    } else if (event.kind === 'manifestDownloadFailed' || event.kind === 'manifestParseFailed') {
      this._Status('下载更新列表失败');
      this.UpdateFinish();
    }
  }

  StartUpdate(): void {
    this._isUpdating = true;
    this._ShowBar();
    this._Status('资源文件下载中，请保持游戏处于打开状态');
    this._SetBar(0);
    this._am!.update();
  }

  UpdateCallback(event: UpdateEvent): void {
    if (event.kind === 'progress') {
      this._SetBar(event.total > 0 ? (event.received / event.total) * 100 : 0);
      this.GetDownloadSpeed(event.received);
      if (event.message) log(`Updated file: ${event.message}`);
    } else if (event.kind === 'finished') {
      storage.setItem('HotUpdateStoragePath', GameConfig.storagePath);
      storage.flush(() => director.restart());
    } else if (event.kind === 'assetError') log(`Asset update error: ${event.asset}, ${event.message}`);
    else if (event.kind === 'failed') this._Retry();
  }

  private _Retry(): void {
    if (++this._failCount < mostFailures) {
      this._Status('正在重新下载失败文件');
      // A server that is away answers at once, and five times within a second is no patience.
      setTimeout(() => this._am?.downloadFailedAssets(), 1000 * this._failCount);
      return;
    }
    log('Reach maximum fail count, exit update process');
    this._failCount = 0;
    this.ShowFailure('更新失败，请尝试切换网络再试', () => {
      this._Status('正在重新下载失败文件');
      this._am?.downloadFailedAssets();
    });
  }

  UpdateFinish(): void {
    this._am?.release();
    this._am = null;
    this._SetBar(100);
    log('Load jsList..');
    // A little later, so that the status is on the screen before the loading begins.
    this.runAction(sequence(delay(0.05), call(this._finished)));
  }

  LoadProgress(percent: number): void {
    this._ShowBar();
    this._SetBar(percent);
  }

  /** Says what is wrong and waits for the player to try again by a touch. */
  ShowFailure(text: string, retry: () => void): void {
    this._Status(`${text}（点击屏幕重试）`);
    const remove = this.onTouch({
      swallow: true,
      began: () => true,
      ended: () => {
        remove();
        this._Status('加载游戏中，请耐心等候');
        retry();
      },
    });
  }

  Dispose(): void {
    this.layerContainer.removeFromParent();
  }

  /** 1, -1 or 0, by the parts of the first version; what the second has beyond them decides nothing. */
  CompareVersion(first: string, second: string): number {
    log(`${first} --------- vs --------- ${second}`);
    const others = second.split('.');
    for (const [i, part] of first.split('.').entries()) {
      const own = Number.parseInt(part, 10);
      const other = Number.parseInt(others[i], 10);
      if (own > other) return 1;
      if (own < other) return -1;
    }
    return 0;
  }

  /** Bytes a second, measured anew every second. */
  GetDownloadSpeed(bytes: number): number {
    const now = performance.now();
    if (this.lastSecond === 0) this.lastSecond = now;
    else if (now - this.lastSecond > 1000) {
      this.lastSpeed = ((bytes - this.lastLoadSize) / (now - this.lastSecond)) * 1000;
      this.lastSecond = now;
      this.lastLoadSize = bytes;
    }
    return this.lastSpeed;
  }

  private _ShowDeveloperButtons(): void {
    const buttons = Object.entries({ ...developerServers, 当前服务器: GameConfig.CDN_URL });
    buttons.forEach(([title, url], i) => this._AddButton(title, i, () => this.ChangeCdn(url)));
    this._AddButton('清理缓存', buttons.length, () => {
      files.remove(GameConfig.storagePath.replace(/\/+$/, ''));
      files.remove('update_temp');
      storage.removeItem('LastCdnUrl');
    });
  }

  private _AddButton(title: string, index: number, press: () => void): void {
    const button = new Text(title, { font, size: 36, ...ink });
    button.setPosition(director.winWidth / 2, director.winHeight / 2 + 80 - index * 60);
    button.onTouch({
      swallow: true,
      began: (touch) => button.containsWorldPoint(touch.x, touch.y),
      ended: press,
    });
    this._buttons.addChild(button);
  }

  ChangeCdn(url: string): void {
    this._buttons.visible = false;
    if ((storage.getItem('LastCdnUrl') ?? GameConfig.CDN_URL) !== url)
      files.remove(GameConfig.storagePath.replace(/\/+$/, ''));
    storage.setItem('LastCdnUrl', url);
    GameConfig.CDN_URL = url;
    GameConfig.WEB_CDN_URL = url;
    this.InitAssetManager();
  }
}
