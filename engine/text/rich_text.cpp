/*
 * Cuts a text into runs of bytes that look alike, by the tags in it. Parse carries the present
 * look in `now`: a tag ends the run, an opening tag changes the look and puts the former one on a
 * stack, and a closing tag brings it back. Nothing is refused: what isn't a tag stays text, and a
 * value that can't be read gives way to a default or changes nothing.
 */
#include "engine/text/rich_text.h"
#include <optional>
#include "engine/base/text.h"

namespace {

struct NamedColor {
  std::string_view name;
  Color color;
};
constexpr NamedColor COLORS[] = {
    {"white", {1, 1, 1}}, {"black", {0, 0, 0}}, {"red", {0.93f, 0.26f, 0.32f}}, {"green", {0.35f, 0.75f, 0.36f}}, {"blue", {0.29f, 0.56f, 0.94f}},
    {"yellow", {1, 0.82f, 0.26f}}, {"orange", {1, 0.6f, 0.24f}}, {"pink", {1, 0.62f, 0.71f}}, {"purple", {0.62f, 0.42f, 0.85f}},
    {"grey", {0.5f, 0.5f, 0.5f}}, {"gray", {0.5f, 0.5f, 0.5f}}, {"brown", {0.6f, 0.41f, 0.29f}}};

std::optional<Color> ColorOf(std::string_view value) {
  for (const NamedColor& named : COLORS)
    if (EqualIgnoringCase(named.name, value)) return named.color;
  return ParseColor(value);
}

/// "index=2 tint=1" and the like: the value behind `name`, or what stands right behind the tag's own name.
std::string_view Attribute(std::string_view tag, std::string_view name) {
  // In "sprite index=2 tint=1", `index` is found at 7, after a space and before '=', and its value
  // ends at the next space: "2". `name` must not be empty, or the search would stand still.
  size_t at = 0;
  while ((at = tag.find(name, at)) != tag.npos) {
    const size_t end = at + name.size();
    if ((at == 0 || tag[at - 1] == ' ') && end < tag.size() && tag[end] == '=') {
      std::string_view value = tag.substr(end + 1);
      if (!value.empty() && (value[0] == '"' || value[0] == '\'')) {
        value.remove_prefix(1);
        return value.substr(0, value.find_first_of("\"'"));
      }
      return value.substr(0, value.find(' '));
    }
    at = end;
  }
  return {};
}

constexpr float LARGEST = 50;              // ems, for letters and their distance: a slip in a tag must not push all else off the screen

/// A length in ems: "0.6em", "120%", or units of which the text's letters have `size`.
std::optional<float> Ems(std::string_view value, float size) {
  if (value.ends_with("em")) return ParseFloat(value.substr(0, value.size() - 2));
  if (value.ends_with('%')) {
    std::optional<float> percent = ParseFloat(value.substr(0, value.size() - 1));
    return percent ? std::optional(*percent / 100) : percent;
  }
  // With letters of size 24, 36 units are 1.5 ems. Without a size the number itself counts as ems,
  // which avoids a division by zero.
  std::optional<float> units = ParseFloat(value);
  return units && size > 0 ? std::optional(*units / size) : units;
}

/// Every letter from a to z, so that "a < b" and "<3" stay text.
bool IsTag(std::string_view tag) {
  if (tag.starts_with('/')) tag.remove_prefix(1);
  return !tag.empty() && ((tag[0] >= 'a' && tag[0] <= 'z') || (tag[0] >= 'A' && tag[0] <= 'Z') || tag[0] == '#');
}

}  // namespace

RichText RichText::Parse(std::string_view text, float size, bool bold, bool readTags) {
  RichText result;
  struct Open {
    std::string name;
    TextRun before;
  };
  std::vector<Open> open;
  TextRun now;
  now.bold = bold;
  auto finish = [&](size_t end) {
    now.end = uint32_t(end);
    if (now.end > now.start) result.runs.push_back(now);
  };

  size_t at = 0;
  while (readTags && (at = text.find('<', at)) != text.npos) {
    const size_t end = text.find('>', at);
    if (end == text.npos) break;
    const std::string_view tag = text.substr(at + 1, end - at - 1);
    if (!IsTag(tag) || tag.find('<') != tag.npos) {
      // One step on, so that a '<' within is tried next: in "<b <i>" the first stays text and the
      // second opens a tag.
      ++at;
      continue;
    }
    finish(at);
    const std::string name = ToLower(tag.substr(0, tag.find_first_of(" =", 1)));
    const TextRun before = now;
    if (name[0] == '/') {
      // The innermost tag of that name closes, with all opened inside it: after "<b><i>x</b>"
      // neither holds. Without a partner the closing tag changes no look.
      for (size_t i = open.size(); i-- > 0;) {
        if (open[i].name != name.substr(1)) continue;
        now = open[i].before;
        open.erase(open.begin() + i, open.end());
        break;
      }
    } else if (name == "br" || name == "sprite") {
      TextRun single = now;
      // The run covers the tag itself: "a<br>b" gives bytes 0-1, 1-5 and 5-6.
      single.start = uint32_t(at);
      single.end = uint32_t(end + 1);
      single.lineBreak = name == "br";
      if (name == "sprite") {
        std::string_view index = Attribute(tag, "sprite");
        if (index.empty()) index = Attribute(tag, "index");
        // An unreadable number becomes 0, since -1 would mean no picture.
        single.sprite = ParseInt(index).value_or(0);
        single.tinted = Attribute(tag, "tint") == "1";
      }
      result.runs.push_back(single);
    } else {
      const std::string_view value = name[0] == '#' ? std::string_view(name) : Attribute(tag, name);
      if (name == "b") now.bold = true;
      if (name == "i") now.italic = true;
      // Measured against the text, not the tag around it: 50% within 200% gives 0.5.
      if (name == "size") now.size = std::clamp(Ems(value, size).value_or(1), 0.01f, LARGEST);
      if (name == "mspace") now.equalWidth = std::min(Ems(value, size).value_or(0), LARGEST);
      if (name == "color" || name[0] == '#')
        if (std::optional<Color> color = ColorOf(value)) now.hasColor = true, now.color = *color;
      if (name == "link") {
        now.link = int(result.links.size());
        result.links.emplace_back(value);
      }
      // Unknown tags are stacked too, so their closing tags find a partner.
      open.push_back({name, before});
    }
    at = end + 1;
    // `now` may have come back from the stack with an old start, so this follows the tag's
    // handling.
    now.start = uint32_t(at);
  }
  finish(text.size());
  return result;
}
