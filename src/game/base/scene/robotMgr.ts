export const RobotMgr = {
  Init() {
    return RobotMgr;
  },

  OnFrame(): void {},
};
