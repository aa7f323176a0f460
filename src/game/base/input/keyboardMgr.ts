export const KeyboardMgr = {
  Init() {
    return KeyboardMgr;
  },
};
