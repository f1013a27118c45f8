#pragma once
#include <string>
#include <string_view>

/// Takes a script's line apart. Names with blanks stand in quotes.
class Words {
 public:
  explicit Words(std::string_view line) : rest(line) {}
  std::string Next();                // "" at the end
  std::string Rest();                // all that is left, without blanks around it
  float Number(float otherwise = 0);
  /// Takes the next word if it is this one.
  bool Take(std::string_view word);
  bool AtEnd() const { return rest.find_first_not_of(' ') == rest.npos; }

 private:
  std::string_view rest;
};
