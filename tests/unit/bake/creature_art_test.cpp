/*
 * Tests the named values from which creature drawings are put together: reading them from several
 * texts, filling them into each other and reporting mistakes. The last test expands the creatures
 * that ship, by a path relative to the working directory.
 */
#include <gtest/gtest.h>
#include "bake/creatures/expand.h"

namespace {

// All texts are read into the same values in the order given, which is what lets a later one
// replace an earlier one.
ArtValues Read(std::initializer_list<std::string_view> files) {
  ArtValues values;
  for (std::string_view text : files) ReadArtValues(text, values);
  return values;
}

std::string FaultOf(const ArtValues& values, const std::string& name) {
  try {
    ExpandArt(values, "{{" + name + "}}");
  } catch (const std::runtime_error& fault) {
    return fault.what();
  }
  return "";
}

TEST(CreatureArt, LaterFilesReplaceValuesInsideOfEarlierOnes) {
  // The coat names the base and is filled in only on expanding, so the red of the second text
  // reaches the drawing through it. A value may span lines and ends at an empty line; the line
  // ending \r\n isn't part of it.
  ArtValues values = Read({"A comment.\n\n@coat fill=\"{{base}}\"\n@drawing\n<a {{coat}}/>\n<b/>\n\nAnother comment.\n@base white\n@top", "@base red\r\n"});
  EXPECT_EQ(ExpandArt(values, "{{drawing}}"), "<a fill=\"red\"/>\n<b/>");
  EXPECT_EQ(ExpandArt(values, "{{top}}"), "");
}

TEST(CreatureArt, SlipsOfThePenAreNamed) {
  // The round and the trip name each other, which would never end without a check.
  ArtValues values = Read({"@egg {{shell}}\n@round {{trip}}\n@trip {{round}}\n@open {{egg"});
  EXPECT_EQ(FaultOf(values, "egg"), "no value named shell");
  EXPECT_NE(FaultOf(values, "round").find("contains itself"), std::string::npos);
  EXPECT_EQ(FaultOf(values, "open"), "an open {{");
}

TEST(CreatureArt, EveryCreatureHasAllItsDrawings) {
  auto drawings = ExpandCreatures("content/art/creatures");
  for (const char* kind : {"creatures/", "eggs/", "newborns/", "icons/", "figures/", "stickers/", "feelings/"})
    EXPECT_TRUE(drawings.contains(std::string(kind) + "PomegranadeElephant")) << kind;
  // Braces left in a drawing would mean a value that was never filled in.
  for (const auto& [path, svg] : drawings) EXPECT_EQ(svg.find("{{"), std::string::npos) << path;
}

}  // namespace
