/*
 * Runs the party for one animal that is already in its place. StartCelebration sets the scene and
 * calls the guests; StartCoreCelebrationSequence keeps the animal dancing until they have come,
 * then a while longer, and ends the event. isInProgress ties this to the tree: while it is set, a
 * second start does nothing and the visitor stays.
 */
#include "game/toys/christmas/christmas_party_controller.h"
#include "engine/scene/authored.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/toys/party/celebration_collider_detector.h"
#include "game/toys/party/celebration_hats_manager.h"
#include "game/toys/party/celebration_particles_controller.h"
#include "game/toys/party/celebration_sounds_controller.h"
#include "sdk/analytics/analytics_wrapper.h"

namespace {
constexpr float CELEBRATE_ANIM_DURATION = 5;   // seconds of dancing, before and after all guests have come
}

void ChristmasPartyController::StartCelebration(AnimalBehaviour* animal, CelebrationTypes celebrationType) {
  if (isInProgress) return;
  PrepareForCelebrationEvent(animal, celebrationType);
  const Vec3 place = animal->Position();
  eventPositionX = place.x;
  ShowInView(place.x);
  // The dance asks for walking guests only after its first 5 seconds, so those called by the next
  // line are counted.
  MoveToPosition(animal, place, [this] { return StartCoreCelebrationSequence(); });
  ManagePartyParticipants(place);
  particlesController->PlayConfettiParticles(place.x);
  particlesController->Intensify();
  PlaySound(CelebrationSounds::StartBirthday);
  PlaySound(CelebrationSounds::ConfettiChimes);
  ActivateColliders(true, place);
  AnalyticsWrapper::TryTrackEventOnce("Xmas", "Start Xmas party");
}

Routine ChristmasPartyController::StartCoreCelebrationSequence() {
  // Held through all the waits below. The animal may be gone after any of them, hence the checks
  // before it is used again.
  const Guest guest = mainAnimal;
  PrepareAnimalForSequence(guest.Get());
  FillWithAnimations(guest.Get(), CELEBRATE_ANIM_DURATION, GetDefaultTrack());
  guest->QueueAnimation(GetIdleAnim(guest->Animations()), true);
  guest->QueueAnimation(guest->Animations().neutral, true);
  co_await Seconds(CELEBRATE_ANIM_DURATION);
  // With nobody walking this ends at once and the party takes about 10 seconds. If the last guest
  // arrives after 12, it takes about 17.
  co_await PlayAnimationWhile(guest, [this] { return WalkingAnimals() > 0; }, GetDefaultTrack());
  if (!guest) co_return;
  FillWithAnimations(guest.Get(), CELEBRATE_ANIM_DURATION, GetDefaultTrack());
  ResetAnimationAllTracks(guest.Get());
  guest->QueueAnimation(guest->Animations().happy, true);
  guest->QueueAnimation(GetIdleAnim(guest->Animations()), true);
  co_await Seconds(CELEBRATE_ANIM_DURATION);
  if (!guest) co_return;
  PlaySound(CelebrationSounds::EndBirthday);
  EndCelebrationEvent();
}

REGISTER_COMPONENT(ChristmasPartyController)
