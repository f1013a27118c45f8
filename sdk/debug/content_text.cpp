/*
 * Runs the console's lists of texts and the rows in them. AddLog makes a row, notes it in one
 * register shared by all lists and drops the oldest rows above the limit; the list for services
 * also feeds it from SDKDebug's queue. Copying and saving read that register back, and take either
 * the rows with a service or those without one.
 */
#include "sdk/debug/content_text.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/device/device.h"
#include "engine/scene/authored.h"
#include "sdk/account/membership/subscription_data_config.h"
#include "sdk/ads/ad_services.h"
#include "sdk/config/app_config.h"
#include "sdk/debug/debug_console.h"
#include "sdk/save/file_wrapper.h"
#include "sdk/util/log_text.h"
#include "sdk/util/time_utils.h"

REGISTER_COMPONENT(Tools::LogEntry, ContentText)

namespace Tools {

// A destroyed row doesn't sign off, so dead references are cleared here before each reading. The
// result is the register itself: adding a row while walking it would break the loop.
const std::vector<Ref<LogEntry>>& LogEntry::All() {
  std::erase_if(instances, [](const Ref<LogEntry>& entry) { return !entry; });
  return instances;
}

void LogEntry::Register(std::optional<SDKDebug::ServiceName> itsService) {
  service = itsService;
  instances.push_back(this);
  // A report whose switch is off is hidden, not refused, so that switching it on later brings it
  // into view.
  if (service) Object()->SetActive(SDKDebug::ShowsReports(*service));
}

void LogEntry::CopyToClipboard() {
  copyLabel->SetText("Coppied!");
  Device::SetClipboard(full_text);
  coppy_button_timer = 3;
}

void LogEntry::FrameStep() {
  ExpandableRow::FrameStep();
  // Fires once, in the frame in which the 3 seconds run out. After that the first test fails, as
  // it does for the starting value of -1.
  if (coppy_button_timer > 0 && (coppy_button_timer -= TimeUtils::capped_unscaled_delta_time()) <= 0) copyLabel->SetText("Copy");
}

}  // namespace Tools

using LogRow = Tools::LogEntry;

// With a limit of 50, the 51st row pushes out the first child, which is the oldest. It must be
// destroyed at once: the loop counts the children, and wouldn't end if they lingered.
void ContentText::AddLog(std::string text, int color, std::optional<SDKDebug::ServiceName> service) {
  LogRow* entry = AddRow<LogRow>();
  if (!entry) return;
  // at() throws for a number without a colour, so log_colors needs an entry for each type in use.
  entry->text->color = log_colors.at(color);
  entry->Init(std::move(text));
  entry->Register(service);
  while (int(Rows()->Children().size()) > rows_limit) Rows()->Children().front()->DestroyNow();
  FollowEnd();
}

void ContentText::ChangePauseState() {
  bool& isActive = DebugConsole::instance->console->logsActive;
  isActive = !isActive;
  if (pauseLabel) pauseLabel->SetText(isActive ? "Pause Logs" : "Continue Logs");
}

std::string ContentText::GetLogsText() const {
  // These states are handed to the console's log before the rows are gathered, so that they can be
  // part of the text. Each copy or save of the plain logs therefore notes them again.
  if (!isSDKLogs) {
    auto note = [](const char* what, const std::string& value) { DebugConsole::instance->console->HandleLog(what + (": " + value), "", LogType::Info); };
    note("SubscriptionDataConfig.isLoaded", YesNo(SubscriptionDataConfig::isLoaded));
    note("SubscriptionDataConfig.subscriptionEnabledOnPlatform", YesNo(SubscriptionDataConfig::subscriptionEnabledOnPlatform));
    note("SubscriptionDataConfig.showPromoPanel", YesNo(SubscriptionDataConfig::showPromoPanel));
    if (AppConfig::state == AppConfig::STATE_LOADED) {
      note("AppConfig.settings.ads_enabled", YesNo(AppConfig::settings.ads_enabled));
      note("AppConfig.settings.rewarded_ads_enabled", YesNo(AppConfig::settings.rewarded_ads_enabled));
      note("AppConfig.settings.interstitial_ads_enabled", YesNo(AppConfig::settings.interstitial_ads_enabled));
    }
    note("AdServices.state", Text(int(AdServices::state)));
  }
  std::string text;
  // Goes by the service and not by the tab: each living row without one is taken for the plain
  // logs, whichever list it stands in.
  for (const Ref<LogRow>& entry : LogRow::All())
    if (entry->service.has_value() == isSDKLogs) text += entry->full_text + "\n";
  return text;
}

void ContentText::CopyLogs() {
  Device::SetClipboard(GetLogsText());
  LogInfo("Logs were coppied");
}

void ContentText::SaveLogs() {
  const std::string time = ClockText(DateTime::Now()).substr(11, 5);
  const std::string path = Files::DataPath(Text("_", Device::BundleId(), "_", time, isSDKLogs ? "_sdk_logs" : "_logs", ".txt"));
  // The text is gathered now, but the answer comes later, so it carries its own copy of the path.
  FileWrapper::WriteFileAsync(path, GetLogsText(), [path](FileTaskCode code) {
    if (code == FileTaskCode::Success) LogInfo("Logs were saved in: " + path);
    else LogError("Logs could not be saved in: " + path);
  });
}

void ContentText::Enabled() {
  // New rows go in first, so that the jump to the end already takes them into account.
  TakeReports();
  ConsoleList::Enabled();
}

void ContentText::FrameStep() {
  // Rows added here may start the countdown, which the base class then acts on in this same frame.
  TakeReports();
  ConsoleList::FrameStep();
}

void ContentText::TakeReports() {
  // Reading empties the queue, so a list that isn't meant for reports must leave it alone.
  if (!isSDKLogs) return;
  for (auto& reports = SDKDebug::logQueue; !reports.empty();) {
    // The report leaves the queue before its row is made. One that arrives meanwhile can't disturb
    // it, and the loop takes that one too.
    const SDKDebug::SDKLog report = std::move(reports.back());
    reports.pop_back();
    AddLog(Text(report.message, "\n", ClockText(report.date), "\n"), 0, report.service_name);
  }
}
