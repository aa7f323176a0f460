/** Numbers of sign-ins that give an extra reward. */
export const extraRewardDays = [3, 7, 14, 20, 25] as const;
