import type { SpriteFrame } from '#platform/spriteFrame';

/** The few pictures that must be there before the first frame. */
export interface BootPictures {
  background: SpriteFrame | null;
  frame(name: string): SpriteFrame;
}
