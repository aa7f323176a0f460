/** Ways from anywhere to a feature; most check first whether it is open already. */
export const OpenFuncUtil = {
  OpenRecharge(): void {},
};
