#pragma once
#include <optional>
#include <string>
#include "engine/data/describe.h"

struct AdLocation;

/// What the ironSource network tells of an ad that was shown.
struct IronSourceImpression {
  std::string adNetwork, instanceName, adUnit;
  std::optional<double> revenue;               // dollars
  std::string instanceId, auctionId, placement;
};
BOOST_DESCRIBE_STRUCT(IronSourceImpression, (), (adNetwork, instanceName, adUnit, revenue, instanceId, auctionId, placement))

/// What one ad on the screen earned.
struct ImpressionData {
  std::string ad_platform, ad_source, ad_unit_name, ad_format, currency;
  double value = 0;

  void InitWithIronSource(const IronSourceImpression& impression);
};

/// Tells all analytics of the ads that were shown, with their running number on this install.
class AnalyticsHelper {
 public:
  /// `event` is "request", "load", "show", "click" or "finished"; only shows count, and panels never.
  static void TrackAdImpressions(const std::string& network, const std::string& event, const AdLocation* location, const std::string& type,
                                 const ImpressionData* impression);

  /// The numbers of ads at which an event of their own goes out, in all and within the first day.
  static bool IsMilestone(int count);
  static bool IsFirstDayMilestone(int daysSinceInstall, int count);

 private:
  static void TrackAdImpressionEvent(const std::string& network, const std::string& type, int count, const ImpressionData* impression);
  static void TrackAdDayImpressionEvents(int count);
};
