import { EnumAttribute, EnumBaseAttribute, EnumMoney } from './attributeIds';
import { GlobalParse } from './globalParse';

/** A player's fight attributes, base attributes and currencies in one map. An offset tells the three apart. */
export class AttributeData {
  static readonly Fight = 0;
  static readonly Base = 10000;
  static readonly Money = 100000;
  /** Rage that one cast of the player's own gives, and the amount that fills the bar. */
  static Nuqi_One_Value = 5;
  static Nuqi_Max_Value = 100;

  private readonly _attributeHash = new Map<number, number>();

  /** Stores a value. Returns by how much it has fallen; negative if it has risen. */
  UpdateAttribute(type: number, value: number, attType: number): number {
    const oldValue = this.GetAttribute(type, attType);
    this.PutAttribute(type, value, attType);
    return oldValue - value;
  }

  PutAttribute(type: number, value: number, attType: number): void {
    this._attributeHash.set(type + attType, value);
  }

  GetAttribute(type: number, attType: number): number {
    return this._attributeHash.get(type + attType) ?? 0;
  }

  private _GetCurrency(kind: number): number {
    return this.GetAttribute(kind, AttributeData.Money);
  }

  Allgold(): number {
    return this._GetCurrency(EnumMoney.GOLD) + this._GetCurrency(EnumMoney.TIME_GOLD);
  }

  AllBindGold(): number {
    return this._GetCurrency(EnumMoney.BIND_GOLD);
  }

  TotalGold(): number {
    return this.Allgold() + this.AllBindGold();
  }

  _GetMoveSpeed(): number {
    return this.GetAttribute(EnumAttribute.MOVE_SPEED, AttributeData.Fight);
  }

  _GetMaxBaseHp(): number {
    return this.GetAttribute(EnumAttribute.MAX_BASEHP, AttributeData.Fight);
  }

  _GetCurHp(): number {
    return this.GetAttribute(EnumBaseAttribute.HP, AttributeData.Base);
  }

  _GetLevel(): number {
    return this.GetAttribute(EnumBaseAttribute.LEVEL, AttributeData.Base);
  }

  _GetNuqi(): number {
    return this.GetAttribute(EnumBaseAttribute.NUQI, AttributeData.Base);
  }

  /** May exceed 100 until the server sends the right value. */
  _GetNuqiPercent(): number {
    return Math.trunc((this.nuqi * 100) / AttributeData.Nuqi_Max_Value);
  }

  get moveSpeed(): number {
    return this._GetMoveSpeed();
  }

  get maxBaseHp(): number {
    return this._GetMaxBaseHp();
  }

  get curHp(): number {
    return this._GetCurHp();
  }

  get level(): number {
    return this._GetLevel();
  }

  get nuqi(): number {
    return this._GetNuqi();
  }

  get nuqiPercent(): number {
    return this._GetNuqiPercent();
  }

  get gold(): number {
    return this.Allgold();
  }

  get bind_gold(): number {
    return this.AllBindGold();
  }
}

GlobalParse.Bind(5, (row) => {
  const [ragePerAttack, maxRage] = JSON.parse(row.q_string_value ?? '') as [number, number];
  AttributeData.Nuqi_One_Value = ragePerAttack;
  AttributeData.Nuqi_Max_Value = maxRage;
});
