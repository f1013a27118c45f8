#pragma once
#include <string>

/// Plays every mini-game from its opening to its end, at both sizes, and prints what each scene costs beside the budgets.
/// `only`: a single one, by the name of its script in tests/drive/checks. False: one is over its budget, or stopped early.
bool MeasureGames(const std::string& folder, const std::string& only = "");
