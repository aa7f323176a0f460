import type { hitEffects } from './effects.ts';

interface SkillEffect {
  name: string;
  /**
   * The effect's name in the folder "effect/uer". It is as large as the skill's area, around the caster or the target.
   */
  cast: string;
  hit: keyof typeof hitEffects;
}

export const skillEffects = {
  11: { name: '听雨剑法', cast: 's11', hit: 'blade' },
  12: { name: '断水', cast: 's12', hit: 'cut' },
  13: { name: '环月', cast: 's13', hit: 'blade' },
  14: { name: '穿云', cast: 's14', hit: 'critical' },
  15: { name: '燎原', cast: 's15', hit: 'fire' },
  10021: { name: '万剑听雨', cast: 's10021', hit: 'blade' },
  10041: { name: '一剑山河', cast: 's10041', hit: 'ink' },
  21: { name: '落英扇舞', cast: 's21', hit: 'palm' },
  22: { name: '回风', cast: 's22', hit: 'sound' },
  23: { name: '飞花', cast: 's23', hit: 'spark' },
  24: { name: '凝霜', cast: 's24', hit: 'frost' },
  25: { name: '蝶梦', cast: 's25', hit: 'palm' },
  10022: { name: '惊鸿照影', cast: 's10022', hit: 'sound' },
  10042: { name: '月落千山', cast: 's10042', hit: 'frost' },
  5001: { name: '掷笔', cast: 's5001', hit: 'ink' },
  5002: { name: '灵剑', cast: 's5002', hit: 'blade' },
  5003: { name: '扑咬', cast: 's5003', hit: 'claw' },
  9001: { name: '扑击', cast: 's9001', hit: 'claw' },
  9002: { name: '震吼', cast: 's9002', hit: 'burst' },
} as const satisfies Readonly<Record<number, SkillEffect>>;
