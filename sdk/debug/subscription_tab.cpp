#include "sdk/debug/subscription_tab.h"
#include "engine/scene/authored.h"
#include "sdk/account/authentication.h"

REGISTER_COMPONENT(SubscriptionTabButtonScript, SubscriptionTabTextUpdate)

void SubscriptionTabTextUpdate::FrameStep() {
  constexpr const char* PROVIDERS[] = {"None", "Google", "Apple", "Local Google Play", "Local Apple"};
  const size_t provider = size_t(Authentication::authentication_provider);
  label->SetText(std::string("Authentication provider: ") + (provider < std::size(PROVIDERS) ? PROVIDERS[provider] : "Error"));
}
