/*
 * Counts the ads shown on this install and hands each one to Singular and Firebase.
 * TrackAdImpressions lets only shows of ads other than panels through, saves the new total and
 * passes that same number to the reports per ad and per day. The milestone tests are also used by
 * FirebaseWrapper to decide on its extra events.
 */
#include "sdk/analytics/analytics_helper.h"
#include <set>
#include "engine/base/wall_clock.h"
#include "sdk/analytics/firebase_wrapper.h"
#include "sdk/analytics/singular_wrapper.h"
#include "sdk/save/saved_data.h"

namespace {
constexpr const char* TOTAL_ADS_KEY = "total_ads_finished";
}

// Replaces all fields at once. An impression without revenue counts as 0 dollars.
void ImpressionData::InitWithIronSource(const IronSourceImpression& impression) {
  *this = {"ironSource", impression.adNetwork, impression.instanceName, impression.adUnit, "USD", impression.revenue.value_or(0)};
}

bool AnalyticsHelper::IsMilestone(int count) {
  static const std::set<int> milestones = {10, 20, 30, 40, 50};
  return milestones.contains(count);
}

// Day 0 covers the first 24 hours: the 4th ad counts on day 0, but not on day 1.
bool AnalyticsHelper::IsFirstDayMilestone(int daysSinceInstall, int count) {
  static const std::set<int> milestones = {2, 4, 6, 8, 10, 15, 20, 25};
  return daysSinceInstall <= 0 && milestones.contains(count);
}

void AnalyticsHelper::TrackAdImpressions(const std::string& network, const std::string& event, const AdLocation*, const std::string& type,
                                         const ImpressionData* impression) {
  if (event != "show" || type == "panel") return;
  int count = SavedData::GetInt(TOTAL_ADS_KEY) + 1;
  SavedData::SetInt(TOTAL_ADS_KEY, count);
  TrackAdImpressionEvent(network, type, count, impression);
  TrackAdDayImpressionEvents(count);
}

void AnalyticsHelper::TrackAdImpressionEvent(const std::string& network, const std::string& type, int count, const ImpressionData* impression) {
  SingularWrapper::TrackAdImpressionEvent(network, type, count);
  FirebaseWrapper::TrackAdImpressionEvent(network, type, count, impression);
  // The details of earnings are optional; without them only the plain impression events go out.
  if (!impression) return;
  FirebaseWrapper::LogWhenReady("ad_impression", {{"ad_platform", impression->ad_platform}, {"ad_source", impression->ad_source},
                                                  {"ad_unit_name", impression->ad_unit_name}, {"ad_format", impression->ad_format},
                                                  {"currency", "USD"}, {"value", impression->value}});
}

void AnalyticsHelper::TrackAdDayImpressionEvents(int count) {
  if (SavedData::first_launch_timestamp <= 0) return;
  constexpr double DAY = 86400;
  // Whole days since the first launch, cut off and not rounded: 90000 seconds give day 1, 80000
  // give day 0.
  int days = int((DateTime::UtcNow().UnixSeconds() - SavedData::first_launch_timestamp) / DAY);
  if (days < 0) return;
  SingularWrapper::TrackAdFirst24hImpressions(days, count);
  FirebaseWrapper::TrackAdImpressionDay(days);
  FirebaseWrapper::TrackAdFirst24hImpressions(days, count);
}
