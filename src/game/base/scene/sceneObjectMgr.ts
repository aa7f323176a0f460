export const SceneObjectMgr = {
  Init() {
    return SceneObjectMgr;
  },

  OnFrame(): void {},
};
