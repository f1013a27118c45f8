#pragma once
#include <functional>
#include <string>
#include <string_view>

/// While a build checks the content (engine/scene/content_check.h), whatever an authored value names must be there, and nothing
/// stands in for it. Where only code can tell, a record or component says so itself, in an operation that the check calls once
/// all its values are read:
///
///     void CheckNames(const NameFault& fault) const {
///       if (skeleton->FindBone(bone) < 0) fault("bone", "there is no bone '" + bone + "'");
///     }
using NameFault = std::function<void(std::string_view value, const std::string& why)>;

struct NameCheck {
  static inline bool isOn = false;
};
