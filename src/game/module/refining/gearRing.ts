import type { MUIGrid } from '#engine/ui/base/grid';
import type { MUIImage } from '#engine/ui/base/image';
import type { MUILabel } from '#engine/ui/base/label';
import type { MUIPanel } from '#engine/ui/base/panel';
import { UIPicture } from '#engine/ui/base/uiPicture';
import { Q_item } from '#game/data/bean/items';
import { EnumItemType } from '#game/data/enumItemType';
import type { Item } from '#game/data/item';
import { EnumEventType } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import type { ItemInfo } from '#game/module/backpack/backpackMessages';
import { GridUtil, LoadCornerPictures } from '#game/utils/gridUtil';
import { ItemUtil } from '#game/utils/itemUtil';
import { fadeTo, forever, moveBy, place, sequence } from '#platform/action';
import { forgeSlots } from './forgePages';

const readyColor = 0xd4ff9e;
const emptyColor = 0xcdbfa5;
const plainFrameUrl = 'public/grid/74x74.png';
const arrowUrl = 'other/beibao/image/shang.png';
/** High enough above the frame that the note stays legible when a phone shows it at half size. */
const noteBottomPx = 11;
const frameInsetPx = 5;

type Cells = { [Name in `gridEquip${1 | 2 | 3 | 4 | 5 | 6 | 7 | 8 | 9 | 10}`]: MUIGrid };

/**
 * What a page with worn gear has: ten cells, the frame of the chosen one, and two labels that are copied onto each
 * cell.
 */
interface GearRingView extends Cells, Pick<MUIPanel, 'UpdateOn'> {
  imgSelect: MUIImage;
  lab1: MUILabel;
  imgQianghua: MUILabel;
}

interface RingCell {
  gearSlot: number;
  cell: MUIGrid;
  tag: MUILabel;
  /** Only the chosen piece has a note; the others have an arrow, which covers less of them. */
  note: MUILabel;
  arrow: UIPicture;
  piece: ItemInfo | null;
}

export interface GearRingOptions {
  /** Returns what can be done with a piece now, in two or three Chinese characters; an empty text if nothing. */
  GetNote(piece: ItemInfo): string;
  /** Called when another piece is chosen, and when the chosen one has changed. */
  OnPieceChosen(): void;
  /** Called when another piece is chosen, before `OnPieceChosen`: automatic tries were meant for the previous one. */
  OnPieceSwitched?(): void;
  /** True if the same slot stays chosen when the page changes to the gear of another item type. */
  keepsSlot?: boolean;
  /** Returns the piece to show in a slot, if that isn't the worn one. */
  GetShownPiece?(itemType: number, slot: number): ItemInfo | null;
  /** Returns the text on a piece, in place of its strengthening. */
  GetTag?(piece: ItemInfo): string;
}

/**
 * Shows a piece of gear in a cell. White pieces have no frame of their own; the plain one hides the plus sign of an
 * empty cell.
 */
export function ShowPiece(cell: MUIGrid, piece: Item | null | undefined, showsLevel = false): void {
  GridUtil.ShowItem(cell, piece, { showsLock: false, opensDetails: false, showsCount: false, showsLevel });
  if (piece && !ItemUtil.GetItemQuality(piece)) cell.SetFrame(plainFrameUrl);
}

/**
 * The ring of ten worn pieces on a forge page; one of them is chosen. The slot stays chosen as long as it has a piece.
 * The ring calls the page's `Update` when the player's gear or bag changes.
 */
export class GearRing {
  itemType: number = EnumItemType.Equip;
  chosenPiece: ItemInfo | null = null;
  private readonly _cells: readonly RingCell[];
  private _isAnimated = false;

  constructor(
    private readonly _view: GearRingView,
    private readonly _options: GearRingOptions,
  ) {
    const { lab1, imgQianghua, imgSelect } = _view;
    for (const hidden of [lab1, imgQianghua, imgSelect]) hidden.visible = false;
    LoadCornerPictures();
    this._cells = forgeSlots.map((gearSlot, i) =>
      this._CreateCell(gearSlot, _view[`gridEquip${i + 1}` as keyof Cells]),
    );
    _view.UpdateOn(EnumEventType.GAME_GOODS_CHANGED, EnumEventType.GAME_EQUIP_CHANGED);
  }

  private _CreateCell(gearSlot: number, cell: MUIGrid): RingCell {
    const tag = this._view.lab1.clone();
    const note = this._view.imgQianghua.clone();
    tag.setPosition(2, cell.height - 30);
    cell.addChild(tag, 20);
    cell.addChild(note, 20);
    const arrow = new UIPicture();
    arrow.setAnchor(0.5, 0.5);
    arrow.SetUrl(arrowUrl);
    arrow.setPosition(cell.width - 16, 20);
    cell.addChild(arrow, 20);
    const ringCell = { gearSlot, cell, tag, note, arrow, piece: null };
    cell.SetTouchEnabled(true);
    cell.OnClick(() => this._OnTap(ringCell));
    return ringCell;
  }

  private _OnTap({ piece }: RingCell): void {
    if (piece) this.ChoosePiece(piece);
    else Mgr.tips.ShowNotice('没有装备!');
  }

  /** Slot of the chosen piece; null without one. */
  get chosenSlot(): number | null {
    return this.chosenPiece && (Q_item.Get(this.chosenPiece.itemModelId)?.q_kind ?? null);
  }

  ChoosePiece(piece: ItemInfo | null): void {
    const isSamePiece = !!this.chosenPiece?.itemId?.Equal(piece?.itemId);
    this.chosenPiece = piece;
    if (!isSamePiece) this._options.OnPieceSwitched?.();
    const slot = this._cells.find((one) => one.piece === piece && piece);
    this._view.imgSelect.visible = !!slot;
    if (slot) this._view.imgSelect.setPosition(slot.cell.x - frameInsetPx, slot.cell.y - frameInsetPx);
    for (const cell of this._cells) {
      cell.note.visible = !cell.piece || cell === slot;
      cell.arrow.visible = !cell.note.visible && !!this._options.GetNote(cell.piece!);
    }
    this._options.OnPieceChosen();
  }

  /** Shows all pieces that are worn now. `itemType` sets whose gear it is. */
  Update(itemType = this.itemType): void {
    const keptSlot = itemType === this.itemType || this._options.keepsSlot ? this.chosenSlot : null;
    this.itemType = itemType;
    for (const ringCell of this._cells) this._ShowPiece(ringCell, this._PieceIn(ringCell.gearSlot));
    this.ChoosePiece(this._cells.find(({ gearSlot }) => gearSlot === keptSlot)?.piece ?? this._DefaultPiece());
  }

  private _PieceIn(slot: number): ItemInfo | null {
    const { _options: page, itemType } = this;
    return page.GetShownPiece ? page.GetShownPiece(itemType, slot) : Mgr.equip.GetEquipByType(itemType, slot);
  }

  private _TagOf(piece: ItemInfo): string {
    return this._options.GetTag?.(piece) ?? (piece.strenthenLv ? `+${piece.strenthenLv}` : '');
  }

  /** Returns the first worn piece that can be improved, otherwise the first worn piece. */
  private _DefaultPiece(): ItemInfo | null {
    const worn = this._cells.flatMap(({ piece }) => piece ?? []);
    return worn.find((piece) => this._options.GetNote(piece)) ?? worn[0] ?? null;
  }

  private _ShowPiece(slot: RingCell, piece: ItemInfo | null): void {
    const { cell, tag, note } = slot;
    if (piece?.itemModelId !== slot.piece?.itemModelId) ShowPiece(cell, piece && ItemUtil.ItemInfoToItem(piece));
    slot.piece = piece;
    tag.SetText(piece ? this._TagOf(piece) : '');
    const noteText = piece ? this._options.GetNote(piece) : ItemUtil.SlotName(this.itemType, slot.gearSlot);
    note.SetString(noteText);
    note.SetColor(piece ? readyColor : emptyColor);
    this._AnimateNote(slot, !!piece && !!noteText);
  }

  private _AnimateNote({ cell, note }: RingCell, isAnimated: boolean): void {
    if (isAnimated && this._isAnimated && note.actions?.length) return;
    note.stopAllActions();
    note.setPosition(0, noteBottomPx);
    note.opacity = 255;
    if (!isAnimated || !this._isAnimated) return;
    const risePx = cell.height / 4;
    note.runAction(forever(sequence(moveBy(1, 0, risePx), fadeTo(0.5, 0), place(0, noteBottomPx), fadeTo(0.5, 255))));
  }

  /** Starts or stops the animation of the notes. Call it in `OnShow` and `OnHide`. */
  SetAnimated(isAnimated: boolean): void {
    this._isAnimated = isAnimated;
    for (const slot of this._cells) this._AnimateNote(slot, !!slot.piece && !!this._options.GetNote(slot.piece));
  }
}
