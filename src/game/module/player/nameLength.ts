/** Letters in a role's name, also checked by the server. */
export const nameLengthLimits = { min: 2, max: 8 };
