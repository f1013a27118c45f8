#pragma once
#include <string>
#include "engine/data/name_check.h"
#include "engine/scene/component.h"

/// Puts its object where a drawing marks a place, such as "toys/trampoline#seat"; its depth stays as authored. The parent
/// stands where the drawing does, or shows the part named `from` and stands at its pivot.
class AtPlace : public Component {
 public:
  void Created() override;
  void CheckNames(const NameFault& fault);

  std::string place;
  std::string from;

  BOOST_DESCRIBE_CLASS(AtPlace, (Component), (place, from), (), ())
};
