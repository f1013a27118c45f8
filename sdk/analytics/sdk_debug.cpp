/*
 * Collects what the services report, newest first and up to a limit, and answers from the save
 * whether a service is switched on.
 */
#include "sdk/analytics/sdk_debug.h"
#include "engine/base/find.h"
#include "sdk/save/saved_data.h"

void SDKDebug::InitDebugService(ServiceName service) { activated_debug_services.push_back(service); }

void SDKDebug::Log(ServiceName service, std::string message) {
  logQueue.push_front({service, std::move(message), DateTime::Now()});
  if (logQueue.size() > LOG_LIMIT) logQueue.pop_back();
}

bool SDKDebug::IsServiceInTestMode(ServiceName service) { return SavedData::GetInt(SwitchKey(service)) == 1; }

// The switch outlives a restart but the registration doesn't, so a service that hasn't registered
// in this run shows nothing even with its switch on.
bool SDKDebug::ShowsReports(ServiceName service) { return Contains(activated_debug_services, service) && IsServiceInTestMode(service); }
