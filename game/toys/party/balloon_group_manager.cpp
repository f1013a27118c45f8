/*
 * Sends up the balloon clusters of a party in two halves and clears them away again.
 * SpawnBirthdayBalloons looks up the group for the type of party and starts every other cluster;
 * the balloons' own rise begins when their anchor becomes active. ResetBalloons works on the group
 * that was looked up last.
 */
#include "game/toys/party/balloon_group_manager.h"
#include "engine/base/find.h"
#include "engine/base/random.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"

namespace {

constexpr float PICNIC_GROUND_OFFSET_Y = 3.75f;
constexpr float START_APART = 1.5f, START_HEIGHT = 1.5f;       // of the clusters
constexpr float RISE_TIME = 1.4f;                              // seconds

}  // namespace

// ---- A cluster ----

void BalloonGroupWrapper::SetSprites(const std::vector<PictureAsset>& sprites) const {
  for (BirthdayBalloon* balloon : Balloons()) balloon->SetSprite(Random::Pick(sprites));
}

void BalloonGroupWrapper::SetBalloonsOffsetY(float offsetY) const {
  for (BirthdayBalloon* balloon : Balloons()) balloon->SetGroundOffsetY(offsetY);
}

void BalloonGroupWrapper::PopBalloons() const {
  for (BirthdayBalloon* balloon : Balloons()) balloon->Explode();
}

void BalloonGroupWrapper::MakeReady() const {
  // With the anchor off, the balloons can be switched on one by one without starting; they all
  // start when the anchor is activated.
  groupAnchor->SetActive(false);
  for (BirthdayBalloon* balloon : Balloons()) balloon->Object()->SetActive(true);
}

// ---- All of them ----

void BalloonGroupManager::SpawnBirthdayBalloons(CelebrationTypes type, float xPosition, bool firstHalf) {
  // Points into balloonGroup, so that vector must not change while the pointer is in use.
  currentBalloonGroups = FindBy(balloonGroup, &BirthdayBalloonGroup::birthdayType, type);
  if (!currentBalloonGroups) return;
  const std::vector<BalloonGroupWrapper>& clusters = currentBalloonGroups->balloonGroups;
  for (size_t i = firstHalf ? 0 : 1; i < clusters.size(); i += 2) {
    const BalloonGroupWrapper& cluster = clusters[i];
    cluster.MakeReady();
    cluster.SetSprites(currentBalloonGroups->balloonSprites);
    // Must follow MakeReady, since a balloon that is switched off there sets its offset back to 0.
    if (type == CelebrationTypes::PicnicParty) cluster.SetBalloonsOffsetY(PICNIC_GROUND_OFFSET_Y);
    // Clusters 0, 1, 2 get -1, 0, 1: the second rises at xPosition itself, its neighbours start
    // 1.5 units to either side.
    const float place = float(i) - 1;
    cluster.groupAnchor->SetPosition({place * START_APART + xPosition, START_HEIGHT, 0});
    cluster.groupAnchor->SetActive(true);
    Tweens::Move(cluster.groupAnchor.Get(), {place * cluster.positionOffset.x + xPosition, cluster.positionOffset.y, 0}, RISE_TIME).SetEase(Ease::InOutSine);
  }
}

void BalloonGroupManager::ResetBalloons() {
  if (!currentBalloonGroups) return;
  for (const BalloonGroupWrapper& cluster : currentBalloonGroups->balloonGroups) {
    // Goes before the switching off, as Explode ignores a balloon whose collider isn't active.
    cluster.PopBalloons();
    cluster.groupAnchor->SetActive(false);
  }
}

REGISTER_COMPONENT(BalloonGroupManager)
