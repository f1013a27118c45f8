/*
 * Dresses the progress bar and popups from the scene's preset and the player's portal state. Init
 * returns at the first case that fits, so the order of its checks decides which prize is shown.
 */
#include "game/minigames/jumper/jumper_preset_controller.h"
#include "engine/scene/authored.h"
#include "game/frame/progress/player_data_manager.h"

namespace {
constexpr float EGG_SIZE = 1.2f;               // of the place for a prize, in the win popup
constexpr size_t PORTAL_EGG = 0, PORTAL_STAR = 1;      // among the portal's pictures
}  // namespace

void JumperPresetController::Init() {
  progrssGiftIcon->picture = preset->giftIcon;
  const PlayerDataManager& player = PlayerDataManager::Instance();
  const std::vector<PictureAsset> portal = TableAsset<JumperPresetData>("Jumper/Portal")->popupGiftImages;
  // Comes before the check of presetType, so a star still to be won replaces the usual gifts in
  // both jumpers.
  if (!player.CollectedJumperPortalStar && player.PortalState == PortalStates::SpawnStar) return ShowPopupGifts({portal.at(PORTAL_STAR)});
  if (watchAdPopupPlatformImage) watchAdPopupPlatformImage->picture = preset->platformIcon;
  if (presetType == JumperPresetTypes::Normal) return ShowPopupGifts(preset->popupGiftImages);
  if (player.PortalState != PortalStates::SpawnEgg) return;
  ShowPopupGifts({portal.at(PORTAL_EGG)});
  if (!popupGiftImages.empty()) popupGiftImages.front()->Object()->SetLocalScale(EGG_SIZE);
}

void JumperPresetController::ShowPopupGifts(const std::vector<PictureAsset>& pictures) {
  // Places without a picture are hidden, and pictures without a place are dropped: one picture for
  // three places leaves one showing.
  for (size_t i = 0; i < popupGiftImages.size(); ++i) {
    popupGiftImages[i]->Object()->SetActive(i < pictures.size());
    if (i < pictures.size()) popupGiftImages[i]->picture = pictures[i];
  }
}

REGISTER_COMPONENT(JumperPresetController)
