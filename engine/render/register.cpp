/*
 * Hooks rendering into the engine: it registers the component classes and adds two steps to the
 * frame, one that moves the particles on by the elapsed time and one that draws.
 */
#include "engine/render/camera.h"
#include "engine/render/gradient_quad.h"
#include "engine/render/line_renderer.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/particle_system.h"
#include "engine/render/renderer.h"
#include "engine/render/sprite_mask.h"
#include "engine/scene/authored.h"
#include "engine/scene/stage.h"

void RegisterRendering() {
  ClassRegistry::Add<Camera, SpriteRenderer, MeshRenderer, GradientQuad, LineRenderer, TrailRenderer, SpriteMask, ParticleSystem, ViewWatcher>();
  Stage::AddPhase(Phase::Animate, [](float deltaTime) { ParticleSystem::StepAll(deltaTime); });
  Stage::AddPhase(Phase::Draw, [](float) { Renderer::DrawFrame(); });
}
