#pragma once
#include "engine/ui/ui_image.h"
#include "game/frame/progress/states.h"
#include "game/minigames/jumper/jumper_preset_data.h"

/// Knows which of the two jumpers a scene is, and dresses its interface for it.
class JumperPresetController : public Component {
 public:
  void Init();
  void SetGiftIcon(const PictureAsset& picture) { progrssGiftIcon->picture = picture; }
  const JumperPresetData& CurrentPreset() const { return *preset; }
  int LastLevelDistance() const { return preset->levelDistances.empty() ? 1 : preset->levelDistances.back(); }

  JumperPresetTypes presetType = JumperPresetTypes::Normal;
  TableAsset<JumperPresetData> preset;
  Ref<UiImage> progrssGiftIcon;                // the gift on the progress bar
  std::vector<Ref<UiImage>> popupGiftImages;   // of the win popup
  Ref<UiImage> watchAdPopupPlatformImage;      // of the offer to go on

  BOOST_DESCRIBE_CLASS(JumperPresetController, (Component),
                       (presetType, preset, progrssGiftIcon, popupGiftImages, watchAdPopupPlatformImage), (), ())

 private:
  void ShowPopupGifts(const std::vector<PictureAsset>& pictures);
};
