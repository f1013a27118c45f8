/*
 * Shows the player's coins and lets new ones fly to the bar. The amount itself is kept by
 * PlayerDataManager; the bar only reads and changes it there. Coins are paid in at once, then a
 * coin object flies for a fixed time, and the number on the bar changes when it lands. FrameStep
 * moves the coins in flight and lands those whose time is up.
 */
#include "game/coins/coins_bar.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/scenes/room.h"
#include "game/frame/ui/lerp_color.h"
#include "game/frame/ui/lerp_scale.h"

namespace {
constexpr float FLIGHT_TIME = 0.5f;            // seconds, as all times here
constexpr int HANDFUL = 5;                     // coins
constexpr float ICON_JUMP = 1.35f, ICON_JUMP_TIME = 0.3f;
}  // namespace

void CoinsBar::Created() {
  instance = this;
  UpdateBarDisplay();
}

void CoinsBar::Enabled() { UpdateText(); }

void CoinsBar::UpdateBarDisplay() {
  // Whoever sets this picture must also set coinBarDisplay, which is used unchecked.
  if (noAdsCoinBar) coinBarDisplay->picture = noAdsCoinBar;
  if (addCoinsButton) addCoinsButton->SetEnabled(false);
}

int CoinsBar::Value() { return PlayerDataManager::Instance().Coins; }

void CoinsBar::UpdateText() { text->SetText(std::to_string(Value())); }

void CoinsBar::RemoveCoins(int amount) {
  // The balance isn't checked here, so callers must make sure that it covers the amount.
  PlayerDataManager::Instance().Coins = Value() - amount;
  UpdateText();
}

void CoinsBar::CoinsNotEnough() {
  if (lerpColor) lerpColor->StartLerp();
  if (lerpScale) lerpScale->StartLerp();
}

Vec3 CoinsBar::EndPoint() const { return barRect->Object()->Position(); }

// ---- Coins on their way ----

void CoinsBar::AddCoins(int amount, const Vec3& position, SceneObject* parent) {
  // Paid before the flight, so the coins aren't lost if the scene ends on the way.
  Pay(amount);
  Fly(amount, position, parent);
}

void CoinsBar::Pay(int amount) {
  if (Room::current) Room::current->coinsCollected += amount;
  PlayerDataManager::Instance().Coins = Value() + amount;
}

void CoinsBar::Fly(int amount, const Vec3& position, SceneObject* parent) {
  Coin* coin = coinPrefab.Instantiate<Coin>(parent ? parent : Object(), position);
  // Without a coin object nothing will land, so the number has to be updated now. Sound and
  // onCoinsAdded are left out then.
  if (!coin) return UpdateText();
  coin->Object()->SetLocalScale(1);
  coin->amount = amount;
  if (coin->handful) coin->handful->SetActive(amount >= HANDFUL);
  coin->origin = coin->Position();
  coin->time = Clock::Time();
  coins.push_back(coin);
}

void CoinsBar::FrameStep() {
  for (size_t i = 0; i < coins.size();) {
    Coin* coin = coins[i].Get();
    // A coin destroyed on its way counts as arrived, so its landing still updates the text and
    // raises onCoinsAdded. The times are subtracted before the cast to float, which keeps small
    // steps exact late in a long session.
    float elapsed = coin ? float(Clock::Time() - coin->time) : FLIGHT_TIME;
    // The end point is asked for anew in each frame, so the coin also meets a bar that moves.
    if (coin) coin->SetPosition(Lerp(coin->origin, EndPoint(), elapsed / FLIGHT_TIME));
    if (elapsed < FLIGHT_TIME) {
      ++i;
      continue;
    }
    // Taken out before Land, whose event may let new coins fly and so change the list. The index
    // stays as it is, because the next coin has moved into this place.
    coins.erase(coins.begin() + long(i));
    Land(coin);
  }
}

void CoinsBar::Land(Coin* coin) {
  if (coin) coin->Object()->Destroy();
  // Shows all that is paid, also for coins still in flight: from 100 with two coins of 5 on their
  // way, the first landing already shows 110.
  UpdateText();
  SoundController::PlayUISound(UISounds::EarnCoin);
  LetIconJump();
  onCoinsAdded.Raise();
}

void CoinsBar::LetIconJump() {
  SceneObject* icon = barRect->Object();
  // A second coin may land within the 0.3 seconds of the last jump. Without the cancel two tweens
  // would pull at the same scale.
  Tweens::Cancel(icon);
  icon->SetLocalScale(ICON_JUMP);
  Tweens::Scale(icon, 1, ICON_JUMP_TIME).SetEase(Ease::OutBack);
  if (sparkles) sparkles->Play();
}

REGISTER_COMPONENT(CoinsBar, Coin)
