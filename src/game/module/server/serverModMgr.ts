import type {
  ReqRegisterFightForPublicMessage,
  ReqRegisterGameForFightMessage,
  ReqRegisterGameForPublicMessage,
  ResConnectGameToFightMessage,
  ResRegisterGameForFightMessage,
  ResRegisterGameForPublicMessage,
} from './serverMessages';

/** Servers register with each other; a client has no part in it and sends nothing. */
export class ServerModMgr {
  SendReqRegisterGameForPublicMessage(_message: ReqRegisterGameForPublicMessage): void {}
  SendReqRegisterGameForFightMessage(_message: ReqRegisterGameForFightMessage): void {}
  SendReqRegisterFightForPublicMessage(_message: ReqRegisterFightForPublicMessage): void {}
  SendResRegisterGameForPublicMessage(_message: ResRegisterGameForPublicMessage): void {}
  SendResRegisterGameForFightMessage(_message: ResRegisterGameForFightMessage): void {}
  SendResConnectGameToFightMessage(_message: ResConnectGameToFightMessage): void {}
}
