import type {
  ReqRegisterFightForPublicMessage,
  ReqRegisterGameForFightMessage,
  ReqRegisterGameForPublicMessage,
  ResConnectGameToFightMessage,
  ResRegisterGameForFightMessage,
  ResRegisterGameForPublicMessage,
} from './serverMessages';

/** Servers register with each other. The client takes no part in this, so the methods do nothing. */
export class ServerModMgr {
  SendReqRegisterGameForPublicMessage(_message: ReqRegisterGameForPublicMessage): void {}
  SendReqRegisterGameForFightMessage(_message: ReqRegisterGameForFightMessage): void {}
  SendReqRegisterFightForPublicMessage(_message: ReqRegisterFightForPublicMessage): void {}
  SendResRegisterGameForPublicMessage(_message: ResRegisterGameForPublicMessage): void {}
  SendResRegisterGameForFightMessage(_message: ResRegisterGameForFightMessage): void {}
  SendResConnectGameToFightMessage(_message: ResConnectGameToFightMessage): void {}
}
