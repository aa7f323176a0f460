import type { ParticleEmitter } from './particleEmitter';
import { type ParticleExt, work } from './particleExt';

/** Moves particles along with their emitter. */
function Bind(p: ParticleExt, from: number, to: number, emitter: ParticleEmitter): void {
  const { emitterX, emitterY, emitRotateZAngle } = emitter;
  for (let i = from; i < to; i++) {
    const startX = emitterX + p.emitterOffX[i];
    const startY = emitterY + p.emitterOffY[i];
    p.x[i] += startX - p.startX[i];
    p.y[i] += startY - p.startY[i];
    p.startX[i] = startX;
    p.startY[i] = startY;
    p.emitX[i] = emitterX;
    p.emitY[i] = emitterY;
    p.emitRotateZAngle[i] = emitRotateZAngle;
  }
}

/** Moves particles by their speed, and by gravity, radial and tangential acceleration, which grow with their age. */
export class GravityProxy {
  DoMove(p: ParticleExt, from: number, to: number, emitter: ParticleEmitter): void {
    const { config } = emitter;
    if (config.particleBindEmitter) Bind(p, from, to, emitter);
    const { lifeAfter, step, x: shareX, y: shareY, z: speed } = work;
    config.particleGravityXPer.ToValues(lifeAfter, shareX, from, to);
    config.particleGravityYPer.ToValues(lifeAfter, shareY, from, to);
    config.particleSpeedPer.ToValues(lifeAfter, speed, from, to);
    const { x, y, startX, startY, currentTime, velocityX, velocityY } = p;
    const { gravityX, gravityY, radialAcceleration, tangentialAcceleration } = p;
    for (let i = from; i < to; i++) {
      let pullX = gravityX[i] * shareX[i];
      let pullY = gravityY[i] * shareY[i];
      const radial = radialAcceleration[i];
      const tangential = tangentialAcceleration[i];
      if (radial !== 0 || tangential !== 0) {
        const awayX = x[i] - startX[i];
        const awayY = y[i] - startY[i];
        const distance = Math.max(0.01, Math.sqrt(awayX * awayX + awayY * awayY));
        pullX += (awayX * radial - awayY * tangential) / distance;
        pullY += (awayY * radial + awayX * tangential) / distance;
      }
      x[i] += step[i] * (velocityX[i] * speed[i] + currentTime[i] * pullX);
      y[i] += step[i] * (velocityY[i] * speed[i] + currentTime[i] * pullY);
    }
  }
}

/** Moves particles in spirals around their start. */
export class RadialProxy {
  DoMove(p: ParticleExt, from: number, to: number, emitter: ParticleEmitter): void {
    if (emitter.config.particleBindEmitter) Bind(p, from, to, emitter);
    const { x, y, startX, startY, emitRotation, emitRotationDelta, emitRadius, emitRadiusDelta } = p;
    for (let i = from; i < to; i++) {
      emitRotation[i] += emitRotationDelta[i] * work.step[i];
      emitRadius[i] += emitRadiusDelta[i] * work.step[i];
      x[i] = startX[i] - Math.cos(emitRotation[i]) * emitRadius[i];
      y[i] = startY[i] - Math.sin(emitRotation[i]) * emitRadius[i];
    }
  }
}
