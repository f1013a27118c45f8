/*
 * Cuts words off the front of a line by shortening a view, so the line's text must outlive the
 * object. Number goes on with 0 after a bad word, which lets a caller read everything first and
 * ask Slip at the end.
 */
#include "tests/drive/words.h"
#include <algorithm>
#include <utility>
#include "engine/base/text.h"

std::string Words::Next() {
  rest.remove_prefix(std::min(rest.find_first_not_of(' '), rest.size()));
  if (rest.empty()) return {};
  char end = ' ';
  if (rest.front() == '"') {
    end = '"';
    rest.remove_prefix(1);
  }
  // Without a closing quote the word runs to the end of the line.
  size_t length = std::min(rest.find(end), rest.size());
  std::string word(rest.substr(0, length));
  rest.remove_prefix(std::min(length + 1, rest.size()));
  return word;
}

std::string Words::Rest() { return std::string(Trim(std::exchange(rest, {}))); }

float Words::Number() {
  const std::string word = Next();
  const std::optional<float> number = ParseFloat(word);
  if (!number && noNumber.empty()) noNumber = word.empty() ? "a number is missing" : "'" + word + "' is no number";
  return number.value_or(0);
}

float Words::Number(float otherwise) { return AtEnd() ? otherwise : Number(); }

std::string Words::Slip() const {
  if (!noNumber.empty() || AtEnd()) return noNumber;
  return Text("what is '", Trim(rest), "' for?");
}

bool Words::Take(std::string_view word) {
  // A copy reads ahead, so a word that doesn't match is still there for the next call.
  Words ahead(rest);
  if (ahead.Next() != word) return false;
  *this = ahead;
  return true;
}
