import { readPoints } from './spots.ts';
import { storyPlace } from './tale.ts';

/** 马场驯风, a horse pasture in the mountains. The deer king waits in the open pen at the end of the path. */
export const pasture = storyPlace({
  name: 'The Horse Pasture',
  seed: 491,
  theme: 'pasture',
  features: [
    { kind: 'pond', at: [1690, 960], size: [560, 350] },
    { kind: 'island', at: [1690, 960], size: [210, 156] },
    { kind: 'path', line: readPoints('640,1640 760,1300 900,1080 1060,900 1050,690'), width: 120 },
    { kind: 'fence', line: readPoints('600,640 740,490 1040,430 1340,490 1480,640') },
    { kind: 'fence', line: readPoints('-60,1180 240,1130 520,1170') },
    { kind: 'fence', line: readPoints('1060,1330 1360,1290 1640,1330') },
    { kind: 'grove', plants: ['pine', 'boulder', 'pine'], at: [1024, 90], size: [2300, 330], gap: 210 },
    { kind: 'grove', plants: ['pine', 'plum', 'rock', 'broadleaf'], at: [140, 760], size: [420, 620], gap: 200 },
    { kind: 'grove', plants: ['plum', 'broadleaf', 'shrub'], at: [1850, 560], size: [420, 460], gap: 200 },
    { kind: 'grove', plants: ['plum', 'shrub', 'broadleaf'], at: [1780, 1400], size: [700, 260], gap: 200 },
  ],
  buildings: [
    ['stiltHouse', 480, 420, -10],
    ['hut', 1560, 420, 14],
  ],
  thingPositions: {
    horse: '790,590 1330,590 420,870 520,960 1180,1400 230,1360',
    manger: '940,515 1150,515',
    haystack: '300,620 380,660 1460,740 1600,1260',
    cart: '400,1090',
    lantern: '700,1180 880,1290',
    banner: '620,1250',
    plum: '470,1330 1500,1210',
    crag: '330,150 930,130 1330,190 1930,170',
    well: '1330,1180',
  },
  arrivalPoint: [800, 1250],
  monsterPositions: '900,1060 1130,900 1040,670',
  jumpEnds: '1330,960 1690,970',
});
