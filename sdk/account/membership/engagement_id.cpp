#include "sdk/account/membership/engagement_id.h"
#include "engine/data/crypto.h"
#include "engine/scene/scene.h"
#include "sdk/account/membership/subscription_manager.h"

void EngagementID::Init() {
  bool isFirst = current.empty();
  GenerateID();
  if (!isFirst) return;
  SceneLoader::onSceneLoaded.Add([](const std::string& name, LoadMode) {
    if (ShouldRegenerateID(name)) GenerateID();
  });
}

void EngagementID::GenerateID() {
  // Not from the game's own chance: a visit of the same seed would go another way with every id that is drawn.
  current.clear();
  for (char byte : Crypto::RandomBytes(LENGTH_OF_ID)) current += CHARACTERS[uint8_t(byte) % 36];
}

bool EngagementID::ShouldRegenerateID(const std::string& sceneName) {
  return sceneName != SubscriptionManager::SUBSCRIPTION_SCENE_NAME() && sceneName != SubscriptionManager::PARENTAL_GATE_SCENE() &&
         sceneName != SubscriptionManager::SIGN_IN_SCREEN_SCENE();
}
