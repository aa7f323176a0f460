import { bootFrames, drawAppIcon, drawBackdrop, drawProgressBar } from './bootArt.ts';
import { type Files, json, webp } from './files.ts';
import { packAtlas } from './packing.ts';
import { encodePalette } from './png.ts';

/** The loading screen's atlas. It is a job of its own, since a player waits for it in front of an empty screen. */
export function loadingAtlas(): Files {
  const sheet = packAtlas(bootFrames());
  return { json: json({ frames: sheet.frames }), png: webp(sheet.canvas) };
}

export function progressBarFiles(): Files {
  const { frame, fill } = drawProgressBar();
  return { frame: webp(frame), fill: webp(fill) };
}

export const loadingBackdrop = (showsClearing: boolean): Files => ({ jpg: webp(drawBackdrop(showsClearing)) });

/** The icon for home screens is a real PNG file, since systems read it. */
export const appIcon = (): Files => ({ png: encodePalette(drawAppIcon()) });
