/*
 * Advances a range of particles by one step, either by speed and acceleration or along a spiral.
 * UpdateParticles in the emitter calls DoMove after it has advanced currentTime and filled
 * lifeAfter and stepSeconds in the shared scratch arrays, so DoMove can't be used without that.
 * With particleBindEmitter, the emitter's own movement is applied first, so that both kinds of
 * movement work from the new start.
 */
import type { ParticleEmitter } from './particleEmitter';
import { type ParticleExt, scratch } from './particleExt';

/** Moves particles along with their emitter. */
function MoveWithEmitter(p: ParticleExt, from: number, to: number, emitter: ParticleEmitter): void {
  const { emitterX, emitterY, emitRotateZAngle } = emitter;
  for (let i = from; i < to; i++) {
    const startX = emitterX + p.emitterOffX[i];
    const startY = emitterY + p.emitterOffY[i];
    // Adds just the change of the start, so the way the particle has already gone is kept. If the
    // emitter goes from 0 to 10, x grows by 10. The old start is needed here, so it is replaced
    // afterwards.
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
    if (config.particleBindEmitter) MoveWithEmitter(p, from, to, emitter);
    // The x, y and z arrays of scratch serve as storage for factors here; what they held before is
    // lost.
    const { lifeAfter, stepSeconds, x: gravityFactorX, y: gravityFactorY, z: speed } = scratch;
    config.particleGravityXPer.ToValues(lifeAfter, gravityFactorX, from, to);
    config.particleGravityYPer.ToValues(lifeAfter, gravityFactorY, from, to);
    config.particleSpeedPer.ToValues(lifeAfter, speed, from, to);
    const { x, y, startX, startY, currentTime, velocityX, velocityY } = p;
    const { gravityX, gravityY, radialAcceleration, tangentialAcceleration } = p;
    for (let i = from; i < to; i++) {
      let accelerationX = gravityX[i] * gravityFactorX[i];
      let accelerationY = gravityY[i] * gravityFactorY[i];
      const radial = radialAcceleration[i];
      const tangential = tangentialAcceleration[i];
      if (radial !== 0 || tangential !== 0) {
        const offsetX = x[i] - startX[i];
        const offsetY = y[i] - startY[i];
        // A particle still at its start has distance 0. The lower limit avoids 0 / 0, and such a
        // particle gets no radial or tangential push.
        const distance = Math.max(0.01, Math.sqrt(offsetX * offsetX + offsetY * offsetY));
        // The radial part points away from the start, the tangential part is at a right angle to
        // it. For an offset of (3, 4), the distance is 5: a radial value of 10 adds (6, 8), a
        // tangential value of 10 adds (-8, 6).
        accelerationX += (offsetX * radial - offsetY * tangential) / distance;
        accelerationY += (offsetY * radial + offsetX * tangential) / distance;
      }
      x[i] += stepSeconds[i] * (velocityX[i] * speed[i] + currentTime[i] * accelerationX);
      y[i] += stepSeconds[i] * (velocityY[i] * speed[i] + currentTime[i] * accelerationY);
    }
  }
}

/** Moves particles in spirals around their start. */
export class RadialProxy {
  DoMove(p: ParticleExt, from: number, to: number, emitter: ParticleEmitter): void {
    if (emitter.config.particleBindEmitter) MoveWithEmitter(p, from, to, emitter);
    const { x, y, startX, startY, emitRotation, emitRotationDelta, emitRadius, emitRadiusDelta } = p;
    for (let i = from; i < to; i++) {
      emitRotation[i] += emitRotationDelta[i] * scratch.stepSeconds[i];
      emitRadius[i] += emitRadiusDelta[i] * scratch.stepSeconds[i];
      // The position is computed anew from start, angle and radius, so whatever x and y held
      // before has no effect.
      x[i] = startX[i] - Math.cos(emitRotation[i]) * emitRadius[i];
      y[i] = startY[i] - Math.sin(emitRotation[i]) * emitRadius[i];
    }
  }
}
