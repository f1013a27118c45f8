#pragma once
#include <string>

/// Visits to the real game that are killed at random moments, mostly around saves. What each next start reads must be the
/// whole progress as it stood after some frame, and at most a second old. False: something was lost or mixed, which is printed.
bool KillVisits(const std::string& folder, int visits);
