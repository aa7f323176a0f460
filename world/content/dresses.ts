import type { Dress } from '../art/figure/dress.ts';
import { festiveDresses, men, women } from '../art/figure/looks.ts';
import { type GearDyes, gearDyes, gearNames } from '../art/hero/gearDyes.ts';
import type { OutfitName } from '../art/hero/outfits.ts';
import { bodyOfClothes } from '../tables/wardrobe.ts';

interface Clothing {
  /** The outfit on screens. */
  screenOutfit: OutfitName;
  /** The dress on maps. */
  mapDress: Dress;
}

const menDresses = { ...men, groom: festiveDresses.groom, king: festiveDresses.king } satisfies Record<string, Dress>;
const womenDresses = { ...women, bride: festiveDresses.bride, queen: festiveDresses.queen } satisfies Record<
  string,
  Dress
>;

/** Returns the dress for maps in the colours of the outfit for screens. */
function dyeDress(dress: Dress, { robe, coat, under, trim, sash, lining, metal, jewel }: GearDyes): Dress {
  const { headwear, mantle, underskirt, scabbard, pendant, shawl } = dress;
  return {
    ...dress,
    robe: { ...dress.robe, wash: coat === robe ? robe : coat, trim, lining, motif: dress.robe.motif && trim },
    underskirt: underskirt && { ...underskirt, wash: under },
    sash,
    ribbon: dress.ribbon && sash,
    mantle: mantle && { wash: coat, trim },
    shawl: shawl && under,
    headwear: headwear && { ...headwear, trim: jewel },
    scabbard: scabbard && { wash: sash, trim: metal },
    pendant: pendant && { ...pendant, wash: jewel },
  };
}

const clothingPairs: readonly (readonly [his: Clothing, hers: Clothing])[] = [
  [
    { screenOutfit: 'disciple', mapDress: menDresses.disciple },
    { screenOutfit: 'disciple', mapDress: womenDresses.disciple },
  ],
  ...gearNames.map((screenOutfit): [Clothing, Clothing] => {
    const dye: GearDyes = gearDyes[screenOutfit];
    return [
      { screenOutfit, mapDress: dyeDress(menDresses[dye.manOutfit], dye) },
      { screenOutfit, mapDress: dyeDress(womenDresses[dye.womanOutfit], dye) },
    ];
  }),
  ...(
    [
      ['disciple', 'disciple'],
      ['wanderer', 'crimson'],
      ['nightBlade', 'plum'],
      ['grandmaster', 'moonlight'],
      ['groom', 'bride'],
      ['king', 'queen'],
    ] as const
  ).map(([his, hers]): [Clothing, Clothing] => [
    { screenOutfit: his, mapDress: menDresses[his] },
    { screenOutfit: hers, mapDress: womenDresses[hers] },
  ]),
];

/** Everything that players wear, by the number of the body: gear by its grade, then outfits. */
export const dresses: ReadonlyMap<number, Clothing> = new Map(
  clothingPairs.flatMap((pair, clothes) => pair.map((wear, sex) => [bodyOfClothes(clothes, sex + 1), wear] as const)),
);
