export const ReceiveType = { CANT_RECEIVE: 0, WAIT_RECEIVE: 1, BE_RECEIVE: 2 } as const;
