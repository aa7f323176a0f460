export const SceneActionMgr = {
  Init() {
    return SceneActionMgr;
  },
};
