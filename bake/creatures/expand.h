#pragma once
#include <filesystem>
#include <map>
#include <string>
#include <string_view>

/// Named pieces of a drawing, as the text files in content/art/creatures/ hold them.
using ArtValues = std::map<std::string, std::string, std::less<>>;

/// Adds the values of one file's text; a name that is there already gets the new value.
void ReadArtValues(std::string_view text, ArtValues& values);

/// The text with every {{name}} in it replaced, over any depth. Throws std::runtime_error when a name is missing or
/// contains itself.
std::string ExpandArt(const ArtValues& values, std::string_view text);

/// The drawings of all creatures in creatures.txt as SVG texts by path: "creatures/StrawberryCat" in parts, its egg
/// "eggs/StrawberryCat", "newborns/StrawberryCat", its face as one picture, "icons/StrawberryCat", all of it, "figures/StrawberryCat",
/// and as a sticker, "stickers/StrawberryCat". `folder` is content/art/creatures.
std::map<std::string, std::string> ExpandCreatures(const std::filesystem::path& folder);
