#pragma once
#include <string>
#include "engine/scene/component.h"
#include "sdk/analytics/outside_services.h"

/// Attribution of installs, for which the configuration holds a key and a secret; without them nothing is tracked.
class SingularWrapper : public Component {
 public:
  static void Init(const std::string& key, const std::string& secret);
  static void TrackEvent(const std::string& event) { Send(event); }
  static void TrackAdImpressionEvent(const std::string& network, const std::string& type, int count);
  static void TrackAdImpressionMilestoneEvents(int count);
  static void TrackAdFirst24hImpressions(int daysSinceInstall, int count);

  void FrameStep() override;

  static inline bool initialized = false;

  BOOST_DESCRIBE_CLASS(SingularWrapper, (Component), (), (), ())

 private:
  static void Send(const std::string& name, const EventParameters& parameters = {});

  static inline bool first_open_tracked = false;
  double first_open_timeout = 5;       // seconds of game time, so that the library can find out where the install came from
};
