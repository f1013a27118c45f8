/*
 * Runs a party for one animal. BeginParty sets out cake, rug and balloons and sends the animals to
 * their places; once the main animal has arrived, StartCoreCelebrationSequence leads through
 * dancing, blowing out the candles, eating and dancing again. It announces each stage in
 * birthdayState, which the routine of every other guest watches to keep in step, and closes with
 * EndCelebrationEvent. The routines wait many times, and an animal may disappear meanwhile, so
 * they test their Guest again before using it.
 */
#include "game/toys/party/birthday_controller.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/scenes/room.h"
#include "game/toys/party/balloon_group_manager.h"
#include "game/toys/party/celebration_collider_detector.h"
#include "game/toys/party/celebration_hats_manager.h"
#include "game/toys/party/celebration_particles_controller.h"
#include "game/toys/party/celebration_sounds_controller.h"

namespace {

constexpr float CELEBRATE_ANIM_DURATION = 4.3f;                // seconds of dancing, before and after the cake
constexpr float PICNIC_RUG_MOVE_DURATION = 0.85f;
constexpr float CAKE_DROP_DURATION = 1.15f;
constexpr float CAKE_DEPTH = -3.45f, GUEST_DEPTH = 0.4f;       // it stands behind the cake, its face above the candles
constexpr float RUG_SLIDE = 1;                                 // units to the left while it appears
constexpr float SIT_DEPTH = 0.21f, SIT_DURATION = 0.15f;       // guests sink into the rug

}  // namespace

void BirthdayController::Initialize() {
  CelebrationEventBase::Initialize();
  // Read before the first party moves and shrinks the cake: later cakes fall from this height and
  // grow to this scale.
  cakeInitialPosition = cake->Object()->LocalPosition();
  cakeInitialScale = cake->Object()->LocalScale();
  cake->Object()->SetActive(false);
  cakeSkin = std::make_shared<Skin>("cakeCandles");
}

// ---- The beginning ----

void BirthdayController::BeginPartyHere(CelebrationTypes celebrationType) {
  if (!Roster() || !sceneCamera) return;
  // Animals that can't take part count as infinitely far away. With the camera at x = 2, animals
  // at 5 and 1 are 3 and 1 away, so the one at 1 is chosen; if it is in the air, the one at 5 is.
  // When nobody is fit, the minimum itself is INFINITY, which the last test turns away.
  const auto fromMiddle = [x = sceneCamera->Position().x](const Guest& animal) {
    return animal && animal->CanEat() && animal->isGrounded && !animal->IsActing() ? std::abs(animal->Position().x - x) : INFINITY;
  };
  const auto nearest = std::ranges::min_element(Roster()->Animals(), {}, fromMiddle);
  if (nearest != Roster()->Animals().end() && fromMiddle(*nearest) < INFINITY) BeginParty(nearest->Get(), celebrationType);
}

void BirthdayController::BeginParty(AnimalBehaviour* animal, CelebrationTypes celebrationType) {
  if (isInProgress) return;
  // Comes before everything that asks for mainAnimal, IsPicnic or CurrentType, none of which is
  // set here.
  PrepareForCelebrationEvent(animal, celebrationType);
  birthdayState = BirthdayState::Celebrate;
  const Vec3 place = Room::OnFloor(animal->Position().x, GUEST_DEPTH);
  eventPositionX = place.x;
  PlayerDataManager& player = PlayerDataManager::Instance();
  // Raised before the cake is made, so that the candles show the new age. It is kept for each type
  // of animal, not for the single one.
  player.SetAnimalAge(animal->AnimalType(), player.GetAnimalAge(animal->AnimalType()) + 1);
  ShowInView(place.x);

  if (IsPicnic()) ShowPicnicRug(true, place.x + RUG_SLIDE);
  SpawnBirthdayCake(place.x, player.GetAnimalAge(animal->AnimalType()));
  // Must precede the spawning, which replaces the manager's record of the clusters to be popped.
  balloonManager->ResetBalloons();
  balloonManager->SpawnBirthdayBalloons(CurrentType(), place.x, true);
  particlesController->PlayConfettiParticles(place.x);
  PlaySound(CelebrationSounds::StartBirthday);
  PlaySound(CelebrationSounds::ConfettiChimes);

  TeleportAndMoveMainAnimal(place);
  ManagePartyParticipants(place);
}

void BirthdayController::TeleportAndMoveMainAnimal(const Vec3& destination) {
  if (mainAnimal->Position().x > PicnicGroundEnd()) TeleportParticipant(mainAnimal.Get());
  MoveToPosition(mainAnimal.Get(), destination, [this] { return StartCoreCelebrationSequence(); });
}

// ---- The cake and the rug ----

void BirthdayController::SpawnBirthdayCake(float xOffset, int animalAge) {
  // Stays true beyond the landing, until the candles have appeared; the main animal goes on
  // dancing for as long.
  isCakeSpawning = true;
  SceneObject* object = cake->Object();
  // A tween left from an earlier cake would pull against the new ones.
  Tweens::Cancel(object);
  object->SetActive(true);
  SetCakeCandles(animalAge);
  object->SetPosition({xOffset, cakeInitialPosition.y, cakeInitialPosition.z});
  object->SetLocalScale(0);
  Tweens::Scale(object, cakeInitialScale, CAKE_DROP_DURATION);
  Tweens::Move(object, Room::OnFloor(xOffset, CAKE_DEPTH), CAKE_DROP_DURATION).SetEase(Ease::OutBounce).OnComplete([this] { OnCakeLanded(); });
  PlaySound(CelebrationSounds::CakeDrop);
}

void BirthdayController::SetCakeCandles(int animalAge) {
  const auto add = [this](const std::string& name) {
    if (const auto candle = cake->Data().FindSkin(name)) cakeSkin->Add(*candle);
    else LogError(Text("the cake has no candle '", name, "'"));
  };
  cakeSkin->Clear();
  // With three names, an age of 2 adds the first two candles and an age of 3 all of them, while
  // from 4 on the final skin stands alone. A skin that the cake lacks is logged and left out.
  if (animalAge > int(candleSkinNames.size())) add(finalCandleSkinName);
  else for (int i = 0; i < animalAge; ++i) add(candleSkinNames[size_t(i)]);
  cake->LoadSkin(cakeSkin);
  cake->Animations().Set(0, emptyCakeAnimation, true);
}

void BirthdayController::OnCakeLanded() {
  cake->Animations().Set(0, appearCakeCandlesAnimation, false).Completed().Add(this, [this] { isCakeSpawning = false; });
  cake->Animations().Queue(0, burnCakeCandlesAnimation, true);
}

void BirthdayController::ShowPicnicRug(bool isActivated, float xOffset) {
  SceneObject* rug = picnicRug->Object();
  // A fade-out that is still running would otherwise switch off, at its end, a rug that has been
  // shown again.
  Tweens::Cancel(rug);
  if (!isActivated) {
    if (rug->IsActiveSelf()) Tweens::Fade(rug, 0, PICNIC_RUG_MOVE_DURATION).OnComplete([rug] { rug->SetActive(false); });
    return;
  }
  const Vec3 local = rug->LocalPosition();
  // The offset is where the slide begins: for a party at x = 4 it is 5, and the rug comes to rest
  // at 4.
  rug->SetPosition({xOffset, local.y, local.z});
  rug->SetActive(true);
  Tweens::Fade(rug, 1, PICNIC_RUG_MOVE_DURATION);
  Tweens::Move(rug, {xOffset - RUG_SLIDE, local.y, local.z}, PICNIC_RUG_MOVE_DURATION).SetEase(Ease::OutSine);
}

// ---- The guest of honour ----

Routine BirthdayController::StartCoreCelebrationSequence() {
  // The routine holds on to its own guest, whatever becomes of the member during the waits.
  const Guest guest = mainAnimal;
  const AnimationTrack track = GetDefaultTrack();
  const SpineAni idle = GetIdleAnim(guest->Animations());
  PrepareAnimalForSequence(guest.Get());
  birthdayState = BirthdayState::Celebrate;
  if (IsPicnic()) guest->PlayAnimation(guest->Animations().sit, true);
  FillWithAnimations(guest.Get(), CELEBRATE_ANIM_DURATION, track);
  guest->QueueAnimation(idle, true);
  guest->QueueAnimation(guest->Animations().neutral, true);
  co_await Seconds(CELEBRATE_ANIM_DURATION);
  // The candles have to wait for the slowest: the dancing goes on until nobody is walking any more
  // and the cake is ready.
  co_await PlayAnimationWhile(guest, [this] { return WalkingAnimals() > 0 || isCakeSpawning; }, track);

  if (!guest) co_return;
  // Ends the first round of cheering in OnMoveToPositionComplete.
  birthdayState = BirthdayState::BlowCandles;
  cake->Animations().Set(0, blowCakeCandlesAnimation, false);
  cake->Animations().Queue(0, blownOutCakeCandlesAnimation, true);
  guest->PlayAnimation(guest->Animations().blowOutCandles, false);
  guest->QueueAnimation(idle, true);
  PlaySound(CelebrationSounds::CandleBlowOut);
  // The blown-out animation loops, so this lasts for the blowing and one round of it.
  co_await Seconds(blowCakeCandlesAnimation.Duration() + blownOutCakeCandlesAnimation.Duration());

  if (!guest) co_return;
  particlesController->Intensify();
  birthdayState = BirthdayState::EatCake;
  // The clusters that BeginParty left out.
  balloonManager->SpawnBirthdayBalloons(CurrentType(), guest->Position().x, false);
  cake->Animations().Set(0, eatCakeAnimation, false);
  guest->ResetTrack(IsPicnic() ? guest->animList->TrackEmotion : guest->animList->TrackMovement);
  guest->PlayAnimation(idle, true);
  guest->PlayAnimation(guest->Animations().eatCake, false);
  for (CelebrationSounds sound : {CelebrationSounds::MoreBalloons, CelebrationSounds::CandleThrowAway, CelebrationSounds::CakeEat,
                                  CelebrationSounds::EmptyPlateSlide})
    PlaySound(sound);
  co_await Seconds(eatCakeAnimation.Duration());

  if (!guest) co_return;
  FillWithAnimations(guest.Get(), CELEBRATE_ANIM_DURATION, track);
  birthdayState = BirthdayState::EndCelebrate;
  ResetAnimationAllTracks(guest.Get());
  guest->QueueAnimation(guest->Animations().happy, true);
  guest->QueueAnimation(idle, true);
  co_await Seconds(CELEBRATE_ANIM_DURATION);
  if (guest) EndCelebrationEvent();
}

void BirthdayController::EndCelebrationEvent() {
  cake->Object()->SetActive(false);
  // Needs no test for a picnic: a rug that isn't active is left alone, and the offset isn't used
  // for hiding.
  ShowPicnicRug(false, 0);
  CelebrationEventBase::EndCelebrationEvent();
  PlaySound(CelebrationSounds::EndBirthday);
}

// ---- The others ----

Routine BirthdayController::OnMoveToPositionComplete(Guest animal) {
  const AnimationTrack track = GetDefaultTrack();
  // Kept from the start, because the last steps run when the party is over and still have to know
  // whether this guest sat down.
  const bool isPicnic = IsPicnic();
  PrepareAnimalForSequence(animal.Get());
  // Taken before the guest sinks in, so that it gets up to the same height: from 1 down to 0.79
  // and back to 1.
  const float standingY = animal->Position().y;
  if (isPicnic) {
    animal->PlayAnimation(animal->Animations().sit, true);
    Tweens::MoveY(animal->Object(), standingY - SIT_DEPTH, SIT_DURATION);
  }
  // Guests cheer, pause while the candles are blown out, and cheer again until the end. Each wait
  // also tests isInProgress, since birthdayState alone wouldn't release them if the party stopped
  // at that stage.
  co_await PlayAnimationWhile(animal, [this] { return isInProgress && birthdayState == BirthdayState::Celebrate; }, track);
  if (animal && !isPicnic && birthdayState == BirthdayState::BlowCandles) animal->PlayAnimation(GetIdleAnim(animal->Animations()), true);
  while (isInProgress && birthdayState == BirthdayState::BlowCandles) co_await NextFrame();
  co_await PlayAnimationWhile(animal, [this] { return isInProgress; }, track);

  if (!animal) co_return;
  animal->PlayAnimation(animal->Animations().idle, true);
  animal->PlayAnimation(animal->Animations().happy, true);
  if (isPicnic) {
    // Keeps a sinking that hasn't finished from working against the rise.
    Tweens::Cancel(animal->Object());
    Tweens::MoveY(animal->Object(), standingY, SIT_DURATION);
    // The guest is handed back only when it stands at its full height again.
    co_await Seconds(SIT_DURATION);
    if (!animal) co_return;
  }
  ResetParticipant(animal.Get());
}

REGISTER_COMPONENT(BirthdayController)
