export const ParticleManager = {
  sRootPath: '',

  Init(rootPath: string) {
    ParticleManager.sRootPath = rootPath;
    return ParticleManager;
  },

  OnFrame(): void {},
};
