#pragma once
#include "game/frame/audio/tracks.h"
#include "game/toys/party/birthday_balloon.h"

/// A cluster of balloons: all that its anchor carries.
struct BalloonGroupWrapper {
  void SetSprites(const std::vector<PictureAsset>& sprites) const;       // one of them each
  void SetBalloonsOffsetY(float offsetY) const;
  void PopBalloons() const;
  void MakeReady() const;                      // also those that popped at the last party
  std::vector<BirthdayBalloon*> Balloons() const { return groupAnchor->FindAllInChildren<BirthdayBalloon>(); }

  Ref<SceneObject> groupAnchor;                // carries them; inactive until they rise
  Vec2 positionOffset;                         // where they fly to: x for each cluster from the second one on, and y
};
BOOST_DESCRIBE_STRUCT(BalloonGroupWrapper, (), (groupAnchor, positionOffset))

/// The balloons of one kind of party. Parties may share clusters: there is one party at a time.
struct BirthdayBalloonGroup {
  CelebrationTypes birthdayType = CelebrationTypes::BirthdayParty;
  std::vector<BalloonGroupWrapper> balloonGroups;
  std::vector<PictureAsset> balloonSprites;
};
BOOST_DESCRIBE_STRUCT(BirthdayBalloonGroup, (), (birthdayType, balloonGroups, balloonSprites))

/// Lets balloons rise around a party.
class BalloonGroupManager : public Component {
 public:
  /// Every other cluster: the first, third … or the second, fourth …
  void SpawnBirthdayBalloons(CelebrationTypes type, float xPosition, bool firstHalf);
  void ResetBalloons();                        // pops all that are left

  std::vector<BirthdayBalloonGroup> balloonGroup;        // one for each type of party

  BOOST_DESCRIBE_CLASS(BalloonGroupManager, (Component), (balloonGroup), (), ())

 private:
  const BirthdayBalloonGroup* currentBalloonGroups = nullptr;
};
