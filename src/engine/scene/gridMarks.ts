/** An object on a cell, which may block it. */
export interface GridMark {
  /**
   * Identifies the object: Add and Remove compare this number, not the reference.
   */
  gid: number;
  IsDead(): boolean;
  IsMonsterBlock(): boolean;
  IsPetBlock(): boolean;
  IsPlayerBlock(): boolean;
  IsTransBlock(): boolean;
  IsMonsterGrid(): boolean;
  IsPetGrid(): boolean;
  IsPlayerGrid(): boolean;
  /**
   * Has no blocking counterpart: with bMarkNpcBolck set, an NPC blocks just by being one.
   */
  IsNpcGrid(): boolean;
  IsTransGrid(): boolean;
}

/** Kinds of objects, as bits. */
const KindBit = { PLAYER: 1, MONSTER: 2, NPC: 4, PET: 8 } as const;

/** The objects on each cell, by the cell's index in the grid. */
export class GridMarks {
  // Which objects block their cells
  bMarkMonsterBolck = true;
  bMarkPetBolck = true;
  bMarkPlayerBolck = true;
  bMarkNpcBolck = true;
  /** Dead objects don't block. */
  bMarkCheckDead = true;
  private readonly cells = new Map<number, GridMark[]>();

  Get(cell: number): readonly GridMark[] | null {
    return this.cells.get(cell) ?? null;
  }

  Add(cell: number, mark: GridMark): void {
    const marks = this.cells.get(cell);
    // A second mark with the same gid is ignored, and the first one stays.
    if (!marks) this.cells.set(cell, [mark]);
    else if (!marks.some(({ gid }) => gid === mark.gid)) marks.push(mark);
  }

  Remove(cell: number, mark: GridMark): void {
    // Filtering makes a new array, so a list that Get returned earlier keeps the removed mark,
    // whereas Add pushes into that same list.
    const left = this.cells.get(cell)?.filter(({ gid }) => gid !== mark.gid);
    // Dropping the entry with its last mark makes Get return null again and lets IsFree rely on
    // the map's size.
    if (left?.length) this.cells.set(cell, left);
    else this.cells.delete(cell);
  }

  Clear(): void {
    this.cells.clear();
  }

  IsFree(cell: number): boolean {
    return !this.cells.size || !this.cells.get(cell)?.some((mark) => this.IsBlocking(mark));
  }

  private IsBlocking(mark: GridMark): boolean {
    // Comes first, so a dead object is passed over whatever its kind.
    if (this.bMarkCheckDead && mark.IsDead()) return false;
    return (
      (this.bMarkMonsterBolck && mark.IsMonsterBlock()) ||
      (this.bMarkPetBolck && mark.IsPetBlock()) ||
      (this.bMarkPlayerBolck && mark.IsPlayerBlock()) ||
      (this.bMarkNpcBolck && mark.IsNpcGrid())
    );
  }

  /** Whether an object of these kinds is on the cell. */
  HasObject(cell: number, isOnlyAlive: boolean, kinds: number): boolean {
    // The kinds are added up: 10 asks for monsters (2) or pets (8), and 0 matches nothing.
    const IsOfKinds = (mark: GridMark) =>
      ((kinds & KindBit.PLAYER) !== 0 && mark.IsPlayerGrid()) ||
      ((kinds & KindBit.MONSTER) !== 0 && mark.IsMonsterGrid()) ||
      ((kinds & KindBit.NPC) !== 0 && mark.IsNpcGrid()) ||
      ((kinds & KindBit.PET) !== 0 && mark.IsPetGrid());
    return this.cells.get(cell)?.some((mark) => IsOfKinds(mark) && !(isOnlyAlive && mark.IsDead())) ?? false;
  }

  HasExit(cell: number): boolean {
    // Both conditions must hold for the same mark.
    return this.cells.get(cell)?.some((mark) => mark.IsTransGrid() && mark.IsTransBlock()) ?? false;
  }
}
