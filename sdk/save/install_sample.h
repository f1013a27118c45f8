#pragma once
#include <string>

/// This install's place among all, from 0 to below 1: drawn once and kept in the save under `key`. A service that wants
/// a share of the players takes those whose place lies within it. `service` is named in the log.
double InstallSample(const std::string& key, const std::string& service);

/// From 0 to below 1.
double RandomShare();
