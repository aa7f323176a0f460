/// <reference types="vite/client" />
import type { MUIPanel } from '#engine/ui/base/panel';
import { PanelClassDic } from '#engine/ui/base/panelClassDic';
import { PanelLayer } from '#engine/ui/base/panelEnums';
import { UIHooks } from '#engine/ui/base/uiHooks';
import { SoundType } from '#game/base/sound/soundType';
import { TextUtil } from '#game/utils/textUtil';
import { TimeUtil } from '#game/utils/timeUtil';
import { Mgr } from './mgr';

/** All screens: classes whose name ends with `Ext`, in files whose name does too. They are opened by their name. */
const screenFiles = import.meta.glob<Record<string, new () => MUIPanel>>('../module/**/*Ext.ts', { eager: true });

for (const file of Object.values(screenFiles))
  for (const [name, Screen] of Object.entries(file)) if (name.endsWith('Ext')) PanelClassDic[name] = Screen;

/** What the engine's controls need from the game. */
UIHooks.PlaySound = (name) => void Mgr.gameSoundMgr.PlaySound(name, SoundType.UI);
UIHooks.PanelHided = (name) => Mgr.strong?.OnPanelHided(name);
UIHooks.SentRequests = () => Mgr.msgMgr?.requests.list ?? [];
UIHooks.OnClicked = (requests) => Mgr.msgMgr.OnClicked(requests);
UIHooks.SendAgain = (requests) => Mgr.msgMgr.SendAgain(requests);
UIHooks.RoundTripMs = () => Mgr.login.roundTripMs;
UIHooks.ServerTime = () => Mgr.login.GetServerTime() / 1000;
UIHooks.FormatTimeLeft = TimeUtil.SecondToDHMS2;
UIHooks.OwnedCount = (model) => Mgr.backpack.GetOwnedAmount(model);
UIHooks.FormatCost = (model, num, ownedCount) => (model < 0 ? `${num}` : `${TextUtil.FormatNum(ownedCount)}/${num}`);
UIHooks.ShowKeypad = (field) => Mgr.uiMgr.ShowPanelByType('JianpanMainExt', PanelLayer.TOP).SetDelegate(field);
