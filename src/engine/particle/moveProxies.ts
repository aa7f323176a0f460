import type { ParticleEmitter } from './particleEmitter';
import type { ParticleExt } from './particleExt';

/** Flies off with its speed; gravity, and what pulls it to its start or around it, grow with its age. */
export class GravityProxy {
  DoMove(p: ParticleExt, i: number, step: number, emitter: ParticleEmitter): void {
    const { config } = emitter;
    if (config.particleBindEmitter) {
      const startX = emitter.emitterX + p.emitterOffX[i];
      const startY = emitter.emitterY + p.emitterOffY[i];
      p.x[i] += startX - p.startX[i];
      p.y[i] += startY - p.startY[i];
      p.startX[i] = startX;
      p.startY[i] = startY;
      p.emitX[i] = emitter.emitterX;
      p.emitY[i] = emitter.emitterY;
      p.emitRotateZAngle[i] = emitter.emitRotateZAngle;
    }
    const life = p.LifePer(i);
    let pullX = p.gravityX[i] * config.particleGravityXPer.ToValue(life);
    let pullY = p.gravityY[i] * config.particleGravityYPer.ToValue(life);
    const radial = p.radialAcceleration[i];
    const tangential = p.tangentialAcceleration[i];
    if (radial !== 0 || tangential !== 0) {
      const dx = p.x[i] - p.startX[i];
      const dy = p.y[i] - p.startY[i];
      const distance = Math.max(0.01, Math.sqrt(dx * dx + dy * dy));
      pullX += (dx * radial - dy * tangential) / distance;
      pullY += (dy * radial + dx * tangential) / distance;
    }
    const speed = config.particleSpeedPer.ToValue(life);
    const age = p.currentTime[i];
    p.x[i] += step * (p.velocityX[i] * speed + age * pullX);
    p.y[i] += step * (p.velocityY[i] * speed + age * pullY);
  }
}

/** Circles its start, nearer and nearer or farther and farther. */
export class RadialProxy {
  DoMove(p: ParticleExt, i: number, step: number, emitter: ParticleEmitter): void {
    p.emitRotation[i] += p.emitRotationDelta[i] * step;
    p.emitRadius[i] += p.emitRadiusDelta[i] * step;
    if (emitter.config.particleBindEmitter) {
      p.emitX[i] = emitter.emitterX;
      p.emitY[i] = emitter.emitterY;
      p.startX[i] = emitter.emitterX + p.emitterOffX[i];
      p.startY[i] = emitter.emitterY + p.emitterOffY[i];
      p.emitRotateZAngle[i] = emitter.emitRotateZAngle;
    }
    p.x[i] = p.startX[i] - Math.cos(p.emitRotation[i]) * p.emitRadius[i];
    p.y[i] = p.startY[i] - Math.sin(p.emitRotation[i]) * p.emitRadius[i];
  }
}
