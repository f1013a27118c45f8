#include "sdk/ads/ad_services.h"
#include "sdk/config/app_config.h"

void AdServices::Init() { state = STATE_LOADING_CONFIG; }

void AdServices::Update() {
  // Without a network no configuration has an ad for us.
  if (state == STATE_LOADING_CONFIG && AppConfig::state == AppConfig::STATE_LOADED) state = STATE_DISABLED;
}
