import { EscapeMarkup } from '#engine/common/markup';
import type { MUILabel } from '#engine/ui/base/label';
import { UIUtil } from '#engine/utils/uiUtil';
import type { UIModel } from '#game/base/effect/uiModel';
import { AttributeData } from '#game/data/attributeData';
import { EnumAttribute } from '#game/data/attributeIds';
import { GridTypeEnum } from '#game/data/gridEnums';
import { Mgr } from '#game/main/mgr';
import { EnumEquipPos } from '#game/module/equip/enumEquipPos';
import { OtherRoleItem } from '#game/ui/player';
import { type GearSlot, OpenItemCardsOnTap, ShowGear } from './gearCells';
import { CreatePlayerFigure, LooksOf } from './heroModel';
import type { PlayerBriefInfo } from './playerRecords';

const modelScale = 0.94;
const [ownIsBetterColor, ownIsWorseColor] = [0x2f7d4a, 0xc8402f];
const { ATTACK, DEFEND, MAX_BASEHP } = EnumAttribute;

/** Page of another player's window: the figure and the worn gear. */
export class OtherRoleItemExt extends OtherRoleItem {
  private _slots!: readonly GearSlot[];
  private _model: UIModel | null = null;

  override Init(): void {
    super.Init();
    this._slots = [
      [this.gridEquip, EnumEquipPos.EQUIP_WEAPONS],
      [this.gridEquip2, EnumEquipPos.EQUIP_CLOTHES],
      [this.gridEquip3, EnumEquipPos.EQUIP_HUTUI],
      [this.gridEquip4, EnumEquipPos.EQUIP_HUFU_LEFT],
      [this.gridEquip5, EnumEquipPos.EQUIP_RING_LEFT],
      [this.gridEquip6, EnumEquipPos.EQUIP_BELT],
      [this.gridEquip7, EnumEquipPos.EQUIP_BRACELET_LEFT],
      [this.gridEquip8, EnumEquipPos.EQUIP_SHOES],
      [this.gridEquip9, EnumEquipPos.EQUIP_HUFU_RIGHT],
      [this.gridEquip10, EnumEquipPos.EQUIP_RING_RIGHT],
    ];
    OpenItemCardsOnTap(this._slots, GridTypeEnum.EQUIPOTHER);
  }

  SetData(brief: PlayerBriefInfo): void {
    const { guildName, playerName, level, fightpower, equips } = brief;
    const guild = guildName?.split('.')[1];
    this.labGuild.SetString(guild ? `[帮派].${EscapeMarkup(guild)}` : '');
    this.labName.SetString(EscapeMarkup(playerName));
    UIUtil.ConnectLabelHtmlText(this.labLevel, [level]);
    this.labNumber.SetString(String(fightpower));
    ShowGear(this._slots, equips, brief);
    this._ShowAttributes(brief, [
      [ATTACK, this.labAttack, this.labAttack1],
      [DEFEND, this.labDef, this.labDef1],
      [MAX_BASEHP, this.labHp, this.labHp1],
    ]);
    this.OnHide();
    this._model = CreatePlayerFigure(LooksOf(brief));
    this._model.setPosition(this.img1.width / 2, 0);
    this._model.setScale(modelScale);
    this.img1.addChild(this._model);
  }

  private _ShowAttributes({ fightAttributeInfos }: PlayerBriefInfo, rows: [number, MUILabel, MUILabel][]): void {
    const { attributeData } = Mgr.player.mainPlayer;
    for (const [type, value, differenceLabel] of rows) {
      const otherValue = fightAttributeInfos.find((info) => info.type === type)?.value;
      value.SetString(otherValue ?? '—');
      differenceLabel.visible = otherValue !== undefined;
      if (otherValue === undefined) continue;
      const difference = otherValue - attributeData.GetAttribute(type, AttributeData.Fight);
      differenceLabel.SetString(difference > 0 ? `高${difference}` : difference < 0 ? `低${-difference}` : '相同');
      differenceLabel.SetColor(difference > 0 ? ownIsWorseColor : ownIsBetterColor);
    }
  }

  override OnHide(): void {
    this._model?.Dispose();
    this._model = null;
  }
}
