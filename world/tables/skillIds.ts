import type { SkillIconName } from '../content/atlases.ts';

/** The skills of both jobs, by their ids. The client's skill bar and its icons rely on these numbers. */
export const roleSkills = {
  11: { name: '听雨剑法', icon: 'sword-strike', level: 1 },
  12: { name: '断水', icon: 'sword-cross', level: 2 },
  13: { name: '环月', icon: 'sword-circle', level: 6 },
  14: { name: '穿云', icon: 'sword-thrust', level: 10 },
  15: { name: '燎原', icon: 'sword-flame', level: 15 },
  10021: { name: '万剑听雨', icon: 'sword-rain', level: 22 },
  10041: { name: '一剑山河', icon: 'sword-dragon', level: 30 },
  21: { name: '落英扇舞', icon: 'fan-sweep', level: 1 },
  22: { name: '回风', icon: 'fan-whirl', level: 2 },
  23: { name: '飞花', icon: 'fan-petals', level: 6 },
  24: { name: '凝霜', icon: 'fan-frost', level: 10 },
  25: { name: '蝶梦', icon: 'fan-butterfly', level: 15 },
  10022: { name: '惊鸿照影', icon: 'fan-gale', level: 22 },
  10042: { name: '月落千山', icon: 'zither-moon', level: 30 },
} as const satisfies Record<number, { name: string; icon: SkillIconName; level: number }>;

export const rageSkillIds = [10041, 10042];
export const jobOfSkill = (skill: number): 1 | 2 => (skill > 10_000 ? skill % 10 : Math.floor(skill / 10)) as 1 | 2;

/** The skill that the other job has in place of this one. A skill that both jobs have is returned itself. */
export function counterpartOf(skill: number): number {
  if (!(skill in roleSkills)) return skill;
  const step = skill > 10_000 ? 1 : 10;
  return jobOfSkill(skill) === 1 ? skill + step : skill - step;
}

export const bookBoySkillId = 5001;
export const swordSpiritSkillId = 5002;
export const petSkillId = 5003;
export const disguiseSkillId = (disguise: number): number => 5100 + disguise;
export const cloakSkillId = (cloak: number): number => 5200 + cloak;
export const divineWeaponSkillId = (weapon: number, number: number): number => 5300 + weapon * 10 + number;
/** Skills that only one boss has. */
export const bossSkillIds = {
  roll: 9021,
  axes: 9022,
  embers: 9023,
  moon: 9024,
  tide: 9025,
  sand: 9026,
  repentance: 9027,
  blades: 9028,
  hush: 9029,
  doubt: 9030,
  // World bosses, the weakest first
  antlers: 9031,
  cutOff: 9032,
  widening: 9033,
  blankPage: 9034,
  phalanx: 9035,
  firecrackers: 9036,
  tusks: 9037,
  landslide: 9038,
  fireHooves: 9039,
  feathers: 9040,
  nineTails: 9041,
  verdict: 9042,
  // Story dungeons, in their order
  crossCut: 9043,
  rollingLogs: 9044,
  shadowAxes: 9045,
  blindSide: 9046,
  snowedIn: 9047,
  threeTricks: 9048,
  snuffing: 9049,
  eternity: 9050,
  eclipse: 9051,
  interest: 9052,
  mast: 9053,
  lighthouse: 9054,
  echo: 9055,
  casket: 9056,
  broom: 9057,
  // Advancement dungeons
  stoneSwords: 9058,
  gallop: 9059,
  hammer: 9060,
  recital: 9061,
  eyes: 9062,
  shaft: 9063,
  prayerWheel: 9064,
  // Treasuries
  goldRain: 9065,
  cabinet: 9066,
  bids: 9067,
  // The second inner demon
  grudge: 9068,
  // Each tenth floor of the tower
  thousandWinds: 9069,
  snowflake: 9070,
  twinMoons: 9071,
  supreme: 9072,
  // Team dungeons
  stockade: 9073,
  avalanche: 9074,
  erasure: 9075,
  yearEnd: 9076,
  // The floor of the tower that the main quest needs
  fourWinds: 9077,
} as const;

/** All skills of monsters. */
export const monsterSkillIds = {
  ...bossSkillIds,
  strike: 9001,
  roar: 9002,
  charge: 9003,
  punch: 9004,
  slash: 9005,
  foxFire: 9006,
  rally: 9007,
  howl: 9008,
  frost: 9009,
  pounce: 9010,
  shadow: 9011,
  swordRing: 9012,
  guard: 9013,
  quake: 9014,
  plunge: 9015,
  volley: 9016,
  storm: 9017,
} as const;

export const buffIds = {
  insight: 1001,
  strength: 1002,
  toughness: 1003,
  protection: 1004,
  shield: 1101,
  ironShield: 1102,
  slow: 1201,
  stunned: 1202,
  burning: 1203,
  bleeding: 1204,
  winded: 1205,
};
export const buffIcons: Record<keyof typeof buffIds, SkillIconName> = {
  insight: 'meditate',
  strength: 'sword-flame',
  toughness: 'sword-guard',
  shield: 'sword-circle',
  ironShield: 'sword-quake',
  slow: 'fan-frost',
  protection: 'light-step',
  stunned: 'sword-thrust',
  burning: 'fan-butterfly',
  bleeding: 'sword-cross',
  winded: 'meditate',
};

/** Types of buffs (`q_action_type`). The client recognises the shields by these numbers. */
export const buffActionTypes = { wound: 1, stun: 2, protection: 3, shield: 907, ironShield: 910 };
/** What a monster's skill does besides its damage (`q_skill_script`). */
export const skillScriptIds = { leap: 1, rally: 2, guard: 4, plunge: 5, volley: 6, storm: 7 };

/** How long elixirs work, and how their texts say it: a 时辰 is two hours, a 刻 a quarter of an hour. */
export const elixirs = {
  insight: { seconds: 3600, words: '半个时辰' },
  strength: { seconds: 1800, words: '两刻钟' },
  toughness: { seconds: 1800, words: '两刻钟' },
} as const;
