#pragma once
#include <string>
#include "sdk/config/app_config_records.h"

/// Puts a new player into one A/B test at most, for the life of the save.
class ABTesting {
 public:
  enum State { STATE_DISABLED, STATE_INITIALIZING, STATE_ENABLED };

  static void Init();
  static void Update();

  static inline State state = STATE_DISABLED;
  static inline int test_id = 0, variant_id = 0;          // 0: in no test
  static inline std::string variant_parameters;

  /// The test in whose share of the players `place` (0 to 1) falls, if there is one for this country.
  static const AppConfigABTest* Choose(const AppConfigABTests& tests, const std::string& country, double place);

 private:
  static void AssignTest();
};
