#pragma once
#include "engine/render/line_renderer.h"
#include "engine/render/particle_system.h"
#include "engine/scene/template.h"
#include "engine/ui/ui_image.h"
#include "game/frame/ui/ui_burst.h"

/// The finger that shows a new player what to do. A new hint takes the place of the last one.
class MergeTutorialHints : public Component {
 public:
  void SetActive(bool isEnabled);
  void ShowTapHint(const Vec3& place);
  void ShowDragHint(const Vec3& from, const Vec3& to);
  void HideHint();

  bool dims = true;                            // the room behind the platforms
  Ref<SceneObject> hint, circleHint, fade;

  BOOST_DESCRIBE_CLASS(MergeTutorialHints, (Component), (hint, circleHint, fade), (), ())

 private:
  void ShowHand(const Vec3& place, std::function<void()> then);
};

/// How far the level is. Each step sends a star into it.
class MergeProgressBarController : public Component {
 public:
  void Init(float totalStepsCount, bool isGameEndless);
  void SpawnParticlesAndUpdateBar(float stepsCount, const Vec3& from);

  Ref<UiImage> progressBarFill;
  Ref<SceneObject> barIcon, giftIcon;
  Ref<UiBurst> iconParticles;
  Color progressBarHighlight;
  Template starBurst{"merge/star_burst"};

  BOOST_DESCRIBE_CLASS(MergeProgressBarController, (Component), (progressBarFill, barIcon, giftIcon, iconParticles, progressBarHighlight, starBurst), (), ())

 private:
  void PlayFillAnimation(float stepsCount);

  float total = 1;
  Color initialBarColor;
};

/// The rainbow that a power-up draws across the sky.
class MergePowerUpBackgroundEffect : public Component {
 public:
  void Play(const Vec3& from, const Vec3& to);
  void Stop();

  std::vector<Ref<LineRenderer>> stripes;      // side by side, from the outermost
  Ref<ParticleSystem> rainbowTrail;            // confetti where it is being drawn
  Ref<SpriteRenderer> lightRenderer;

  BOOST_DESCRIBE_CLASS(MergePowerUpBackgroundEffect, (Component), (stripes, rainbowTrail, lightRenderer), (), ())

 private:
  void DrawStripes(const Vec3& from, const Vec3& to, float until) const;
};
