#pragma once
#include "engine/skeleton/skeleton_renderer.h"
#include "game/toys/party/celebration_event_base.h"

class BalloonGroupManager;

BOOST_DEFINE_ENUM_CLASS(BirthdayState, Celebrate, BlowCandles, EatCake, EndCelebrate)

/// A room's parties with a cake: in the garden, on a picnic rug, by the water, or as a dance.
class BirthdayController : public CelebrationEventBase {
 public:
  /// Birthdays are switched off for now: a cake is eaten without a party.
  void StartCelebration(AnimalBehaviour* /*animal*/, CelebrationTypes /*celebrationType*/) override {}
  /// The party itself.
  void BeginParty(AnimalBehaviour* animal, CelebrationTypes celebrationType);
  /// For the creature nearest to the middle of the view that could be given a cake.
  void BeginPartyHere(CelebrationTypes celebrationType);
  void Initialize() override;
  BirthdayState State() const { return birthdayState; }

  Ref<BalloonGroupManager> balloonManager;
  Ref<SkeletonRenderer> cake;
  std::vector<std::string> candleSkinNames;    // one more candle for each year
  std::string finalCandleSkinName;             // for those who are older
  Ref<SpriteRenderer> picnicRug;
  AnimationReference emptyCakeAnimation, appearCakeCandlesAnimation, burnCakeCandlesAnimation, blowCakeCandlesAnimation,
      blownOutCakeCandlesAnimation, eatCakeAnimation;

  BOOST_DESCRIBE_CLASS(BirthdayController, (CelebrationEventBase),
                       (balloonManager, cake, candleSkinNames, finalCandleSkinName, picnicRug, emptyCakeAnimation, appearCakeCandlesAnimation,
                        burnCakeCandlesAnimation, blowCakeCandlesAnimation, blownOutCakeCandlesAnimation, eatCakeAnimation, BeginPartyHere), (), ())

 protected:
  Routine StartCoreCelebrationSequence() override;
  Routine OnMoveToPositionComplete(Guest animal) override;
  void EndCelebrationEvent() override;

 private:
  void TeleportAndMoveMainAnimal(const Vec3& destination);
  void SpawnBirthdayCake(float xOffset, int animalAge);
  void SetCakeCandles(int animalAge);
  void OnCakeLanded();
  void ShowPicnicRug(bool isActivated, float xOffset);

  Vec3 cakeInitialPosition, cakeInitialScale;  // as authored: from there it drops in
  std::shared_ptr<Skin> cakeSkin;              // the candles of this party
  bool isCakeSpawning = false;                 // until its candles have appeared
  BirthdayState birthdayState = BirthdayState::Celebrate;
};
