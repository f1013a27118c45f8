/*
 * Gives each service that has made itself known a switch, and lets that switch show or hide the
 * service's rows in the log lists.
 */
#include "sdk/debug/content_sdk_debugging.h"
#include "engine/scene/authored.h"
#include "sdk/debug/content_text.h"

REGISTER_COMPONENT(SDKDebuggingEntry, ContentSDKDebugging)

void SDKDebuggingEntry::Init(SDKDebug::ServiceName service) {
  filter = service;
  Show();
}

void SDKDebuggingEntry::Changed() {
  // Reaches the rows that exist already; later ones ask for the switch's state when they register.
  for (const Ref<Tools::LogEntry>& entry : Tools::LogEntry::All())
    if (entry->service == filter) entry->Object()->SetActive(IsOn());
}

void ContentSDKDebugging::AddRows() {
  for (const auto& services = SDKDebug::activated_debug_services; made < services.size(); ++made)
    if (auto* entry = row.Instantiate<SDKDebuggingEntry>(rows.Get())) entry->Init(services[made]);
}
