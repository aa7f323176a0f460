/** How long the server lets a player accept an invitation to a team dungeon. */
export const invitationSeconds = 300;
