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

/// Shows the player's coins, `PlayerDataManager::Coins`, in every scene that has them. What a scene earns and spends goes
/// through its bar, which changes and saves that balance at once. Flying coins are only a picture of what has been paid.
///
///     if (price > bar->Value()) { …Play(UISounds::NotEnough); bar->CoinsNotEnough(); return; }
///     bar->RemoveCoins(price);
class CoinsBar : public Component {
 public:
  static inline Ref<CoinsBar> instance;

  /// Coins fly from a point in the interface's space (pixels on overlay canvases) into the bar, which shows them as they
  /// land. `parent`: under which they fly; none: the bar.
  void AddCoins(int amount, const Vec3& position, SceneObject* parent = nullptr);
  /// `AddCoins` in two steps, for what is seen later than it is paid.
  static void Pay(int amount);
  void Fly(int amount, const Vec3& position, SceneObject* parent = nullptr);
  void RemoveCoins(int amount);
  void CoinsNotEnough();
  void UpdateBarDisplay();
  void UpdateText();                           // after others changed the balance; the bar begins with it by itself
  static int Value();
  Vec3 EndPoint() const;                       // where coins land
  Event<>& OnCoinsBarClick() { return addCoinsButton->onClick; }
  Event<> onCoinsAdded;                        // for each coin that lands

  void Created() override;
  void Enabled() override;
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
  void Land(Coin* coin);
  void LetIconJump();

  std::vector<Ref<Coin>> coins;                // in the air, in the order of their start
};
