#pragma once
#include "engine/ui/ui_image.h"

/// The picture of what was just won, in the win popup.
class TrophyForPopUp : public Component {
 public:
  static constexpr const char* ALL_TROPHIES_FLAG = "AllTrophiesCollected";

  void Enabled() override;
  bool isStar = false;                         // the portal's, instead of a trophy

  std::vector<PictureAsset> trophies;          // in the order in which they are won
  PictureAsset star;
  Ref<UiImage> trophy;

  BOOST_DESCRIBE_CLASS(TrophyForPopUp, (Component), (trophies, star, trophy), (), ())
};
