/** Pages of the settings window. */
export const SetTypeEnum = { SETTING_HOOK: 1, SETTING_SYSTERM: 2, SETTING_CHAT: 3, SETTING_ACCOUNT: 4 } as const;
