import { Fq } from '#engine/tool/fq';
import { ErrorText } from '#engine/tool/toolBase';
import type { MUIPanel } from '#engine/ui/base/panel';
import { PanelClassDic } from '#engine/ui/base/panelClassDic';
import { PanelLayer } from '#engine/ui/base/panelEnums';
import type { Given, Taken } from '#game/base/scene/tell';
import { Mgr } from '#game/main/mgr';
import { log } from '#platform/log';

const missed = new Set<string>();

/** Once each: some are asked for again and again. */
function Missed(what: string): void {
  if (missed.has(what)) return;
  missed.add(what);
  log(what);
}

/** Ways into features that a client may not have: what is missing is named in the log, and the game goes on. */
export const FeatureUtil = {
  /** Null where there is no such screen, which the player is told: whoever would close his own leaves it open. */
  Show<T extends MUIPanel = MUIPanel>(name: string, layer: number = PanelLayer.DEF): T | null {
    if (PanelClassDic[name]) return Mgr.uiMgr.ShowPanelByType<T>(name, layer);
    Missed(`没有这个界面: ${name}`);
    Mgr.tips.ShowNotice('此功能尚未开放');
    return null;
  },

  /** What the method gives, or nothing. Once it is there, its types are checked. */
  Call<Owner extends object, Name extends string>(
    owner: Owner | null | undefined,
    method: Name,
    ...values: Taken<Owner, Name>
  ): Given<Owner, Name, any> {
    if (!owner) return undefined as Given<Owner, Name, any>;
    const Method = (owner as Record<string, unknown>)[method];
    if (typeof Method !== 'function') {
      Missed(`没有这个功能: ${owner.constructor.name}.${method}`);
      return undefined as Given<Owner, Name, any>;
    }
    try {
      return Method.apply(owner, values);
    } catch (error) {
      Fq.Error(ErrorText(`${owner.constructor.name}.${method}`, error));
      return undefined as Given<Owner, Name, any>;
    }
  },
};
