#pragma once
#include <string>
#include <string_view>

/// Takes a script's line apart. Names with blanks stand in quotes.
class Words {
 public:
  explicit Words(std::string_view line) : rest(line) {}
  std::string Next();                // "" at the end
  std::string Rest();                // all that is left, without blanks around it
  float Number();                    // the line must have one here
  float Number(float otherwise);     // stands for one that the line leaves out
  /// Takes the next word if it is this one.
  bool Take(std::string_view word);
  bool AtEnd() const { return rest.find_first_not_of(' ') == rest.npos; }
  /// For whoever has taken all that it knows: what was no number, or is left over. "" when the line is well written.
  std::string Slip() const;

 private:
  std::string_view rest;
  std::string noNumber;
};
