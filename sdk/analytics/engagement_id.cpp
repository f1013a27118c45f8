/*
 * Draws a random ID at Init and a new one after each loaded scene, except for the subscription,
 * parental gate and sign-in scenes, which keep the current one.
 */
#include "sdk/analytics/engagement_id.h"
#include "engine/base/random.h"
#include "engine/scene/scene.h"
#include "sdk/account/membership/subscription_manager.h"

void EngagementID::Init() {
  // An ID that exists already means the handler was added before; adding it twice would draw
  // twice.
  bool isFirst = current.empty();
  GenerateID();
  if (!isFirst) return;
  SceneLoader::onSceneLoaded.Add([](const std::string& name, LoadMode) {
    if (ShouldRegenerateID(name)) GenerateID();
  });
}

void EngagementID::GenerateID() {
  current.clear();
  for (int i = 0; i < LENGTH_OF_ID; ++i) current += CHARACTERS[Random::Range(0, 36)];
}

bool EngagementID::ShouldRegenerateID(const std::string& sceneName) {
  return sceneName != SubscriptionManager::SUBSCRIPTION_SCENE_NAME() && sceneName != SubscriptionManager::PARENTAL_GATE_SCENE() &&
         sceneName != SubscriptionManager::SIGN_IN_SCREEN_SCENE();
}
