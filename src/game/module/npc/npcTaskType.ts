/** Services that NPCs offer, by their `serviceId`. */
export const NpcTaskType = {
  NPC_PANEL_TASK: 1,
  NPC_PANEL_SHOP: 2,
  NPC_PANEL_FLY: 3,
  NPC_PANEL_FORGE: 4,
  NPC_PANEL_STORE: 5,
  NPC_PANEL_CATAPULTS: 6,
  NPC_PANEL_ESCORT: 7,
  NPC_PANEL_CLOSE: 8,
  NPC_PANEL_QUNYINGCATAPULTS: 9,
  NPC_PANEL_SCRIPT: 20,
} as const;
