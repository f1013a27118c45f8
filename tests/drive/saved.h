#pragma once
#include <string>
#include <vector>

/// The save store as scripts see it: values as their texts.
std::string SavedValue(const std::string& key);
/// "KEY VALUE" lines, into a store that no game has opened yet.
void PutSavedValues(const std::vector<std::string>& lines);
