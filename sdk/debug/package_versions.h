#pragma once
#include <optional>
#include <string>
#include <vector>
#include "engine/base/wall_clock.h"

/// The version of one of the maker's packages, which have a date, or of a library that it brings.
struct PackageVersion {
  std::string name, version;
  std::optional<DateTime> date;

  std::string ToString() const { return name + ": " + version + " " + GetFormattedDate(); }
  std::string GetFormattedDate() const;          // "August 16, 2022"
  std::string GetFormattedName() const;          // "Iron Source Mediation Package" for "IronSourceMediation"
};

struct PackageVersions {
  /// Lists all that this build holds in the console, package by package.
  static void Init();
};
