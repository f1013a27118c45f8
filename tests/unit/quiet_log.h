#pragma once
#include "engine/base/log.h"

/// Keeps the failures that a test provokes out of its output.
struct QuietLog {
  QuietLog() { SetLogPrinting(LogPrinting::Nothing); }
  ~QuietLog() { SetLogPrinting(LogPrinting::All); }
};
