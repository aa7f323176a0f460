import { EnumDefaultResType } from '#engine/animation/animationDefine';
import { MAnimationObject } from '#engine/animation/animationObject';
import { DragonEffect } from '#game/base/effect/dragonEffect';
import { PlayerEffect } from '#game/base/effect/playerEffect';
import { Q_taijizhidian } from '#game/data/bean/timedActivities';
import { EnumResline } from '#game/data/enumResline';
import { HuanhuaType } from '#game/data/huanhuaType';
import { Mgr } from '#game/main/mgr';
import type { PetInfo } from '#game/module/map/mapRecords';
import type { Point } from '#platform/point';
import { SceneObjUtil } from '../sceneObjUtil';
import type { ScenePet } from './scenePet';
import { SceneWingedObject } from './sceneWingedObject';

const { HORSE, GUANGWU, SHUTONG, BAOQI, DRAGON, STEP, JIANLING, RAZEZ } = EnumResline;
const { TYPE_CLOAK, TYPE_PET } = HuanhuaType;

type ModelField =
  | 'nHorseModelId'
  | 'nWeaponModelId'
  | 'nShutongModelId'
  | 'nBaoqiModelId'
  | 'nDragonModelId'
  | 'nSteepModelId'
  | 'nJianLingModelId'
  | 'nRazezModelId';

const lineFields: Record<number, ModelField> = {
  [HORSE]: 'nHorseModelId',
  [GUANGWU]: 'nWeaponModelId',
  [SHUTONG]: 'nShutongModelId',
  [BAOQI]: 'nBaoqiModelId',
  [DRAGON]: 'nDragonModelId',
  [STEP]: 'nSteepModelId',
  [JIANLING]: 'nJianLingModelId',
  [RAZEZ]: 'nRazezModelId',
};

/** A player's looks: body, weapon, wings, mount, cloak, the circle on the ground, and companions. */
export class ScenePlayerLook extends SceneWingedObject {
  nJobId = 0;
  nDisguiseId = 0;
  nFashionId = 0;
  nWepFashionId = 0;
  nWeaponModelId = 0;
  sWepResUrl: string | null = null;
  nHorseModelId = 0;
  nHorseResId = 0;
  sHorseResUrlUp = '';
  sHorseResUrlDown = '';
  nDragonModelId = 0;
  dragonEff: DragonEffect | null = null;
  nShutongModelId = 0;
  sShutongGid = 0;
  nBaoqiModelId = 0;
  nRazezModelId = 0;
  sRazezResUrl = '';
  sRazezEff: MAnimationObject | null = null;
  nSteepModelId = 0;
  nJianLingModelId = 0;
  sJianLingGid = 0;
  nCloakModelId = 0;
  sCloakResUrl = '';
  illusionPetModelId = 0;
  illusionPetGid = 0;

  // Body and weapon

  RefreshShowBody(): void {
    const id = SceneObjUtil.GetSceneBodyId(this);
    this.nBodyResId = id;
    this.sBodyResUrl = SceneObjUtil.GetPlayerBodyUrl(id);
    this.oAnimGroup.SetResUrlNoAction(this.sBodyResUrl);
    if (this.nCurActionType >= 0)
      this.SetStateShow(this.nCurActionType, this.nCurDirection, EnumDefaultResType.SCENE_OBJ, true);
    this.RefreshShowWep();
  }

  RefreshShowWep(): void {
    const url = SceneObjUtil.GetSceneWepIdAndUrl(this);
    if (url === this.sWepResUrl) return;
    if (this.sWepResUrl) this.oAnimGroup.RemoveBindPart(this.sWepResUrl);
    this.sWepResUrl = url;
    if (url) this.oAnimGroup.AddBindPart(url, SceneObjUtil.BIND_ACTION_LAYER_GUANGWU);
  }

  /** Numbers up to a hundred are clothes, above it weapons. */
  UpdateFashionId(list: readonly number[] | null): void {
    this.nWepFashionId = 0;
    this.nFashionId = 0;
    for (const id of list ?? []) {
      if (id > 100) this.nWepFashionId = id;
      else if (id > 0) this.nFashionId = id;
    }
  }

  // Growth lines

  UpdateReslineModelid(type: number, model: number): void {
    const field = lineFields[type];
    if (!field) return;
    this[field] = model;
    if (type === BAOQI) this._FindCompanion(this.sShutongGid)?.UpdateReslineModelid(type, model);
  }

  RefreshResline(type: number): boolean {
    if (type === HORSE) this._RefreshHorse();
    else if (type === GUANGWU) this.RefreshShowWep();
    else if (type === SHUTONG)
      this.sShutongGid = this._ReplaceCompanion(this.sShutongGid, SHUTONG, this.nShutongModelId);
    else if (type === JIANLING)
      this.sJianLingGid = this._ReplaceCompanion(this.sJianLingGid, JIANLING, this.nJianLingModelId);
    else if (type === BAOQI) {
      const boy = this._FindCompanion(this.sShutongGid);
      boy?.RefreshResline(BAOQI);
      boy?.RefreshShowBody();
    } else if (type === DRAGON) this._RefreshDragon();
    else if (type === STEP) this._AddFootprint();
    else if (type === RAZEZ && !this.nHorseModelId) this._RefreshCircle();
    return true;
  }

  private _RefreshHorse(): void {
    const group = this.oAnimGroup;
    for (const url of [this.sHorseResUrlUp, this.sHorseResUrlDown]) if (url) group.RemoveBindPart(url);
    this.sHorseResUrlUp = this.sHorseResUrlDown = '';
    if (this.nHorseModelId <= 0) {
      this._RefreshCircle();
      return;
    }
    const id = SceneObjUtil.GetSceneReslineId(HORSE, this);
    this.nHorseResId = id;
    this.sHorseResUrlUp = SceneObjUtil.GetSceneReslineUrl(HORSE, id, 0);
    this.sHorseResUrlDown = SceneObjUtil.GetSceneReslineUrl(HORSE, id, 1);
    const { BIND_ACTION_LAYER_HORSE_TOP, BIND_ACTION_LAYER_HORSE_BOTTOM, horseActionMapping } = SceneObjUtil;
    group.AddBindPart(this.sHorseResUrlUp, BIND_ACTION_LAYER_HORSE_TOP, horseActionMapping);
    group.AddBindPart(this.sHorseResUrlDown, BIND_ACTION_LAYER_HORSE_BOTTOM, horseActionMapping);
    this._RemoveCircle();
  }

  private _RefreshDragon(): void {
    if (this.nDragonModelId <= 0) {
      this._RemoveDragon();
      return;
    }
    if (!this.dragonEff) {
      this.dragonEff = new DragonEffect(this);
      this.dragonEff.visible = !this.GetHide();
      Mgr.sceneLayer.AddTop(this.dragonEff);
    }
    this.dragonEff.SetModelId(SceneObjUtil.GetSceneReslineId(DRAGON, this));
  }

  private _RemoveDragon(): void {
    this.dragonEff?.Dispose();
    this.dragonEff = null;
  }

  /** One footprint, which stays behind. */
  private _AddFootprint(): void {
    if (this.nSteepModelId <= 0 || this.GetHide()) return;
    const step = PlayerEffect.Create(this.nSteepModelId, STEP, false);
    if (!step) return;
    step.setPosition(this.x, this.y);
    Mgr.sceneLayer.AddMiddle(step);
  }

  /** The circle on the ground, which only players on foot have. */
  private _RefreshCircle(): void {
    if (this.nRazezModelId <= 0) return;
    const show = Number(Q_taijizhidian.Get(this.nRazezModelId)?.q_show ?? 0);
    const url = SceneObjUtil.GetSceneReslineUrl(RAZEZ, show);
    if (url !== this.sRazezResUrl) this._RemoveCircle();
    this.sRazezResUrl = url;
    if (this.sRazezEff || !url) return;
    const circle = new MAnimationObject();
    circle.SetResUrlBase(url);
    circle.DoAction('stand5', 0, EnumDefaultResType.NONE);
    circle.z = -1;
    this.oBottomContainer.addChild(circle);
    this.sRazezEff = circle;
  }

  private _RemoveCircle(): void {
    this.sRazezEff?.Dispose();
    this.sRazezEff = null;
  }

  // Companions, which are made by this client alone

  protected _FindCompanion(gid: number): ScenePet | null {
    return gid ? Mgr.sceneObj.FindObject<ScenePet>(gid) : null;
  }

  /** Where new companions are put. */
  protected get _companionStartPoint(): Point {
    return this;
  }

  private _ReplaceCompanion(oldGid: number, type: number, model: number): number {
    if (oldGid) Mgr.sceneObj.DeleteObject(oldGid);
    // During a map change no object is created: `_CreateMissingCompanions` does it after that.
    if (model <= 0 || Mgr.sceneMap.bChangingState) return 0;
    const { x, y } = this._companionStartPoint;
    const petId = SceneObjUtil.CreateSimSID();
    const art =
      type === TYPE_PET ? SceneObjUtil.GetIllusionId(type, model) : SceneObjUtil.GetSceneReslineId(type, null, model);
    const record = {
      petId,
      petModelId: art,
      nType: type,
      nHorseModelId: type === SHUTONG ? this.nBaoqiModelId : 0,
      ownerId: this.oSid!,
      level: model,
      speed: type === JIANLING ? 500 : 280,
      dir: this.nCurDirection,
      x,
      y,
      buffs: [],
    } as unknown as PetInfo;
    if (type === TYPE_PET) Mgr.sceneObj.CreateIllusionPet(record);
    else if (type === JIANLING) Mgr.sceneObj.CreateJianLing(record);
    else Mgr.sceneObj.CreatePet(record);
    return petId.toGID();
  }

  /** Creates the companions that have got another look during a map change. */
  protected _CreateMissingCompanions(): void {
    if (!this.sShutongGid) this.RefreshResline(SHUTONG);
    if (!this.sJianLingGid) this.RefreshResline(JIANLING);
    if (!this.illusionPetGid) this.RefreshIllusion(TYPE_PET);
  }

  RemovePet(): void {
    this._RemoveCompanion(this.sShutongGid);
    this.sShutongGid = 0;
  }

  RemoveIllusionPet(): void {
    this._RemoveCompanion(this.illusionPetGid);
    this.illusionPetGid = 0;
  }

  RemoveJianLing(): void {
    this._RemoveCompanion(this.sJianLingGid);
    this.sJianLingGid = 0;
  }

  private _RemoveCompanion(gid: number): void {
    if (gid) Mgr.sceneObj.DeleteObject(gid);
  }

  // Illusions

  UpdateIllusionModelId(type: number, id: number): void {
    if (type === TYPE_CLOAK) this.nCloakModelId = id;
    else if (type === TYPE_PET) this.illusionPetModelId = id;
  }

  RefreshIllusion(type: number): void {
    if (type === TYPE_PET)
      this.illusionPetGid = this._ReplaceCompanion(this.illusionPetGid, TYPE_PET, this.illusionPetModelId);
    if (type !== TYPE_CLOAK) return;
    if (this.sCloakResUrl) this.oAnimGroup.RemoveBindPart(this.sCloakResUrl);
    this.sCloakResUrl = SceneObjUtil.GetSceneReslineUrl(TYPE_CLOAK, this.nCloakModelId, 0, this.nJobId);
    if (this.sCloakResUrl)
      this.oAnimGroup.AddBindPart(
        this.sCloakResUrl,
        SceneObjUtil.BIND_ACTION_LAYER_CLOAK,
        SceneObjUtil.cloakActionMapping,
      );
  }

  // Removal

  protected _RemoveSeparateParts(): void {
    this.RemovePet();
    this.RemoveIllusionPet();
    this.RemoveJianLing();
    this._RemoveCircle();
    this._RemoveDragon();
  }

  override ClearBindPartParam(): void {
    super.ClearBindPartParam();
    this.sWepResUrl = null;
    this.sHorseResUrlUp = this.sHorseResUrlDown = this.sRazezResUrl = this.sCloakResUrl = '';
    this.nHorseModelId = this.nHorseResId = this.nDragonModelId = this.nWeaponModelId = 0;
    this.nShutongModelId = this.nBaoqiModelId = this.nRazezModelId = this.nSteepModelId = this.nJianLingModelId = 0;
    this.nCloakModelId = this.illusionPetModelId = 0;
  }

  override OnRecycle(): void {
    this._RemoveSeparateParts();
    super.OnRecycle();
  }

  override Dispose(): void {
    this._RemoveSeparateParts();
    super.Dispose();
  }
}
