#pragma once
#include <vector>
#include "engine/scene/template.h"
#include "engine/ui/ui_button.h"
#include "engine/ui/ui_image.h"
#include "engine/ui/ui_text.h"
#include "game/frame/ui/ui_burst.h"

class LerpColor;
class LerpScale;

/// On a coin that flies to the bar.
class Coin : public Component {
 public:
  double time = 0;                             // game time at its start, seconds
  int amount = 0;
  Vec3 origin;
  Ref<SceneObject> handful;                    // more of them, shown for larger amounts; may be none

  BOOST_DESCRIBE_CLASS(Coin, (Component), (handful), (), ())
};

/// The player's coins, in every scene that shows them. All that a scene earns and spends goes through its bar, which
/// saves it at once:
///
///     if (price > bar->Value()) { …Play(UISounds::NotEnough); bar->CoinsNotEnough(); return; }
///     bar->RemoveCoins(price);
class CoinsBar : public Component {
 public:
  static inline Ref<CoinsBar> instance;

  void SetCoins(int coins);                    // as the scene begins, and after others changed the balance
  /// Coins fly from a point in the interface's space (pixels on overlay canvases) into the bar, which counts them as they
  /// land. `parent`: under which they fly; none: the bar.
  void AddCoins(int amount, const Vec3& position, SceneObject* parent = nullptr);
  void RemoveCoins(int amount);
  void CoinsNotEnough();
  void UpdateBarDisplay();
  void UpdateText();
  int Value() const { return value; }
  Vec3 EndPoint() const;                       // where coins land
  Event<>& OnCoinsBarClick() { return addCoinsButton->onClick; }
  Event<> onCoinsAdded;                        // for each coin that lands

  void Created() override;
  void FrameStep() override;

  Ref<UiButton> addCoinsButton;                // may be none
  Ref<LerpColor> lerpColor;
  Ref<LerpScale> lerpScale;
  Ref<UiText> text;
  Template coinPrefab{"ui/flying_coin"};
  Ref<UiRect> barRect;                         // to which coins fly
  Ref<UiImage> coinBarDisplay;
  PictureAsset noAdsCoinBar;
  Ref<UiBurst> sparkles;                       // where a coin lands; may be none

  BOOST_DESCRIBE_CLASS(CoinsBar, (Component),
                       (addCoinsButton, lerpColor, lerpScale, text, coinPrefab, barRect, coinBarDisplay, noAdsCoinBar, sparkles), (), ())

 private:
  void Change(int by);
  void Land(Coin* coin);
  void LetIconJump();

  int value = 0;
  std::vector<Ref<Coin>> coins;                // in the air, in the order of their start
};
