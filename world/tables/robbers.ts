/** Monster models of the robbers. Each model is for a few player levels. */
export const robberModels = { from: 2911, to: 2926 } as const;
/** The model of a robber chief is that of its robbers plus this. */
export const chiefModelOffset = 20;

export const IsRobber = (model: number): boolean =>
  model >= robberModels.from && model <= robberModels.to + chiefModelOffset;
