import { ToolMap } from '#engine/common/toolMap';
import { JxLayer } from '#engine/filter/jxLayer';
import type { ParticleSystem } from '#engine/particle/particleSystem';
import { ToolBase } from '#engine/tool/toolBase';
import { Mgr } from '#game/main/mgr';

const particleFiles = ['test/Rotation.pex', 'test/StarTrail.pex', 'test/mulFrame.pex', 'test/WaterJet.pex'];
let nextParticleIndex = 0;
let particle: ParticleSystem | null = null;

/** The first two go along with the player, the others stay on the ground. */
function ShowNextParticle(): void {
  const player = Mgr.mainPlayer;
  if (!player) return;
  if (particle) Mgr.particleMgr.RemoveASystem(particle.id);
  const followsPlayer = nextParticleIndex < 2;
  particle = Mgr.particleMgr.CreateAParticle(particleFiles[nextParticleIndex], player);
  nextParticleIndex = (nextParticleIndex + 1) % particleFiles.length;
  if (followsPlayer) player.AddBottomChild(particle);
  else {
    particle.setPosition(player.x, player.y);
    Mgr.sceneLayer.AddBottom(particle);
  }
  particle.Start();
}

/** Switches an effect on, then through its modes, then off. */
function NextMode(
  flag: number,
  SetActive: (active: boolean) => void,
  effect: () => { renderIdx: number },
  lastMode: number,
): void {
  if (!Mgr.sceneLayer.oSceneRoot.IsEffectOn(flag)) SetActive(true);
  else if (++effect().renderIdx >= lastMode) SetActive(false);
}

const ToggleShader =
  (flag: number, name: 'WaveFullMe' | 'SpeciaMe' | 'GrayMe' | 'GlowFilterMe' | 'NegativeMe') => () => {
    const root = Mgr.sceneLayer.oSceneRoot;
    root[name](!root.IsEffectOn(flag));
  };

const SlideRobotsTo = (x: number, y: number) => () => Mgr.robotMgr.DownHillMonster(ToolMap.GridPt2PixPt(x, y, true));

const debugActions: Record<string, () => void> = {
  i: () => Mgr.sceneMap.DoChangeMap(ToolBase.RamdonRangeInt(1001, 1015), 0),
  o: SlideRobotsTo(32, 25),
  p: SlideRobotsTo(46, 45),
  q: () => Mgr.robotMgr.CreateRobotMonster(),
  w: () => Mgr.robotMgr.ClearAll(),
  1: ShowNextParticle,
  2: ToggleShader(JxLayer.LAYER_WAVE, 'WaveFullMe'),
  3: () => {
    const root = Mgr.sceneLayer.oSceneRoot;
    NextMode(JxLayer.LAYER_BLOOM, root.BloomMe, () => root._oBloom!, 3);
  },
  4: ToggleShader(JxLayer.LAYER_SPECIA, 'SpeciaMe'),
  5: ToggleShader(JxLayer.LAYER_GRAY, 'GrayMe'),
  6: ToggleShader(JxLayer.LAYER_GLOWFILTER, 'GlowFilterMe'),
  7: () => {
    const root = Mgr.sceneLayer.oSceneRoot;
    NextMode(JxLayer.LAYER_POINTLIGHT, root.PointLightMe, () => root._oPointLight!, 2);
  },
  8: ToggleShader(JxLayer.LAYER_NEGATIVE, 'NegativeMe'),
};

/** Keys for developers, who test effects in the running game. */
export const PressDebugKey = (key: string): void => debugActions[key]?.();
