/** How long the server lets a player accept an invitation to a team dungeon. */
export const invitationSeconds = 300;
/** How soon a player can be invited to the same team again. */
export const inviteAgainAfterSeconds = 60;
