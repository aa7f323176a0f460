import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { UIModel } from '#game/base/effect/uiModel';
import { EnumAttribute } from '#game/data/attributeIds';
import type { Q_illusion } from '#game/data/bean/appearance';
import { Q_item_forge } from '#game/data/bean/forging';
import { EnumEventType, GameEventMgr } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import { SpecialAttributesText } from '#game/module/huanhua/looks';
import { HuanhuaMain } from '#game/ui/smelt';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import { ParseUtil } from '#game/utils/parseUtil';
import { TextUtil } from '#game/utils/textUtil';
import { RecipeStockOf } from './composeChecks';
import { GetItemForgeCondition } from './composeRules';
import { ShowMaterials } from './materialCells';
import type { ResStrengthenResultMessage } from './refiningMessages';

const modelPlacement = { scale: 1.3, y: -140 };

/** The window that makes the next cloak (披风) from two materials. */
export class HuanhuaMainExt extends HuanhuaMain {
  override modelPanelType: number = MUIPanelModelType.BLUR;
  private _recipe: Q_item_forge | undefined;
  private _model: UIModel | null = null;

  override Init(): void {
    super.Init();
    this.btnRonglian.OnClick(() => this._MakeCloak());
    GameEventMgr.AddEventListener(this, EnumEventType.GAME_REFINING_RESULT, this._OnResult);
  }

  override OnShow(): void {
    super.OnShow();
    MainButtonLight.ShowLight(this.btnRonglian);
  }

  override OnHide(): void {
    super.OnHide();
    MainButtonLight.HideLight(this.btnRonglian);
    this._model?.Dispose();
    this._model = null;
  }

  SetData(look: Q_illusion): void {
    const { q_type, q_name, q_show, q_activate_need } = look;
    const [item] = ParseUtil.ReadJson<[number, number]>(q_activate_need) ?? [0];
    this._recipe = Q_item_forge.Get(item);
    this.labName.SetText(q_name ?? '');
    this._ShowModel(q_type, Mgr.player.mainPlayer.job * 1000 + q_show);
    this._ShowAttributes(look);
    ShowMaterials(
      this,
      [...GetItemForgeCondition(this._recipe)].map(([model, num]) => ({ model, num })),
    );
  }

  private _ShowAttributes(look: Q_illusion): void {
    const attributes = new Map(ParseUtil.ReadAttributes(look.q_attribute).map(({ type, value }) => [type, value]));
    for (const [type, label] of [
      [EnumAttribute.ATTACK, this.labAttack],
      [EnumAttribute.DEFEND, this.labDef],
      [EnumAttribute.MAX_BASEHP, this.labHp],
    ] as const)
      label.SetText(TextUtil.Gain(attributes.get(type)));
    this.labJianmian.SetText(SpecialAttributesText(look));
  }

  private _ShowModel(type: number, id: number): void {
    this._model?.Dispose();
    this._model = new UIModel(id, type);
    this._model.setScale(modelPlacement.scale);
    this._model.setPosition(this.imgModel.width / 2, modelPlacement.y);
    this.imgModel.addChild(this._model);
  }

  private _MakeCloak(): void {
    const { maxCount, firstStacks } = RecipeStockOf(this._recipe);
    if (!this._recipe || !maxCount) Mgr.tips.ShowNotice('材料不足');
    else Mgr.refining.SendReqComposeGodEquipMessage(0, this._recipe.q_item_id, 1, firstStacks);
  }

  /** Closes the window when the cloak has been made: it is put on in the window below. */
  private _OnResult({ suc, itemInfo }: ResStrengthenResultMessage): void {
    if (!suc || itemInfo.itemModelId !== this._recipe?.q_item_id || !this.isVisibleInScene) return;
    Mgr.tips.ShowNotice('合成成功');
    Mgr.uiMgr.HidePanel(this);
  }
}
