/*
 * Turns pairs into the text of a save and back. Writing has a fixed order: `Write` makes the list,
 * `Seal` puts the check pair before its end, `Pad` adds blanks behind it. `Read` compares the
 * digest with the bytes ahead of the check pair, so the padding doesn't count. `SavedPairs` has a
 * vector for the order and a map from key to index, which must be kept in step.
 */
#include "sdk/save/save_file.h"
#include "engine/base/text.h"
#include "engine/data/crypto.h"
#include "engine/data/json.h"

namespace {
constexpr const char* CHECK_KEY = "save_check";
// `Read` looks for these very bytes: with another layout here, saves already sealed would no
// longer count as whole.
constexpr std::string_view CHECK = ",\n\t\t{\n\t\t\t\"k\":\"save_check\",\n\t\t\t\"v\":\"", END = "\n\t]\n}";

std::string Digest(std::string_view text) { return Crypto::ToHex(Crypto::Sha1(text)); }
}  // namespace

const std::string* SavedPairs::Find(const std::string& key) const {
  auto found = places.find(key);
  return found == places.end() ? nullptr : &pairs[found->second].value;
}

void SavedPairs::Set(const std::string& key, std::string value) {
  auto [place, isNew] = places.try_emplace(key, pairs.size());
  if (isNew) pairs.push_back({key, std::move(value), {}});
  else if (Pair& pair = pairs[place->second]; pair.value != value) pair = {key, std::move(value), {}};
}

bool SavedPairs::Remove(const std::string& key) {
  auto found = places.find(key);
  if (found == places.end()) return false;
  size_t index = found->second;
  places.erase(found);
  pairs.erase(pairs.begin() + index);
  // The later entries have moved down: with b gone from a, b, c, the index of c goes from 2 to 1.
  for (size_t i = index; i < pairs.size(); ++i) places[pairs[i].key] = i;
  return true;
}

void SavedPairs::Clear() { *this = {}; }

std::string SaveFile::Write(const SavedPairs& pairs) {
  size_t length = 64;
  for (const SavedPairs::Pair& pair : pairs.All()) {
    if (pair.written.empty()) {
      pair.written = "\n\t\t{\n\t\t\t\"k\":";
      Json::AppendQuoted(pair.written, pair.key);
      pair.written += ",\n\t\t\t\"v\":";
      Json::AppendQuoted(pair.written, pair.value);
      pair.written += "\n\t\t}";
    }
    length += pair.written.size() + 1;
  }
  std::string text;
  text.reserve(length);
  text += "{\n\t\"pairs\":[";
  for (const SavedPairs::Pair& pair : pairs.All()) {
    if (&pair != &pairs.All().front()) text += ',';
    text += pair.written;
  }
  text += END;
  return text;
}

void SaveFile::Seal(std::string& text, int64_t time) {
  text.resize(text.size() - END.size());
  text += Text(CHECK, Digest(text), " ", time, "\"\n\t\t}", END);
}

void SaveFile::Pad(std::string& text) {
  // Characters as older versions count them: one for most, two for those beyond the basic plane.
  size_t characters = 0;
  for (char c : text) {
    uint8_t byte = uint8_t(c);
    if ((byte & 0xC0) != 0x80) characters += byte >= 0xF0 ? 2 : 1;
  }
  if (characters >= PADDED_LENGTH) return;
  text += '\n';
  // The line feed counts too: 99,990 characters get it and 9 blanks.
  text.append(PADDED_LENGTH - characters - 1, ' ');
}

std::optional<SavedPairs> SaveFile::Read(std::string_view text, std::string& error) {
  Json json = Json::Parse(text, &error);
  if (!error.empty()) return {};
  // A flipped bit can leave sound JSON without the list, or an entry without its key.
  if (!json["pairs"].IsList()) {
    error = "there are no pairs in it";
    return {};
  }
  SavedPairs pairs;
  for (const Json& pair : json["pairs"].List())
    if (pair["k"].IsText()) pairs.Set(pair["k"].TextHere(), pair["v"].Text());
  const size_t end = text.rfind(CHECK);
  // Without the exact seal a file is whole only if it has no check pair at all. One that an editor
  // has laid out anew still has the pair, so it isn't.
  pairs.isWhole = end == text.npos ? !pairs.Find(CHECK_KEY) : text.substr(end + CHECK.size()).starts_with(Digest(text.substr(0, end)));
  if (!pairs.isWhole) error = "it isn't as it was written";
  if (const std::string* check = pairs.Find(CHECK_KEY)) pairs.time = ParseInt64(check->substr(check->find(' ') + 1)).value_or(0);
  // The check belongs to the file: left among the pairs, it would be written as an ordinary one
  // and then sealed again.
  pairs.Remove(CHECK_KEY);
  return pairs;
}
