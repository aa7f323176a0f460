export class ParticleRain {}
