/** Converts a channel from 0 to 1 into 0 to 255, rounded down. */
export const Byte = (channel: number): number => Math.trunc(Math.min(1, Math.max(0, channel)) * 255);

/** A colour of four channels, each from 0 to 1. */
export class ParticleColorArgb {
  constructor(
    public red = 0,
    public green = 0,
    public blue = 0,
    public alpha = 0,
  ) {}

  /** 0xRRGGBB */
  ToRgb(): number {
    return (Byte(this.red) << 16) | (Byte(this.green) << 8) | Byte(this.blue);
  }

  /** 0xAARRGGBB */
  ToARgb(): number {
    return ((Byte(this.alpha) << 24) | this.ToRgb()) >>> 0;
  }

  FromRgb(packed: number): void {
    this.red = ((packed >> 16) & 255) / 255;
    this.green = ((packed >> 8) & 255) / 255;
    this.blue = (packed & 255) / 255;
  }

  FromArgb(packed: number): void {
    this.FromRgb(packed);
    this.alpha = (packed >>> 24) / 255;
  }

  CopyFrom({ red, green, blue, alpha }: ParticleColorArgb): void {
    this.red = red;
    this.green = green;
    this.blue = blue;
    this.alpha = alpha;
  }
}
