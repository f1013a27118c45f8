#pragma once
#include <functional>

/// Builds every scene and template of the content folder, reads all their values, and ends them again without any step.
/// `readTables` reads the tables that only code names. Each fault is logged once, with its file and line. True when there was none.
bool CheckContent(const std::function<void()>& readTables);
